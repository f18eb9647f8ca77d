#include "engine/render/Material.h"

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/render/Texture.h"
#include "engine/resources/Fields.h"

namespace engine
{
ENGINE_CLASS(Material)

namespace
{
/// The shaders and the properties that each reads.
const std::map<std::string, std::vector<std::string_view>, std::less<>>& Shaders()
{
    static const std::map<std::string, std::vector<std::string_view>, std::less<>> shaders = {
        // _Exposure overrides the exposure for differently lit areas, such as outside a hall; _Progress adds a glow.
        {"Dustline/World", {"_Exposure", "_Progress"}},
        {"Dustline/Ground", {}},   // with ripples and cracks
        {"Dustline/Car shader", {"_CamColor", "_Gradient"}},   // with a gradient the paint changes with the view
        {"Dustline/Foliage", {}},   // sways in the wind by the bend factors in blue and alpha of the mesh's Colours
        // Instances shrink away towards _InstDist, take some of their own colour, and may be lit like the ground.
        {"Dustline/Instanced", {"_InstDist", "_FadeDist", "_Bend", "_Tint", "_LightsFlat"}},
        {"Dustline/Card", {"_MainTex", "_FrameBlend"}},   // a cut-out picture in the haze; see BillboardRender
        {"Dustline/Marks", {"_Opacity"}},   // darkens what lies below it
        {"Dustline/Tracks", {"_MainTex", "_Color"}},   // the same by a texture and the alpha of the mesh's Colours
        {"Dustline/Decal", {"_Position", "_Radius", "_Opacity", "_Color"}},   // tints a circle, most at its rim
        {"Dustline/Gauge", {"_GradColor", "_Percent", "_Direction"}},   // a ring that fills, flat on the ground
        {"Dustline/Unlit", {"_MainTex", "_Color", "_Opacity"}},   // transparent
        // _DepthBias: metres by which something must lie before the mesh to count as hiding it.
        {"Dustline/Outline mask", {"_ZTest", "_DepthBias"}},
        // Smoothed normals come from the fourth texture coordinate set or, with the keyword, from the tangents.
        {"Dustline/Outline fill", {"_ZTest", "_DepthBias", "_OutlineWidth", "_OutlineColor", "_TANGENT_NORMALS"}},
        {"Dustline/Sky dome",
            {"_MainTex", "_Speed", "_FogCrease", "_FogHeight", "_Exposure", "_Cull", "_FLOWSKY_ON", "_FAKEFOG_ON"}},
        {"Dustline/Skybox", {"_Rotation"}},
        {"Dustline/Globals",
            {"_WindDirection", "_WindMap", "_WindBigSpeed", "_WindBigAmplitude", "_WindBigFrequency", "_WindSmallSpeed",
                "_WindSmallAmplitude", "_WindSmallFrequency", "_WIND_MAINBENDING", "_WIND_DETAILBENDING"}},
    };
    return shaders;
}

/// Logs each error only once, since values are usually set every frame.
void ComplainOnce(const std::string& complaint)
{
    static Global<std::set<std::string>> made;
    if (made->insert(complaint).second)
        Log::Error(complaint);
}
}

void Material::Fields(FieldList& fields)
{
    Asset::Fields(fields);
    fields(
        "shader", [&] { return m_shader; }, [&](const std::string& name) { SetShader(name); });
    fields(
        "textures",
        [&] {
            OrderedMap<std::string, Ref<Texture>> textures;
            for (const auto& [name, value] : m_values)
                if (value.texture)
                    textures[name] = value.texture;
            return textures;
        },
        [&](const OrderedMap<std::string, Ref<Texture>>& textures) {
            for (const auto& [name, texture] : textures)
                SetTexture(name, texture);
        });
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

Material& Material::Shared(const std::string& shader)
{
    static Global<std::map<std::string, Ref<Material>>> materials;
    Ref<Material>& material = (*materials)[shader];
    if (!material)
        material = New<Material>(shader);
    return *material;
}

Material& Material::Globals() { return Shared("Dustline/Globals"); }
Material& Material::Skybox() { return Shared("Dustline/Skybox"); }

void Material::SetShader(std::string name)
{
    if (!Shaders().contains(name))
        ComplainOnce("there is no shader " + name);
    m_shader = std::move(name);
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

Material::Value* Material::Change(std::string_view name)
{
    if (Has(name))
        return &m_values[std::string(name)];
    ComplainOnce("the shader " + m_shader + " has no property " + std::string(name));
    return nullptr;
}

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
    if (!texture && !Has(name))
        return;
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
