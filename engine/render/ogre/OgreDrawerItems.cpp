/*
 * Turns the live scene into the lists of items that OGRE draws for one camera. Prepare runs the
 * whole sequence: it places the camera, works out light and shadows, then adds meshes, draw calls,
 * the sky and sprites. What the camera sees goes into m_seen and what throws a shadow into
 * m_casters, with nearly all items taken from one pool that is reused on each call. The order
 * counts: culling needs the placed camera, shadow culling needs the placed shadow camera, and the
 * sky looks at what was added before it.
 */
#include "engine/render/ogre/OgreDrawer.h"

#include "engine/meshes/Mesh.h"
#include "engine/render/DebugDraw.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Light.h"
#include "engine/render/Live.h"
#include "engine/render/Material.h"
#include "engine/render/Particles.h"
#include "engine/render/Quality.h"
#include "engine/render/Sky.h"
#include "engine/render/ground/Trail.h"
#include "engine/render/ogre/Convert.h"
#include "engine/render/ogre/MaterialValues.h"
#include "engine/scene/World.h"

#include <OgreCamera.h>
#include <OgreHardwarePixelBuffer.h>
#include <OgreRenderTexture.h>
#include <OgreSceneManager.h>
#include <OgreSceneNode.h>
#include <OgreTextureManager.h>
#include <OgreViewport.h>

