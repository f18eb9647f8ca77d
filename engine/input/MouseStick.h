#pragma once

#include "engine/base/Math.h"

namespace engine
{
/// The mouse as a stick. While the cursor is locked it moves a point on a disc of 150 pixels; the point's place is the
/// value, 0 in the inner fifth.
namespace MouseStick
{
Vec2 Value();   // -1 to 1 each
void Centre();
void BeginFrame();
}
}
