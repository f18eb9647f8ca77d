#pragma once

#include "engine/base/Enum.h"

namespace engine
{
/// Parts of a gamepad, named as on a common one: four buttons at the right, a cross at the left, two sticks.
ENGINE_ENUM(PadButton, A, B, X, Y, Back, Guide, Start, LeftStick, RightStick, LeftShoulder, RightShoulder, Up, Down,
    Left, Right, Count)
ENGINE_ENUM(PadAxis, LeftX, LeftY, RightX, RightY, LeftTrigger, RightTrigger, Count)

/// All gamepads together, as if they were one.
namespace Gamepads
{
bool Held(PadButton button);
float Axis(PadAxis axis);   // up and right are positive; what a stick at rest reports reads 0

// For devices and tests. It counts from the next frame on.
void Set(PadButton button, bool isDown);
void Set(PadAxis axis, float value);
void BeginFrame();
}
}
