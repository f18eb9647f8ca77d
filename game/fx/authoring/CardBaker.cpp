/*
 * Bakes an atlas with one row for each source and one column for each view, along with a card mesh
 * for each row. A source's meshes are merged into one object, centred on a stage, and photographed
 * by the stage's camera as it turns round them. Each card's uv covers the first column, and the
 * other views are reached by shifting u. ImpostorViews does that shift ahead of time and needs
 * cards that Bake has filled.
 */
#include "game/fx/authoring/CardBaker.h"

#include "engine/meshes/Mesh.h"
#include "engine/render/Camera.h"
#include "engine/render/CameraView.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/templates/Template.h"
#include "game/fx/authoring/BillboardCreator.h"
#include "game/fx/authoring/Centerer.h"
#include "game/fx/authoring/SmartCombineUtilities.h"
#include "game/fx/authoring/TextureDilation.h"
#include "game/fx/distance/BillboardsSO.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr int atlasPadding = 4;   // pixels
constexpr float viewMargin = 1.12f;   // empty space that keeps mipmaps from mixing neighbouring views

/// All meshes of a template as one, on an object of its own.
DrawnMesh& MakeCombined(const Template& source)
{
    Template::Made made = source.Make();
    std::vector<SmartMeshData> parts;
    // The walk takes in inactive objects too, so the test below decides alone which parts count.
    for (const Ref<DrawnMesh>& part : made.root->AllBelow<DrawnMesh>(Inactive::Include))
        if (part->TheMesh() && part->SwitchedOn() && part->Here().IsActive())
            parts.emplace_back(
                part->TheMesh(), std::vector<Ref<Material>>{part->SharedMaterial()}, PoseOf(part->Here()));
    if (parts.empty())
        throw std::runtime_error(source.AssetName + " has no mesh");

    Ref<Mesh> mesh = New<Mesh>();
    std::vector<Ref<Material>> materials = SmartCombineUtilities::CombineMeshesSmart(*mesh, parts);
    DrawnMesh& combined = MakeObject(source.AssetName).Add<DrawnMesh>();
    combined.SetMesh(mesh);
    combined.SetSharedMaterial(materials[0]);
    // The first material has its own slot, so only the rest go here, in the order of the
    // sub-meshes.
    combined.ExtraMaterials.assign(materials.begin() + 1, materials.end());
    combined.SetCastsShadows(false);
    return combined;
}

void Paste(const Texture& view, Texture& atlas, int left, int bottom)
{
    for (int y = 0; y < view.Height(); ++y)
        for (int x = 0; x < view.Width(); ++x)
            atlas.SetPixel(left + x, bottom + y, view.Pixel(x, y));
}

/// View n is what a camera sees that stands at a yaw of n views from the object.
BillboardsSO::BillboardMesh BakeRow(const BillboardsSO& cards, size_t source, Texture& atlas)
{
    DrawnMesh& object = MakeCombined(*cards.sources[source]);
    SceneObject& stage = MakeObject("Stage");
    Centerer& centerer = stage.Add<Centerer>();
    centerer.renderers = {object};
    // This must happen before the first CameraSetup, which moves the stage away from the place
    // where the mesh is centred.
    centerer.AlignObjects();

    BillboardCreator& creator = stage.Add<BillboardCreator>();
    creator.objectToRender = object.Here();
    creator.imageWidth = int(cards.frameWidth);
    // The division rounds down: three rows in 1024 pixels get 341 each, and one pixel line at the
    // top stays unused.
    creator.imageHeight = atlas.Height() / int(cards.sources.size());
    for (int view = 0; view < cards.frameCount; ++view)
    {
        // The turn comes first because CameraSetup places the camera along its forward direction.
        // View 0 looks along -z, so it stands on the +z side.
        stage.SetAngles({0, 180 + float(view) * cards.Delta() * 2, 0});
        creator.CameraSetup();
        // CameraSetup sets the size afresh for each view, so the margin doesn't pile up.
        stage.Get<Camera>()->OrthographicSize *= viewMargin;
        Paste(*creator.ConvertToImage(), atlas, view * creator.imageWidth, int(source) * creator.imageHeight);
    }

    // The size doesn't depend on the yaw, so the last view's value holds for the whole row, margin
    // included.
    float halfHeight = stage.Get<Camera>()->OrthographicSize;
    float halfWidth = halfHeight * float(creator.imageWidth) / float(creator.imageHeight);
    BillboardsSO::BillboardMesh card;
    card.frameShift = 1 / float(cards.frameCount);
    for (Vec2 corner : {Vec2{0, 0}, Vec2{0, 1}, Vec2{1, 1}, Vec2{1, 0}})   // its front is +z, so u grows towards -x
    {
        // The centre was measured before the mesh was moved, so the card stands at the mesh's
        // original height. A centre at 5 and a half height of 6 give a card from -1 to 11.
        card.vertices.push_back(
            {(1 - corner.x * 2) * halfWidth, centerer.center.y + (corner.y * 2 - 1) * halfHeight, 0});
        // With 8 views u runs from 0 to 0.125. Row 1 of 4 in an atlas 1024 high has v from 256 /
        // 1024 = 0.25 to 0.5.
        card.uv.push_back({corner.x * card.frameShift,
            (float(source) + corner.y) * float(creator.imageHeight) / float(atlas.Height())});
    }
    card.indices = {0, 1, 2, 0, 2, 3};
    for (SceneObject* used : {&stage, &object.Here()})
    {
        // Switching off first keeps this source out of the next one's pictures, whenever Destroy
        // takes effect.
        used->SetActive(false);
        Destroy(*used);
    }
    return card;
}
}

Ref<Texture> CardBaker::Bake(BillboardsSO& cards)
{
    Ref<Texture> atlas = New<Texture>(int(cards.atlasWidth), int(cards.atlasHeight), std::vector<uint8_t>());
    // Cards are rebuilt in the order of the sources, so that a card and its source share an index.
    cards.mesh.clear();
    for (size_t source = 0; source < cards.sources.size(); ++source)
        cards.mesh.push_back(BakeRow(cards, source, *atlas));
    TextureDilation::Apply(*atlas, atlasPadding, false);
    return atlas;
}

/// An impostor turns its back to the camera, and counts its views the other way round, from +x.
std::vector<CardMesh> CardBaker::ImpostorViews(const BillboardsSO& cards, size_t source)
{
    const BillboardsSO::BillboardMesh& card = cards.mesh.at(source);
    std::vector<CardMesh> views(size_t(cards.frameCount), card);
    for (int i = 0; i < cards.frameCount; ++i)
    {
        // Adding frameCount keeps the remainder from going negative. With 8 views, i = 0, 1, 2, 3
        // give frames 2, 1, 0, 7.
        int frame = (cards.frameCount / 4 - i + cards.frameCount) % cards.frameCount;
        // Mirroring x under unchanged indices reverses the winding, which turns the front to -z.
        for (Vec3& vertex : views[size_t(i)].vertices)
            vertex.x = -vertex.x;
        for (Vec2& uv : views[size_t(i)].uv)
            uv.x += card.frameShift * float(frame);
    }
    return views;
}
}
