#pragma once

#include "engine/base/Global.h"
#include "engine/base/objects/Action.h"
#include "engine/input/Window.h"

namespace engine
{
/// The display. Without a window it still has a size and remembers its settings.
namespace Screen
{
PixelSize Size();
float Aspect();   // width by height
void SetSize(PixelSize size);
inline Global<Action<>> SizeChanged;

bool IsFullScreen();
void SetFullScreen(bool on);
std::vector<PixelSize> Resolutions();
/// Whether a handheld device turns the picture to both landscape orientations. A desktop ignores it.
bool IsAutoRotating();
void SetAutoRotation(bool on);

/// The picture that is on the screen, as a PNG; to be taken after AfterDrawing(). Empty without a window.
std::string Picture();

/// For the program: the window that is shown, or none; and once a frame, before anything is laid out, its size.
void Show(Window* window);
void Update();
}
}
