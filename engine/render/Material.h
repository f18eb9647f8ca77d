#pragma once

#include "engine/base/maths/Math.h"
#include "engine/resources/Asset.h"

#include <map>

namespace engine
{
class Texture;

/// A shader and its property values by name. A change affects every mesh that shares the material.
class Material final : public Asset
{
public:
    explicit Material(std::string shader = "Dustline/World") : m_shader(std::move(shader)) {}

    void Fields(FieldList& fields) override;
    Ref<Material> Copy() const;

    /// The one that all meshes of this shader share unless they have their own.
    static Material& Shared(const std::string& shader);
    /// Values and keywords that all shaders read: the wind.
    static Material& Globals();
    /// Of the sky that is drawn behind everything.
    static Material& Skybox();

    const std::string& ShaderName() const { return m_shader; }
    void SetShader(std::string name);   // the values stay; an unknown shader is an error line
    /// Returns whether the shader has this property. An unknown one reads 0, and writing it logs an error once.
    bool Has(std::string_view name) const;

    float GetFloat(std::string_view name) const { return GetVector(name).x; }
    int GetInt(std::string_view name) const { return int(GetFloat(name)); }
    bool HasKeyword(std::string_view name) const { return GetFloat(name) != 0; }
    Colour GetColour(std::string_view name) const;
    Vec4 GetVector(std::string_view name) const;
    Ref<Texture> GetTexture(std::string_view name) const;
    Vec2 GetTextureOffset(std::string_view name) const;
    Vec2 GetTextureScale(std::string_view name) const;

    void SetFloat(std::string_view name, float value) { SetVector(name, {value, 0, 0, 0}); }
    void SetInt(std::string_view name, int value) { SetFloat(name, float(value)); }
    void SetKeyword(std::string_view name, bool on) { SetFloat(name, on); }
    void SetColour(std::string_view name, Colour value) { SetVector(name, {value.r, value.g, value.b, value.a}); }
    void SetVector(std::string_view name, Vec4 value);
    void SetTexture(std::string_view name, Ref<Texture> texture);
    void SetTextureOffset(std::string_view name, Vec2 offset);
    void SetTextureScale(std::string_view name, Vec2 scale);

    /// Whether the value was set explicitly.
    bool IsSet(std::string_view name) const { return m_values.find(name) != m_values.end(); }

private:
    struct Value
    {
        Vec4 numbers;
        Ref<Texture> texture;
        Vec2 offset, scale{1, 1};
    };
    const Value& Find(std::string_view name) const;
    Value* Change(std::string_view name);   // none when the shader doesn't know it

    std::string m_shader;
    std::map<std::string, Value, std::less<>> m_values;
};
}
