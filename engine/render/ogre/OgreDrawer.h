#pragma once

#include "engine/render/Camera.h"
#include "engine/render/Drawer.h"
#include "engine/render/Surroundings.h"
#include "engine/render/ogre/Device.h"
#include "engine/render/ogre/Geometry.h"
#include "engine/render/ogre/OverlayLayer.h"
#include "engine/render/ogre/ShadowMap.h"
#include "engine/render/ogre/Sprites.h"

#include <deque>

namespace engine
{
class DrawnMesh;
class Mesh;

/// Draws with OGRE. Its own scene stays empty: each frame the drawer hands in what the camera and the sun see.
class OgreDrawer final : public Drawer
{
public:
    explicit OgreDrawer(const Window* window);
    ~OgreDrawer() override;

    void Draw() override;
    std::string Picture(PixelSize size) override;

private:
    struct Canvas
    {
        Ogre::TexturePtr texture;
        PixelSize size;
        int samples = 0;
        Ogre::Viewport* view = nullptr;
    };

    /// Chooses what is drawn, and draws the shadow map.
    void Prepare(PixelSize size);
    void PlaceCamera(const Camera& camera, PixelSize size);
    void SetLight();
    bool HasShadows() const;
    void AddMeshes(const Camera& camera);
    void AddMesh(const DrawnMesh& mesh, const Camera& camera);
    void AddSky();
    void AddSprites(const Camera& camera);
    void AddCopy(const Ogre::TexturePtr& scene);
    Item& NewItem();
    Geometry& GeometryOf(const Ref<Mesh>& mesh);

    Ogre::Viewport* AddView(Ogre::RenderTarget& target);
    Canvas& CanvasOf(PixelSize size, int samples);
    void Render(Ogre::RenderTarget& target, std::vector<Item*>& items);

    Device m_device;
    bool m_hasWindow;
    Submission m_submission;
    ShadowMap m_shadows;
    Shaders m_shaders;
    Sprites m_sprites;
    OverlayLayer m_overlay;
    Ogre::Camera* m_camera;
    Canvas m_canvas;
    Surroundings m_light;

    std::deque<Item> m_items;   // kept from frame to frame
    size_t m_usedItems = 0;
    std::vector<Item*> m_seen;
    std::vector<Item*> m_casters;

    struct Kept
    {
        Weak<Mesh> mesh;
        Geometry geometry;
    };
    std::unordered_map<uint64_t, Kept> m_geometries;   // by the mesh's serial number
    Geometry m_screen;   // one triangle that covers it
    std::unique_ptr<Geometry> m_sky;
    Surroundings m_skyLight;   // of which the sky was made
};
}
