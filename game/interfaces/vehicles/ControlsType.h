/*
 * Lists the kinds of controls that IInput reports through its ControlsType method.
 */
#pragma once

#include "engine/base/Enum.h"

namespace KV
{
ENGINE_ENUM(ControlsType, MouseAndKeyboard = 0, Mobile = 1, Gamepad = 2)
}
