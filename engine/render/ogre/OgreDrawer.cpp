#include "engine/render/ogre/OgreDrawer.h"

#include "engine/meshes/Mesh.h"
#include "engine/render/DebugDraw.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Light.h"
#include "engine/render/Live.h"
#include "engine/render/Material.h"
#include "engine/render/Particles.h"
#include "engine/render/Quality.h"
#include "engine/render/Screen.h"
#include "engine/render/Sky.h"
#include "engine/render/Texture.h"
#include "engine/render/Trail.h"
#include "engine/render/ogre/Convert.h"
#include "engine/scene/SceneObject.h"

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
Drawer* current = nullptr;

constexpr size_t mostLamps = 8;

Shaders::Kind KindOf(const Material& material)
{
    static const std::map<std::string, Shaders::Kind, std::less<>> kinds = {{"Dustline/World", Shaders::World},
        {"Dustline/Ground", Shaders::Ground}, {"Dustline/Car shader", Shaders::Car}, {"Dustline/Marks", Shaders::Marks},
        {"Dustline/Gauge", Shaders::Gauge}};
    auto kind = kinds.find(material.ShaderName());
    return kind == kinds.end() ? Shaders::World : kind->second;
}

Ogre::Matrix4 PlaceOf(const SceneObject& object)
{
    Ogre::Matrix4 place;
    Vec3 scale = object.WorldScale();
    place.makeTransform(ToOgre(object.Position()), {scale.x, scale.y, scale.z}, ToOgre(object.Turn()));
    return place;
}

Colour PixelAt(const Texture& row, float place)
{
    const uint8_t* pixel = &row.Pixels()[size_t(place * float(row.Width() - 1)) * 4];
    return {float(pixel[0]) / 255, float(pixel[1]) / 255, float(pixel[2]) / 255};
}

/// What the shader reads from the material. The paint in the corners gives way to that of the material.
void SetValues(Item& item, Shaders::Kind kind, const Material& material, Colour paint)
{
    Ogre::Vector4& tint = item.Values[Shaders::Tint] = Ogre::Vector4::ZERO;
    Ogre::Vector4& numbers = item.Values[Shaders::Numbers] = {1, 0, 0, 0};
    if (kind == Shaders::Car)
    {
        Colour wanted = material.IsSet("_CamColor") ? material.GetColour("_CamColor") : paint;
        Colour atTheEdge = wanted;
        if (Ref<Texture> gradient = material.GetTexture("_Gradient"))
        {
            wanted = PixelAt(*gradient, 0.2f);
            atTheEdge = PixelAt(*gradient, 0.8f);
        }
        tint = {wanted.r - paint.r, wanted.g - paint.g, wanted.b - paint.b, 1 - wanted.a};
        numbers = {1, atTheEdge.r - paint.r, atTheEdge.g - paint.g, atTheEdge.b - paint.b};
    }
    for (const char* share : {"_Opacity", "_Exposure"})
        if (material.IsSet(share))
            numbers.x = material.GetFloat(share);
    if (kind == Shaders::Gauge)
    {
        Vec4 wanted = material.GetVector("_GradColor");
        tint = {wanted.x, wanted.y, wanted.z, wanted.w};
        numbers = {material.GetFloat("_Percent"), material.GetFloat("_Direction"), 0, 0};
    }
}

MeshData ScreenTriangle()
{
    MeshData mesh;
    for (Vec3 corner : {Vec3{-1, -1, 0}, Vec3{3, -1, 0}, Vec3{-1, 3, 0}})
        mesh.Vertices.push_back({corner, Vec3::Forward});
    mesh.Indices = {0, 1, 2};
    return mesh;
}
}

std::unique_ptr<Drawer> Drawer::Open(const Window* window) { return std::make_unique<OgreDrawer>(window); }

Drawer* Drawer::Current() { return current; }

OgreDrawer::OgreDrawer(const Window* window)
    : m_device(window),
      m_hasWindow(window),
      m_shadows(m_device.Scene()),
      m_shaders(m_shadows.Map()),
      m_sprites(m_shaders),
      m_overlay(m_shaders),
      m_screen(ScreenTriangle())
{
    Ogre::SceneNode& root = *m_device.Scene().getRootSceneNode();
    root.createChildSceneNode()->attachObject(&m_submission);
    m_camera = m_device.Scene().createCamera("Main");
    root.createChildSceneNode()->attachObject(m_camera);
    AddView(m_device.Target());
    current = this;
}

OgreDrawer::~OgreDrawer()
{
    current = nullptr;
    m_submission.detachFromParent();
}

namespace
{
/// OGRE resizes only windows that it has opened itself.
struct Resizable : Ogre::RenderTarget
{
    static constexpr auto width = &Resizable::mWidth;
    static constexpr auto height = &Resizable::mHeight;
};

void Resize(Ogre::RenderTarget& window, PixelSize size)
{
    if (window.getWidth() == uint32_t(size.width) && window.getHeight() == uint32_t(size.height))
        return;
    window.*Resizable::width = uint32_t(size.width);
    window.*Resizable::height = uint32_t(size.height);
    for (int i = 0; i < window.getNumViewports(); ++i)
        window.getViewport(ushort(i))->_updateDimensions();
}
}

