#include "engine/render/Material.h"

#include "engine/base/Creatable.h"
#include "engine/render/Texture.h"
#include "engine/resources/Fields.h"

namespace engine
{
ENGINE_CLASS(Material)

namespace
{
/// The shaders and what they read.
const std::map<std::string, std::vector<std::string_view>, std::less<>>& Shaders()
{
    static const std::map<std::string, std::vector<std::string_view>, std::less<>> shaders = {
        {"Dustline/World", {"_Exposure"}},   // for what lies in another light, such as outside a hall
        {"Dustline/Ground", {}},   // with ripples and cracks
        {"Dustline/Car shader", {"_CamColor", "_Gradient"}},   // with a gradient the paint changes with the view
        {"Dustline/Marks", {"_Opacity"}},   // darkens what lies below it
        {"Dustline/Gauge", {"_GradColor", "_Percent", "_Direction"}},   // a ring that fills, flat on the ground
    };
    return shaders;
}
}

void Material::Fields(FieldList& fields)
{
    Asset::Fields(fields);
    fields("shader", m_shader);
    fields(
        "values",
        [&] {
            OrderedMap<std::string, Vec4> values;
            for (const auto& [name, value] : m_values)
                values[name] = value.numbers;
            return values;
        },
        [&](const OrderedMap<std::string, Vec4>& values) {
            for (const auto& [name, numbers] : values)
                SetVector(name, numbers);
        });
}

Ref<Material> Material::Copy() const { return New<Material>(*this); }

bool Material::Has(std::string_view name) const
{
    auto shader = Shaders().find(m_shader);
    return shader != Shaders().end() && std::ranges::find(shader->second, name) != shader->second.end();
}

const Material::Value& Material::Find(std::string_view name) const
{
    static const Value none;
    auto found = m_values.find(name);
    return found == m_values.end() ? none : found->second;
}

Material::Value* Material::Change(std::string_view name) { return Has(name) ? &m_values[std::string(name)] : nullptr; }

Colour Material::GetColour(std::string_view name) const
{
    Vec4 v = GetVector(name);
    return {v.x, v.y, v.z, v.w};
}

Vec4 Material::GetVector(std::string_view name) const { return Find(name).numbers; }
Ref<Texture> Material::GetTexture(std::string_view name) const { return Find(name).texture; }
Vec2 Material::GetTextureOffset(std::string_view name) const { return Find(name).offset; }
Vec2 Material::GetTextureScale(std::string_view name) const { return Find(name).scale; }

void Material::SetVector(std::string_view name, Vec4 value)
{
    if (Value* changed = Change(name))
        changed->numbers = value;
}

void Material::SetTexture(std::string_view name, Ref<Texture> texture)
{
    if (Value* changed = Change(name))
        changed->texture = texture;
}

void Material::SetTextureOffset(std::string_view name, Vec2 offset)
{
    if (Value* changed = Change(name))
        changed->offset = offset;
}

void Material::SetTextureScale(std::string_view name, Vec2 scale)
{
    if (Value* changed = Change(name))
        changed->scale = scale;
}
}