namespace engine
{
namespace
{
Ogre::Matrix4 PlaceOf(const MeshPose& pose)
{
    Ogre::Matrix4 place;
    place.makeTransform(ToOgre(pose.Position), {pose.Scale.x, pose.Scale.y, pose.Scale.z}, ToOgre(pose.Turn));
    return place;
}

Ogre::AxisAlignedBox BoxOf(const Bounds& box)
{
    // OGRE's z axis points the other way, so z changes sign and the two ends swap: 2 to 5 becomes
    // -5 to -2. Without the swap the minimum would exceed the maximum.
    return {box.Min.x, box.Min.y, -box.Max.z, box.Max.x, box.Max.y, -box.Min.z};
}

/// Returns the bounds of an object together with its shadow, assumed to end just below the object or below y = 0.
Bounds WithShadow(const Bounds& box, Vec3 sunDirection)
{
    constexpr float groundBelow = 2;
    constexpr float flattestSun = 0.05f;
    // For a box from y = 1 to y = 4 the drop is 4 - 0 + 2 = 6. With a sun direction of y = -0.5
    // the box is pushed 12 times that direction, which lowers its top to -2. The lower limit on
    // the slope keeps a sun at the horizon from giving an endless shadow.
    float drop = box.Max.y - std::min(box.Min.y, 0.f) + groundBelow;
    Vec3 way = sunDirection * (drop / std::max(-sunDirection.y, flattestSun));
    return box.With(Bounds{box.Min + way, box.Max + way});
}

// Relies on the order of Shaders::Kind, where the lit kinds come first and end with Instanced.
bool IsLit(const Material& material) { return KindOf(material) <= Shaders::Instanced; }
}

// Culling

void OgreDrawer::Prepare(const Camera& camera, PixelSize size, Background background)
{
    m_usedItems = 0;
    m_seen.clear();
    m_casters.clear();
    m_uploads.DropUnused();

    // A height of 0 counts as 1, so that the division stays valid.
    float aspect = float(size.width) / float(std::max(size.height, 1));
    CameraView view(camera, aspect);
    PlaceCamera(camera, aspect);
    // Comes before everything that asks HasShadows or ShadowSamples, since both read m_light, and
    // before the shadow map is placed by that light.
    SetLight(view);
    m_shadows.Place(m_light, view.Eye(), camera.Here().Forward());
    m_shaders.SetShadowMatrix(m_shadows.Matrix());
    m_shaders.SetTextureLimit(Quality::TextureLimit());
    m_shaders.SetWind(float(Time().SceneTime()));

    for (const DrawnMesh* drawn : Live<DrawnMesh>())
        if (drawn->TheMesh() && drawn->TheMesh()->Data().Triangles() > 0 && camera.Mask.Has(drawn->Here().Layer))
            AddMesh(*drawn, view);
    for (const DrawCall& call : view.Calls)
        if (call.Shape && call.Look && call.Shape->Data().Triangles() > 0 && camera.Mask.Has(call.Layer))
            AddCall(call, view);
    if (background == Background::Sky)
        AddSky(view.Eye());
    // The warm-up runs again when the quality level or the number of shadow samples changes,
    // because other shader programs are in use then. Without a window the exchange is not reached,
    // so the state stays unrecorded. It follows AddSky, which searches m_seen for a dome, and
    // precedes AddSprites, which must still pick up its sprite.
    if (std::pair state(Quality::Level(), ShadowSamples()); m_hasWindow && std::exchange(m_warmedUpFor, state) != state)
        AddWarmUp(view);
    AddSprites(view);

    if (HasShadows())
    {
        // The swap hands over the casters without copying. What m_casters receives in return is
        // cleared at the start of the next Prepare.
        m_submission.Items.swap(m_casters);
        m_shadows.Draw();
    }
}

void OgreDrawer::PlaceCamera(const Camera& camera, float aspect)
{
    m_camera->setProjectionType(camera.OrthographicSize > 0 ? Ogre::PT_ORTHOGRAPHIC : Ogre::PT_PERSPECTIVE);
    m_camera->setFOVy(Ogre::Degree(camera.FieldOfView));
    m_camera->setNearClipDistance(camera.Near);
    m_camera->setFarClipDistance(camera.Far);
    m_camera->setAspectRatio(aspect);
    // OrthographicSize is half the height of the view: a size of 5 shows 10 units from bottom to
    // top.
    if (camera.OrthographicSize > 0)
        m_camera->setOrthoWindowHeight(camera.OrthographicSize * 2);
    m_camera->getParentSceneNode()->setPosition(ToOgre(camera.Here().Position()));
    m_camera->getParentSceneNode()->setOrientation(ToOgre(camera.Here().Turn()));
}

// Indoors there are shadows at every quality level, even where the level itself turns them off.
bool OgreDrawer::HasShadows() const { return Quality::HasShadows() || m_light.IsIndoors; }

int OgreDrawer::ShadowSamples() const
{
    const Quality::Grade& grade = Quality::Current();
    return m_light.IsIndoors ? grade.indoorShadowSamples : HasShadows() ? grade.shadowSamples : 0;
}

void OgreDrawer::SetLight(const CameraView& view)
{
    m_light = Surroundings::Current();
    // A sun in the scene replaces direction and colour of the surroundings' own sun. If there are
    // several, the last one in the list wins.
    for (const Light* light : Live<Light>())
        if (light->Kind == LightKind::Sun)
        {
            Vec3 angles = light->Here().Angles();
            m_light.Sun = {angles.x, angles.y};
            m_light.SunColour = Vec3{light->Tint.r, light->Tint.g, light->Tint.b} * light->Power;
        }
    m_worldLamps = Lamps(view, LitThings::World, m_light.IsIndoors);
    m_carLamps = Lamps(view, LitThings::Cars, m_light.IsIndoors);
    // Must come before SetLight: a change of the sample count gives the lit passes new fragment
    // programs with fresh parameters, and light values written earlier would be lost.
    m_shaders.SetShadowSamples(ShadowSamples());
    m_shaders.SetLight(m_light);
    for (Shaders::Kind kind : Shaders::Lit)
        m_shaders.SetLamps(kind, LampsOf(kind));
}

const Lamps& OgreDrawer::LampsOf(Shaders::Kind kind) const { return kind == Shaders::Car ? m_carLamps : m_worldLamps; }

Item& OgreDrawer::AddItem(std::vector<Item*>& items, Shaders::Kind kind, const Ogre::RenderOperation& shape)
{
    // The pool grows only when all its items are taken. The lists keep pointers to the items, and
    // AddCall holds a reference while it adds a caster, so the container must not move its
    // elements when it grows.
    if (m_usedItems == m_items.size())
        m_items.emplace_back();
    Item& item = m_items[m_usedItems++];
    item.Reset(m_shaders[kind], shape);
    items.push_back(&item);
    return item;
}

Item& OgreDrawer::AddSurface(const Ogre::RenderOperation& shape, const Material& material, const MeshData& mesh)
{
    Item& item = AddItem(m_seen, KindOf(material), shape);
    SetMaterialValues(item, material, mesh, m_uploads);
    return item;
}

bool OgreDrawer::Sees(const Bounds& box) const { return m_camera->isVisible(BoxOf(box)); }

std::vector<OgreDrawer::SeenPart> OgreDrawer::SeenParts(
    const Geometry& geometry, const MeshPose& pose, const Lamps& lamps) const
{
    std::vector<SeenPart> seen;
    for (const MeshPatch& patch : geometry.Patches())
    {
        const Bounds box = pose.ToWorld(patch.Box);
        if (!Sees(box))
            continue;
        const Lamps::Range shining = lamps.Reaching(box);
        SeenPart* last = seen.empty() ? nullptr : &seen.back();
        // Joins a patch to the previous part if its indices follow directly and the same lamps
        // reach it. Patches at 0 and 300 with 300 indices each become one part of 600. A culled
        // patch between two others leaves a gap in the indices and so starts a new part.
        if (last && last->firstIndex + last->indexCount == patch.FirstIndex && last->lamps == shining)
            last->indexCount += patch.IndexCount;
        else
            seen.push_back({patch.FirstIndex, patch.IndexCount, shining});
    }
    return seen;
}

void OgreDrawer::AddMesh(const DrawnMesh& drawn, const CameraView& view)
{
    const Bounds& box = drawn.WorldBounds();
    // A reach of 0 means no limit. Otherwise the distance counts to the nearest point of the box,
    // so that a large object does not vanish while the camera stands next to one end of it.
    float farthest = drawn.Farthest() * Quality::Current().detailReach;
    if ((farthest == 0 || Distance(box.ClosestPoint(view.Eye()), view.Eye()) < farthest) && Sees(box))
    {
        AddSubMesh(drawn, 0, drawn.SharedMaterial(), view);
        for (size_t i = 0; i < drawn.ExtraMaterials.size(); ++i)
            if (drawn.ExtraMaterials[i])
                AddSubMesh(drawn, i + 1, *drawn.ExtraMaterials[i], view);
    }
    // Separate from the test above, because an object outside the view can still throw its shadow
    // into it. It has to lie within the shadow camera, and its box stretched along the sunlight
    // has to be visible.
    if (HasShadows() && drawn.CastsShadows() && m_shadows.Camera().isVisible(BoxOf(box)) &&
        IsLit(drawn.SharedMaterial()) && Sees(WithShadow(box, m_light.SunDirection())))
        AddItem(m_casters, Shaders::Caster, m_uploads.GeometryOf(drawn.TheMesh()).Caster(drawn.TheMesh()->Data()))
            .Place = PlaceOf(PoseOf(drawn.Here()));
}

/// A material beyond the last sub-mesh draws the whole mesh once more.
void OgreDrawer::AddSubMesh(const DrawnMesh& drawn, size_t index, const Material& material, const CameraView& view)
{
    const MeshData& mesh = drawn.TheMesh()->Data();
    const Geometry& geometry = m_uploads.GeometryOf(drawn.TheMesh());
    const Lamps& lamps = LampsOf(KindOf(material));
    MeshPose pose = PoseOf(drawn.Here());
    auto add = [&](Lamps::Range shining) -> Item& {
        Item& item =
            AddSurface(index < mesh.SubMeshCount() ? geometry.SubMesh(index) : geometry.Drawn(), material, mesh);
        item.Place = PlaceOf(pose);
        // The squared distance gives the same order as the distance and saves a square root.
        item.Depth = SqrLength(drawn.WorldBounds().Centre() - view.Eye());
        if (IsLit(material))
            item.SetLamps(shining);
        return item;
    };
    // Geometry without patches is drawn whole, lit by the lamps that reach its bounds. For such
    // geometry SeenParts returns nothing, so the loop below adds no second copy.
    if (geometry.Patches().empty())
        add(lamps.Reaching(drawn.WorldBounds()));
    for (const SeenPart& part : SeenParts(geometry, pose, lamps))
        add(part.lamps).Narrow(part.firstIndex, part.indexCount);
}

void OgreDrawer::AddCall(const DrawCall& call, const CameraView& view)
{
    const MeshData& mesh = call.Shape->Data();
    Bounds box = call.Pose.ToWorld(mesh.Box);
    // The count is held between 0 and the number of poses: 500 asked for with 200 poses gives 200,
    // and -1 gives 0, which draws nothing. A call without instances counts as one.
    size_t instances =
        call.Instances ? std::min(size_t(std::max(call.InstanceCount, 0)), call.Instances->Poses.size()) : 1;
    if (instances == 0 || (!call.Instances && !view.Sees(box.Centre(), Length(box.Extents()))))
        return;

    const Geometry& geometry = m_uploads.GeometryOf(call.Shape, call.Instances);
    if (call.Instances && !Sees(geometry.InstanceBounds()))
        return;
    Ogre::RenderOperation shape = geometry.SubMesh(0);
    shape.numberOfInstances = instances;
    Item& item = AddSurface(shape, *call.Look, mesh);
    item.Place = PlaceOf(call.Pose);
    item.Depth = SqrLength(box.Centre() - view.Eye());
    if (!IsLit(*call.Look))
        return;
    // Has to follow AddSurface, which resets the item and fills in its material's values. A 1 here
    // turns shadows off for this item.
    item.Values[Shaders::More].x = !call.ReceivesShadows;
    item.SetLamps(LampsOf(KindOf(*call.Look)).Reaching(call.Instances ? geometry.InstanceBounds() : box));
    if (call.CastsShadows && HasShadows())
        AddItem(m_casters, call.Instances ? Shaders::InstancedCaster : Shaders::Caster, shape).Place = item.Place;
}

/// The skybox, unless a sky dome takes its place.
void OgreDrawer::AddSky(Vec3 eye)
{
    if (std::ranges::count(m_seen, DrawOrder::Sky, &Item::Group) > 0)
        return;
    // The sky's mesh depends on the light alone, so it is built again only when that has changed.
    if (!m_sky || m_skyLight != m_light)
    {
        m_skyLight = m_light;
        m_sky = Geometry::InPatches(BuildSky(m_skyLight));
    }
    Rotation turn = Rotation::About(Vec3::Up, Material::Skybox().GetFloat("_Rotation"));
    float scale = m_camera->getFarClipDistance() / 2 / skyRadius;   // for culling: it lies between the clip planes
    for (const SeenPart& part : SeenParts(*m_sky, {eye, turn, Vec3::One * scale}, Lamps()))
    {
        Item& item = AddItem(m_seen, Shaders::Sky, m_sky->Drawn());
        item.Narrow(part.firstIndex, part.indexCount);
        // The item gets only the turn. The position at the eye and the scale above serve the
        // culling alone: with a far plane at 1000 the culled dome has a radius of 500.
        item.Place = PlaceOf({.Turn = turn});
        item.Group = DrawOrder::Sky;
    }
}

/// Drivers compile a shader when it first draws, which would stall the first shot or the first outline. This draws
/// nothing visible with each of them in the first frame instead.
void OgreDrawer::AddWarmUp(CameraView& view)
{
    for (const Ref<Material>& material : MaterialVariants())
        AddSurface(m_nothing.Drawn(), *material, {});
    // One unit beyond the near plane, so that the sprite of size 0 passes the culling in
    // AddSprites.
    Vec3 ahead = view.Eye() + view.TheCamera().Here().Forward() * (view.TheCamera().Near + 1);
    view.Sprites.push_back({.From = ahead, .To = ahead, .Size = 0});
}

void OgreDrawer::AddSprites(CameraView& view)
{
    const Camera& camera = view.TheCamera();
    for (const Particles* particles : Live<Particles>())
        if (camera.Mask.Has(particles->Here().Layer))
            particles->AddSprites(view.Sprites);
    for (const Trail* trail : Live<Trail>())
        if (camera.Mask.Has(trail->Here().Layer))
            trail->AddSprites(view.Sprites);
    DebugDraw::AddSprites(view.Sprites);
    // The sphere around the start must hold the whole sprite: size 0.5 and ends 3 apart give a
    // radius of 3.5.
    std::erase_if(view.Sprites, [&](const Billboard& sprite) {
        return !view.Sees(sprite.From, sprite.Size + Distance(sprite.From, sprite.To));
    });
    if (Item* item = m_sprites.Build(view.Sprites, view.Eye(), camera.Here().Forward(), m_light))
        m_seen.push_back(item);
}
}