Ogre::Viewport* OgreDrawer::AddView(Ogre::RenderTarget& target)
{
    target.setAutoUpdated(false);
    return target.addViewport(m_camera);
}

// A frame

void OgreDrawer::Draw()
{
    if (!m_hasWindow)
        return;
    Ogre::RenderWindow& window = m_device.Target();
    PixelSize size = Screen::Size();
    Resize(window, size);
    Prepare(size);
    m_overlay.Collect();
    const Quality::Grade& grade = Quality::Current();
    if (!m_seen.empty() && (grade.samples > 1 || grade.smoothsEdges))   // first into a texture
    {
        Canvas& canvas = CanvasOf(size, grade.samples);
        Render(*canvas.texture->getBuffer()->getRenderTarget(), m_seen);
        m_seen.clear();
        AddCopy(canvas.texture);
    }
    m_seen.push_back(&m_overlay);
    Render(window, m_seen);
}

std::string OgreDrawer::Picture(PixelSize size)
{
    Prepare(size);
    m_overlay.Collect();
    m_seen.push_back(&m_overlay);
    Canvas& canvas = CanvasOf(size, 4);   // a picture may cost more than a frame
    Render(*canvas.texture->getBuffer()->getRenderTarget(), m_seen);

    std::vector<uint8_t> pixels(size_t(size.width) * size_t(size.height) * 4);
    canvas.texture->getBuffer()->blitToMemory(
        Ogre::PixelBox(uint32_t(size.width), uint32_t(size.height), 1, Ogre::PF_BYTE_RGBA, pixels.data()));
    for (size_t alpha = 3; alpha < pixels.size(); alpha += 4)
        pixels[alpha] = 255;
    return EncodePng(size.width, size.height, pixels);
}

OgreDrawer::Canvas& OgreDrawer::CanvasOf(PixelSize size, int samples)
{
    if (m_canvas.texture && m_canvas.size == size && m_canvas.samples == samples)
        return m_canvas;
    auto& textures = Ogre::TextureManager::getSingleton();
    if (m_canvas.texture)
        textures.remove(m_canvas.texture);
    m_canvas = {textures.createManual("Dustline/Canvas", Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D, uint32_t(size.width),
                    uint32_t(size.height), 0, Ogre::PF_BYTE_RGBA, Ogre::TU_RENDERTARGET, nullptr, false,
                    uint32_t(samples > 1 ? samples : 0)),
        size, samples};
    m_canvas.view = AddView(*m_canvas.texture->getBuffer()->getRenderTarget());
    return m_canvas;
}

void OgreDrawer::Render(Ogre::RenderTarget& target, std::vector<Item*>& items)
{
    Colour behind = m_light.Sky[1];
    target.getViewport(0)->setBackgroundColour(Ogre::ColourValue(behind.r, behind.g, behind.b));
    m_submission.Items.swap(items);
    target.update();
    m_submission.Items.swap(items);
}

// What is seen

void OgreDrawer::Prepare(PixelSize size)
{
    m_usedItems = 0;
    m_seen.clear();
    m_casters.clear();
    Ref<Camera> camera = Camera::Main();
    if (!camera || *Overlay::Covering > 0)
        return;

    PlaceCamera(*camera, size);
    SetLight();
    m_shadows.Place(m_light, camera->Here().Position(), camera->Here().Forward());
    m_shaders.SetShadowMatrix(m_shadows.Matrix());

    AddMeshes(*camera);
    AddSky();
    AddSprites(*camera);
    if (HasShadows())
    {
        m_submission.Items.swap(m_casters);
        m_shadows.Draw();
        m_submission.Items.swap(m_casters);
    }
}

void OgreDrawer::PlaceCamera(const Camera& camera, PixelSize size)
{
    m_camera->setFOVy(Ogre::Degree(camera.FieldOfView));
    m_camera->setNearClipDistance(camera.Near);
    m_camera->setFarClipDistance(camera.Far);
    m_camera->setAspectRatio(float(size.width) / float(std::max(size.height, 1)));
    m_camera->getParentSceneNode()->setPosition(ToOgre(camera.Here().Position()));
    m_camera->getParentSceneNode()->setOrientation(ToOgre(camera.Here().Turn()));
}

bool OgreDrawer::HasShadows() const { return Quality::HasShadows() || m_light.IsIndoors; }

