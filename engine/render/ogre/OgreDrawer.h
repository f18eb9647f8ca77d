#pragma once

#include "engine/render/Camera.h"
#include "engine/render/CameraView.h"
#include "engine/render/Drawer.h"
#include "engine/render/Lamps.h"
#include "engine/render/PostVolume.h"
#include "engine/render/Surroundings.h"
#include "engine/render/ogre/Device.h"
#include "engine/render/ogre/OverlayLayer.h"
#include "engine/render/ogre/ShadowMap.h"
#include "engine/render/ogre/Sprites.h"
#include "engine/render/ogre/Uploads.h"

#include <deque>

namespace engine
{
class DrawnMesh;

/// The OGRE renderer. OGRE's scene graph stays empty: each frame it submits what the camera and the sun see.
class OgreDrawer final : public Drawer
{
public:
    explicit OgreDrawer(const Window* window);
    ~OgreDrawer() override;

    void Draw() override;
    std::string Picture(PixelSize size) override;
    Ref<Texture> Capture(const Camera& camera, PixelSize size, Background background) override;

private:
    /// A render texture.
    struct Canvas
    {
        std::string name;
        Ogre::TexturePtr texture;
        PixelSize size;
        int samples = 0;

        Ogre::RenderTarget& Target() const;
        std::vector<uint8_t> Pixels() const;
    };

    /// Patches of a large mesh that are drawn together.
    struct SeenPart
    {
        size_t firstIndex, indexCount;
        Lamps::Range lamps;
    };

    /// The main camera's scene, its post-processing and the interface.
    void DrawScreen(Ogre::RenderTarget& target, PixelSize size, int samples);
    /// Culls the scene and renders the shadow map.
    void Prepare(const Camera& camera, PixelSize size, Background background);
    void PlaceCamera(const Camera& camera, float aspect);
    void SetLight(const CameraView& view);
    const Lamps& LampsOf(Shaders::Kind kind) const;
    bool HasShadows() const;
    int ShadowSamples() const;

    void AddMesh(const DrawnMesh& drawn, const CameraView& view);
    void AddSubMesh(const DrawnMesh& drawn, size_t index, const Material& material, const CameraView& view);
    void AddCall(const DrawCall& call, const CameraView& view);
    Item& AddSurface(const Ogre::RenderOperation& shape, const Material& material, const MeshData& mesh);
    void AddSky(Vec3 eye);
    bool Sees(const Bounds& box) const;
    /// Returns the patches in the camera's view, with those that follow each other in the same light joined.
    std::vector<SeenPart> SeenParts(const Geometry& geometry, const MeshPose& pose, const Lamps& lamps) const;
    void AddSprites(CameraView& view);
    void AddWarmUp(CameraView& view);
    Item& AddItem(std::vector<Item*>& items, Shaders::Kind kind, const Ogre::RenderOperation& shape);

    void AddView(Ogre::RenderTarget& target);
    Canvas& Resized(Canvas& canvas, PixelSize size, int samples);
    void Render(Ogre::RenderTarget& target, Colour behind);

    Device m_device;
    bool m_hasWindow;
    Submission m_submission;
    ShadowMap m_shadows;
    Shaders m_shaders;
    Uploads m_uploads;
    Sprites m_sprites;
    OverlayLayer m_overlay;
    Ogre::Camera* m_camera;
    Canvas m_scene{"Dustline/Scene"};   // before post-processing
    Canvas m_picture{"Dustline/Finished"};
    Surroundings m_light;
    Lamps m_worldLamps, m_carLamps;

    std::deque<Item> m_items;   // kept from frame to frame
    size_t m_usedItems = 0;
    std::vector<Item*> m_seen;
    std::vector<Item*> m_casters;

    Geometry m_screen;   // a full-screen triangle
    Geometry m_nothing;   // a degenerate triangle
    std::optional<std::pair<int, int>> m_warmedUpFor;   // quality level and shadow samples
    std::unique_ptr<Geometry> m_sky;
    Surroundings m_skyLight;   // of which the sky was made
};
}
