#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What the player can move. The names are also those of the device actions.
ENGINE_ENUM(
    Axis, None = -1, Horizontal = 0, Vertical = 1, Mouse_X = 2, Mouse_Y = 3, Mouse_Scroll = 4, Cam_X = 5, Cam_Y = 6)
}
