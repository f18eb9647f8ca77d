#pragma once

#include "engine/base/Enum.h"

namespace engine
{
/// Gamepad controls, named after the common layout: four face buttons, a D-pad and two sticks.
ENGINE_ENUM(PadButton, A, B, X, Y, Back, Guide, Start, LeftStick, RightStick, LeftShoulder, RightShoulder, Up, Down,
    Left, Right, Count)
ENGINE_ENUM(PadAxis, LeftX, LeftY, RightX, RightY, LeftTrigger, RightTrigger, Count)

/// All gamepads together, as if they were one. The strongest value of an axis counts, so one that lies there doesn't
/// disturb another.
namespace Gamepads
{
bool Held(PadButton button);
bool Pressed(PadButton button);
float Axis(PadAxis axis);   // up and right are positive; 0 within the dead zone

// For devices and tests. It takes effect in the next frame.
void Set(PadButton button, bool isDown);
void Set(PadAxis axis, float value, int pad = 0);   // of the gamepad with this number
void BeginFrame();
}
}
