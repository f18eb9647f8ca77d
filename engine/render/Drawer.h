#pragma once

#include "engine/base/objects/Object.h"
#include "engine/input/Window.h"

#include <memory>
#include <string>

namespace engine
{
class Camera;
class Texture;

enum class Background
{
    Sky,
    Transparent,
};

/// The renderer. It draws the active components as the main camera sees them. A headless program has none, and its
/// components work all the same.
class Drawer
{
public:
    /// Opens the renderer for a window, or for offscreen pictures only when `window` is null. Throws when the device
    /// fails.
    static std::unique_ptr<Drawer> Open(const Window* window);
    static Drawer* Current();
    virtual ~Drawer() = default;

    virtual void Draw() = 0;
    /// Renders a frame offscreen and returns it as a PNG.
    virtual std::string Picture(PixelSize size) = 0;
    /// Renders the scene from any camera, also an orthographic one, without the interface and post-processing.
    virtual Ref<Texture> Capture(const Camera& camera, PixelSize size, Background background) = 0;
};
}
