#pragma once

#include "engine/base/Object.h"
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

/// Draws what is live, as the main camera sees it. A program without a window has none: every part keeps its values all
/// the same.
class Drawer
{
public:
    /// Draws into the window, or only makes pictures when there is none. Throws when the device can't.
    static std::unique_ptr<Drawer> Open(const Window* window);
    static Drawer* Current();
    virtual ~Drawer() = default;

    virtual void Draw() = 0;
    /// One more frame, as a PNG.
    virtual std::string Picture(PixelSize size) = 0;
    /// The scene as any camera sees it, a flat one too, without the interface and without post-processing.
    virtual Ref<Texture> Capture(const Camera& camera, PixelSize size, Background background) = 0;
};
}
