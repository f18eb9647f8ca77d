#pragma once

#include <string>
#include <vector>

namespace engine
{
struct PixelSize
{
    int width = 0, height = 0;
    bool operator==(const PixelSize&) const = default;
};

/// The interface of the program's OpenGL window.
class Window
{
public:
    virtual ~Window() = default;
    /// The native window handle, as a decimal number.
    virtual std::string Handle() const = 0;
    virtual PixelSize Size() const = 0;
    virtual bool IsFullScreen() const = 0;
    virtual void SetFullScreen(bool on) = 0;
    /// Sizes that full screen can have.
    virtual std::vector<PixelSize> Resolutions() const = 0;
    virtual void SetSize(PixelSize size) = 0;
    virtual void SetAutoRotation(bool on) = 0;
};
}