void OgreDrawer::SetLight()
{
    m_light = Surroundings::Current();
    for (const Light* light : Live<Light>())
        if (light->Kind == LightKind::Sun)
        {
            Vec3 angles = light->Here().Angles();
            m_light.Sun = {angles.x, angles.y};
            m_light.SunColour = Vec3{light->Tint.r, light->Tint.g, light->Tint.b} * light->Power;
        }
    m_shaders.SetShadowSamples(HasShadows() ? Quality::Current().shadowSamples : 0);
    m_shaders.SetLight(m_light);
    for (auto [kind, other] : {std::pair(Shaders::World, LitThings::Cars), std::pair(Shaders::Car, LitThings::World),
             std::pair(Shaders::Ground, LitThings::Cars)})
    {
        std::vector<Ogre::Vector4> lamps;
        for (const Light* light : Live<Light>())
        {
            if (light->Kind != LightKind::Lamp || light->Lights == other || lamps.size() == mostLamps * 2)
                continue;
            lamps.emplace_back(ToOgre(light->Here().Position()), light->Reach);
            lamps.emplace_back(
                light->Tint.r * light->Power, light->Tint.g * light->Power, light->Tint.b * light->Power, 0);
        }
        m_shaders.SetLamps(kind, lamps);
    }
}

Item& OgreDrawer::NewItem()
{
    if (m_usedItems == m_items.size())
        m_items.emplace_back();
    return m_items[m_usedItems++];
}

void OgreDrawer::AddMeshes(const Camera& camera)
{
    for (const DrawnMesh* mesh : Live<DrawnMesh>())
        if (mesh->TheMesh() && !mesh->TheMesh()->Data().Indices.empty() && camera.Mask.Has(mesh->Here().Layer))
            AddMesh(*mesh, camera);
    std::erase_if(m_geometries, [](const auto& entry) { return !entry.second.mesh; });
}

void OgreDrawer::AddMesh(const DrawnMesh& mesh, const Camera& camera)
{
    const Bounds& box = mesh.WorldBounds();
    Vec3 eye = camera.Here().Position();
    float farthest = mesh.Farthest() * Quality::Current().detailReach;
    bool isNear = farthest == 0 || Distance(box.ClosestPoint(eye), eye) < farthest;
    Ogre::Sphere around(ToOgre(box.Centre()), Length(box.Extents()));
    Shaders::Kind kind = KindOf(mesh.SharedMaterial());
    bool isSolid = kind <= Shaders::Ground;
    const Geometry& geometry = GeometryOf(mesh.TheMesh());

    auto add = [&](std::vector<Item*>& items, Shaders::Kind look, const Ogre::RenderOperation& shape) -> Item& {
        Item& item = NewItem();
        item.Look = &m_shaders[look];
        item.Shape = shape;
        item.Place = PlaceOf(mesh.Here());
        item.Group = isSolid ? Ogre::RENDER_QUEUE_MAIN : Ogre::RENDER_QUEUE_6;
        items.push_back(&item);
        return item;
    };
    if (isNear && m_camera->isVisible(around))
    {
        Item& item = add(m_seen, kind, geometry.Drawn());
        item.Depth = SqrLength(box.Centre() - eye);
        SetValues(item, kind, mesh.SharedMaterial(), mesh.TheMesh()->Data().Paint);
    }
    if (isSolid && HasShadows() && mesh.CastsShadows() && m_shadows.Camera().isVisible(around))
        add(m_casters, Shaders::Caster, geometry.Caster());
}

Geometry& OgreDrawer::GeometryOf(const Ref<Mesh>& mesh)
{
    auto known = m_geometries.find(mesh->Serial());
    if (known == m_geometries.end())
        known = m_geometries.emplace(mesh->Serial(), Kept{mesh, Geometry(mesh->Data())}).first;
    return known->second.geometry;
}

void OgreDrawer::AddSky()
{
    if (!m_sky || m_skyLight != m_light)
    {
        m_skyLight = m_light;
        m_sky = std::make_unique<Geometry>(BuildSky(m_skyLight));
    }
    Item& item = NewItem();
    item.Look = &m_shaders[Shaders::Sky];
    item.Shape = m_sky->Drawn();
    item.Group = Ogre::RENDER_QUEUE_7;   // behind all solid things, so that only free pixels are filled
    m_seen.push_back(&item);
}

void OgreDrawer::AddCopy(const Ogre::TexturePtr& scene)
{
    m_shaders.SetPicture(scene, Quality::Current().smoothsEdges);
    Item& item = NewItem();
    item.Look = &m_shaders[Shaders::Copy];
    item.Shape = m_screen.Caster();
    item.Group = Ogre::RENDER_QUEUE_BACKGROUND;
    m_seen.push_back(&item);
}

void OgreDrawer::AddSprites(const Camera& camera)
{
    BillboardList sprites;
    for (const Particles* particles : Live<Particles>())
        if (camera.Mask.Has(particles->Here().Layer))
            particles->AddSprites(sprites);
    for (const Trail* trail : Live<Trail>())
        if (camera.Mask.Has(trail->Here().Layer))
            trail->AddSprites(sprites);
    DebugDraw::AddSprites(sprites);
    if (Item* item = m_sprites.Build(sprites, camera.Here().Position(), camera.Here().Forward(), m_light))
        m_seen.push_back(item);
}
}
