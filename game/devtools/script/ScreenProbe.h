#pragma once

#include "engine/base/text/Json.h"

namespace KV
{
enum class KELWindow : int;
}

/// Reads and points at the windows as a player would.
namespace KV::ScreenProbe
{
engine::Json VisibleTexts(KELWindow window);   // an empty list for a window that is not open
/// Moves the mouse to the middle of the first object of that name in the window where a press counts now. Returns
/// whether there is one.
bool PointAt(KELWindow window, const std::string& name);
}
