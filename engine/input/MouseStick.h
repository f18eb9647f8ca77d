#pragma once

#include "engine/base/maths/Math.h"

namespace engine
{
/// Emulates an analogue stick with the mouse. While the cursor is locked, the mouse moves a point on a disc of 150
/// pixels; its position is the value, with a dead zone in the inner fifth.
namespace MouseStick
{
Vec2 Value();   // -1 to 1 each
void Centre();
void BeginFrame();
}
}
