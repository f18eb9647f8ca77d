#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Pressed in this frame, held, released in this frame.
ENGINE_ENUM(ButtonMode, Down = 0, Press = 1, Up = 2)
}
