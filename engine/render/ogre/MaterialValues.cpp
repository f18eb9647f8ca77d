/*
 * Translates a material's named properties into the few vectors and the one texture that a shader
 * reads. SetMaterialValues looks up the shader's name in a table, which gives the render queue and
 * a setter, and the setter writes into the item through a Surface. Setters leave alone what their
 * shader does not need, so the item must have been Reset before. MaterialVariants walks the same
 * table, so a new row there is covered by both.
 */
#include "engine/render/ogre/MaterialValues.h"

#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/render/ogre/Uploads.h"

namespace engine
{
namespace
{
/// What the setters below work with.
struct Surface
{
    Item& item;
    const Material& material;
    const MeshData& mesh;
    Uploads& uploads;

    // An unset property gives the fallback, which is how the setters below choose their neutral
    // values.
    float Number(std::string_view name, float otherwise = 0) const
    {
        return material.IsSet(name) ? material.GetFloat(name) : otherwise;
    }
    void SetNumbers(float x, float y = 0, float z = 0, float w = 0) { item.Values[Shaders::Numbers] = {x, y, z, w}; }
    void SetTint(std::string_view name)
    {
        Colour tint = material.IsSet(name) ? material.GetColour(name) : Colour::White;
        item.Values[Shaders::Tint] = {tint.r, tint.g, tint.b, tint.a};
    }
    void SetMainTexture()
    {
        Vec2 scale = material.GetTextureScale("_MainTex"), offset = material.GetTextureOffset("_MainTex");
        item.Picture = uploads.TextureOf(material.GetTexture("_MainTex"));
        // The vertex shader multiplies the coordinates by the first two and adds the last two.
        item.Values[Shaders::More] = {scale.x, scale.y, offset.x, offset.y};
    }
    void SetWindMap() { item.Picture = uploads.TextureOf(Material::Globals().GetTexture("_WindMap")); }
};

/// Replaces the vertices' paint with the material's.
void SetCar(Surface& s)
{
    // The shader gets differences from the mesh's paint, not colours: with paint red 0.8 and
    // wanted red 0.2 it gets -0.6. With neither property set all differences are 0 and the paint
    // stays.
    Colour paint = s.mesh.Paint;
    Colour wanted = s.material.IsSet("_CamColor") ? s.material.GetColour("_CamColor") : paint;
    Colour atTheEdge = wanted;
    if (Ref<Texture> gradient = s.material.GetTexture("_Gradient"))
    {
        // A gradient overrides "_CamColor" for both colours, sampled near its two ends. Its alpha
        // is ignored, so the last part of the tint becomes 0.
        wanted = gradient->PixelAt({0.2f, 0});
        atTheEdge = gradient->PixelAt({0.8f, 0});
        wanted.a = 1;
    }
    s.item.Values[Shaders::Tint] = {wanted.r - paint.r, wanted.g - paint.g, wanted.b - paint.b, 1 - wanted.a};
    s.SetNumbers(1, atTheEdge.r - paint.r, atTheEdge.g - paint.g, atTheEdge.b - paint.b);
}

void SetWorld(Surface& s) { s.SetNumbers(s.Number("_Exposure", 1), s.Number("_Progress")); }
void SetMarks(Surface& s) { s.SetNumbers(s.Number("_Opacity", 1)); }

void SetFoliage(Surface& s)
{
    s.SetNumbers(1);
    s.SetWindMap();
}

void SetInstanced(Surface& s)
{
    s.SetNumbers(1, s.Number("_Bend"), s.Number("_Tint"), s.Number("_LightsFlat"));
    // Unset, the distance is too large to matter. The lower limit keeps the fade distance above
    // zero.
    s.item.Values[Shaders::Tint] = {s.Number("_InstDist", 1e6f), std::max(s.Number("_FadeDist"), 0.01f), 0, 0};
    s.SetWindMap();
}

void SetTextured(Surface& s)
{
    // For cards the second number scales the blend towards the next view, so 0 shows a single
    // view.
    s.SetNumbers(s.Number("_Opacity", 1), s.Number("_FrameBlend"));
    s.SetTint("_Color");
    s.SetMainTexture();
}

void SetDecal(Surface& s)
{
    Vec4 middle = s.material.GetVector("_Position");
    // The shader compares this with world places, whose z runs the other way, and divides by the
    // radius, which therefore may not be 0. With "_Position" (10, 0, 5) and radius 2, the ground
    // at x 12, z -5 lies exactly on the rim. An unset opacity hides the decal.
    s.SetNumbers(middle.x, -middle.z, std::max(s.Number("_Radius"), 0.01f), s.Number("_Opacity"));
    s.SetTint("_Color");
}

void SetGauge(Surface& s)
{
    // The first is a share of the full turn, so 0.25 fills a quarter; the sign of the second
    // chooses the way round. A direction of 0 makes the angle 0 everywhere, and the ring is full
    // as soon as the share is above 0.
    s.SetNumbers(s.Number("_Percent"), s.Number("_Direction"));
    s.SetTint("_GradColor");
}

/// Marks the pixels of the mesh in the stencil buffer.
void SetOutlineMask(Surface& s)
{
    // "_ZTest" counts from 1: never, less, equal, less or equal, greater, not equal, greater or equal, always.
    constexpr Ogre::CompareFunction tests[] = {Ogre::CMPF_ALWAYS_FAIL, Ogre::CMPF_LESS, Ogre::CMPF_EQUAL,
        Ogre::CMPF_LESS_EQUAL, Ogre::CMPF_GREATER, Ogre::CMPF_NOT_EQUAL, Ogre::CMPF_GREATER_EQUAL,
        Ogre::CMPF_ALWAYS_PASS};
    constexpr int always = std::size(tests);
    // Limited to 1 to 8 before it becomes an index: 4 picks tests[3], less or equal, while 0
    // counts as 1 and never passes. Unset means always.
    s.item.DepthTest = tests[Limit(int(s.Number("_ZTest", always)), 1, always) - 1];
    s.item.Stencil.enabled = true;
    s.item.Stencil.referenceValue = 1;
    s.item.Stencil.compareOp = Ogre::CMPF_ALWAYS_PASS;
    // Only pixels that pass the depth test are marked with 1.
    s.item.Stencil.depthStencilPassOp = Ogre::SOP_REPLACE;
    // A width of 3 moves the edge by 3/360 of half the picture's height, which is 3 pixels at 720.
    // The third number picks uv4 over uv3 for the normals when it isn't 0.
    s.SetNumbers(s.Number("_OutlineWidth"), s.Number("_DepthBias"), s.Number("_TANGENT_NORMALS"));
}

/// Fills each unmarked pixel of the widened mesh once.
void SetOutlineFill(Surface& s)
{
    // Keeps the mask's replace operation: a filled pixel becomes 1 as well, so overlapping
    // triangles of the widened mesh fail the test there and a translucent outline isn't blended
    // twice.
    SetOutlineMask(s);
    s.item.Stencil.compareOp = Ogre::CMPF_NOT_EQUAL;
    s.SetTint("_OutlineColor");
}

void SetDome(Surface& s)
{
    s.SetMainTexture();
    // The switches are factors: at 0 the flow stands still, and below, the haze gets no share.
    s.SetNumbers(s.Number("_Speed") * s.Number("_FLOWSKY_ON"), s.Number("_Exposure", 1));
    s.item.Values[Shaders::Tint] = {s.Number("_FogHeight"), s.Number("_FogCrease"), s.Number("_FAKEFOG_ON"), 0};
}

struct Shader
{
    Shaders::Kind kind;
    uint8_t group;
    void (*set)(Surface& surface);
};

const std::map<std::string, Shader, std::less<>>& ShaderTable()
{
    static const std::map<std::string, Shader, std::less<>> shaders = {
        {"Dustline/World", {Shaders::World, DrawOrder::Solid, SetWorld}},
        {"Dustline/Ground", {Shaders::Ground, DrawOrder::Ground, SetWorld}},
        {"Dustline/Car shader", {Shaders::Car, DrawOrder::Solid, SetCar}},
        {"Dustline/Foliage", {Shaders::Foliage, DrawOrder::Solid, SetFoliage}},
        {"Dustline/Instanced", {Shaders::Instanced, DrawOrder::Solid, SetInstanced}},
        {"Dustline/Card", {Shaders::Card, DrawOrder::Solid, SetTextured}},
        {"Dustline/Sky dome", {Shaders::Dome, DrawOrder::Sky, SetDome}},
        {"Dustline/Marks", {Shaders::Marks, DrawOrder::OnGround, SetMarks}},
        {"Dustline/Tracks", {Shaders::Tracks, DrawOrder::OnGround, SetTextured}},
        {"Dustline/Decal", {Shaders::Decal, DrawOrder::OnGround, SetDecal}},
        {"Dustline/Gauge", {Shaders::Gauge, DrawOrder::Transparent, SetGauge}},
        {"Dustline/Unlit", {Shaders::Unlit, DrawOrder::Transparent, SetTextured}},
        {"Dustline/Outline mask", {Shaders::OutlineMask, DrawOrder::OutlineMask, SetOutlineMask}},
        {"Dustline/Outline fill", {Shaders::OutlineFill, DrawOrder::OutlineFill, SetOutlineFill}},
    };
    return shaders;
}

// A name that isn't in the table is drawn as "Dustline/World", so that row must stay. The
// reference remains valid because the table is static.
const Shader& ShaderOf(const Material& material)
{
    auto found = ShaderTable().find(material.ShaderName());
    return found == ShaderTable().end() ? ShaderTable().at("Dustline/World") : found->second;
}
}

Shaders::Kind KindOf(const Material& material) { return ShaderOf(material).kind; }

void SetMaterialValues(Item& item, const Material& material, const MeshData& mesh, Uploads& uploads)
{
    const Shader& shader = ShaderOf(material);
    Surface surface{item, material, mesh, uploads};
    item.Group = shader.group;
    shader.set(surface);
}

std::vector<Ref<Material>> MaterialVariants()
{
    // Less or equal, greater and always. An outline with another test needs its number added here.
    constexpr int outlineTests[] = {4, 5, 8};   // those of "_ZTest" that outlines use
    // Both outline shaders come once for each test and the other twelve once: 18 materials in all.
    std::vector<Ref<Material>> materials;
    for (const auto& [name, shader] : ShaderTable())
        if (shader.kind == Shaders::OutlineMask || shader.kind == Shaders::OutlineFill)
            for (int test : outlineTests)
                materials.emplace_back(New<Material>(name))->SetInt("_ZTest", test);
        else
            materials.push_back(New<Material>(name));

    Ref<Texture> withMipmaps = New<Texture>(4, 4, std::vector<uint8_t>());
    for (const Ref<Material>& material : materials)
        if (material->Has("_MainTex"))
            material->SetTexture("_MainTex", withMipmaps);
    return materials;
}
}
