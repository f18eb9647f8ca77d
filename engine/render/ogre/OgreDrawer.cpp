/*
 * Draws whole frames, screenshots and captures of single cameras. Prepare gathers what a camera
 * sees in m_seen, and Render hands that list to the submission and updates one target. DrawScreen
 * does this once straight to the target, or twice when the scene must first go into a texture for
 * smoothing or effects; the interface comes with the last pass. The canvases and the list are
 * shared by all three uses, so one picture must be finished before the next begins.
 */
#include "engine/render/ogre/OgreDrawer.h"

#include "engine/render/Quality.h"
#include "engine/render/Screen.h"
#include "engine/render/Sky.h"
#include "engine/render/Texture.h"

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

constexpr int pictureSamples = 4;   // a screenshot may cost more than a frame

// Three times the same vertex: a valid draw call that covers no pixel.
MeshData EmptyTriangle() { return {.Vertices = {{}}, .Indices = {0, 0, 0}}; }

MeshData ScreenTriangle()
{
    MeshData mesh;
    // The long side passes through (1, 1), so the triangle covers the whole square from -1 to 1
    // without a seam across it.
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
      m_screen(ScreenTriangle()),
      m_nothing(EmptyTriangle())
{
    Ogre::SceneNode& root = *m_device.Scene().getRootSceneNode();
    root.createChildSceneNode()->attachObject(&m_submission);
    m_camera = m_device.Scene().createCamera("Main");
    root.createChildSceneNode()->attachObject(m_camera);
    // Needs m_camera, so it comes after the camera's creation.
    AddView(m_device.Target());
    current = this;
}

OgreDrawer::~OgreDrawer()
{
    current = nullptr;
    // Members are destroyed in reverse order, so m_device and its scene outlive the submission and
    // must not keep a pointer to it.
    m_submission.detachFromParent();
}

namespace
{
/// OGRE resizes only windows that it has opened itself.
struct Resizable : Ogre::RenderTarget
{
    // The sizes are protected in RenderTarget. Named through a derived class, they become plain
    // member pointers of the base and work on any target.
    static constexpr auto width = &Resizable::mWidth;
    static constexpr auto height = &Resizable::mHeight;
};

void Resize(Ogre::RenderTarget& window, PixelSize size)
{
    if (window.getWidth() == uint32_t(size.width) && window.getHeight() == uint32_t(size.height))
        return;
    window.*Resizable::width = uint32_t(size.width);
    window.*Resizable::height = uint32_t(size.height);
    // Viewports keep their size in pixels and must work it out anew.
    for (int i = 0; i < window.getNumViewports(); ++i)
        window.getViewport(ushort(i))->_updateDimensions();
}
}

void OgreDrawer::AddView(Ogre::RenderTarget& target)
{
    // Targets are drawn only when Render updates them, not by OGRE's own frame loop.
    target.setAutoUpdated(false);
    target.addViewport(m_camera)->setClearEveryFrame(true, Ogre::FBT_COLOUR | Ogre::FBT_DEPTH | Ogre::FBT_STENCIL);
}

// A frame

void OgreDrawer::Draw()
{
    if (!m_hasWindow)
        return;
    Resize(m_device.Target(), Screen::Size());
    DrawScreen(m_device.Target(), Screen::Size(), Quality::Current().samples);
}

std::string OgreDrawer::Picture(PixelSize size)
{
    // The finished picture needs one sample, as DrawScreen renders the scene itself into m_scene
    // with four.
    DrawScreen(Resized(m_picture, size, 1).Target(), size, pictureSamples);
    std::vector<uint8_t> pixels = m_picture.Pixels();
    for (size_t alpha = 3; alpha < pixels.size(); alpha += 4)
        pixels[alpha] = 255;
    return EncodePng(size.width, size.height, pixels);
}

Ref<Texture> OgreDrawer::Capture(const Camera& camera, PixelSize size, Background background)
{
    Prepare(camera, size, background);
    m_shaders.SetFocus({}, Shaders::Alpha::Opaque);
    Render(Resized(m_scene, size, pictureSamples).Target(),
        background == Background::Sky ? m_light.Sky[1] : Colour::Clear);

    std::vector<uint8_t> pixels = m_scene.Pixels();
    // Divides the background out again: a part of 64 at alpha 128 becomes 64 * 255 / 128 = 127.
    // Pixels with alpha 0 are left as they are, which also avoids dividing by zero.
    for (size_t first = 0; first < pixels.size(); first += 4)   // edges are mixed with the black background
        for (size_t part = first; part < first + 3 && pixels[first + 3] > 0; ++part)
            pixels[part] = uint8_t(std::min(pixels[part] * 255 / pixels[first + 3], 255));
    return New<Texture>(size.width, size.height, std::move(pixels));
}

void OgreDrawer::DrawScreen(Ogre::RenderTarget& target, PixelSize size, int samples)
{
    // Without a main camera, or while something covers the screen, only the interface is drawn.
    if (Ref<Camera> camera = Camera::Main(); camera && *Overlay::Covering == 0)
    {
        PostEffects effects = camera->PostProcessed ? PostVolume::Blended() : PostEffects();
        // Smoothing in the copy stands in for multisampling, so it is used only at one sample.
        bool smooth = samples == 1 && Quality::Current().smoothsEdges;
        Prepare(*camera, size, Background::Sky);
        m_shaders.SetFocus(effects, effects.Blur > 0 ? Shaders::Alpha::Blur : Shaders::Alpha::Brightness);
        if (samples > 1 || smooth || !effects.IsNeutral())   // first into a texture
        {
            // This empties m_seen, so the final pass holds just the copied picture and the
            // interface. Without this step the scene's items are still in the list and go straight
            // to the target.
            Render(Resized(m_scene, size, samples).Target(), m_light.Sky[1]);
            m_shaders.SetPicture(m_scene.texture, effects, smooth);
            AddItem(m_seen, Shaders::Copy, m_screen.Drawn()).Group = Ogre::RENDER_QUEUE_BACKGROUND;
        }
    }
    m_overlay.Collect();
    m_seen.push_back(&m_overlay);
    Render(target, m_light.Sky[1]);
}

Ogre::RenderTarget& OgreDrawer::Canvas::Target() const { return *texture->getBuffer()->getRenderTarget(); }

std::vector<uint8_t> OgreDrawer::Canvas::Pixels() const
{
    std::vector<uint8_t> pixels(size_t(size.width) * size_t(size.height) * 4);
    texture->getBuffer()->blitToMemory(
        Ogre::PixelBox(uint32_t(size.width), uint32_t(size.height), 1, Ogre::PF_BYTE_RGBA, pixels.data()));
    return pixels;
}

OgreDrawer::Canvas& OgreDrawer::Resized(Canvas& canvas, PixelSize size, int samples)
{
    // Any change of size or samples makes a new texture, so alternating sizes on one canvas is
    // costly.
    if (canvas.texture && canvas.size == size && canvas.samples == samples)
        return canvas;
    auto& textures = Ogre::TextureManager::getSingleton();
    if (canvas.texture)
        textures.remove(canvas.texture);
    canvas.texture = textures.createManual(canvas.name, Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D, uint32_t(size.width),
        uint32_t(size.height), 0, Ogre::PF_BYTE_RGBA, Ogre::TU_RENDERTARGET, nullptr, false,
        uint32_t(samples > 1 ? samples : 0));
    canvas.size = size;
    canvas.samples = samples;
    // The viewport belonged to the old texture's target.
    AddView(canvas.Target());
    return canvas;
}

/// Renders the visible items and clears the list.
void OgreDrawer::Render(Ogre::RenderTarget& target, Colour behind)
{
    target.getViewport(0)->setBackgroundColour(Ogre::ColourValue(behind.r, behind.g, behind.b, behind.a));
    // Must come before the update, during which OGRE asks the submission for its items. Swapping
    // hands the previous list's memory back to m_seen for reuse.
    m_submission.Items.swap(m_seen);
    m_seen.clear();
    target.update();
}
}
