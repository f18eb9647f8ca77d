/*
 * The stages of a capture; a zero-initialised value means Idle.
 */
#pragma once

#include "engine/base/Enum.h"

namespace KV
{
ENGINE_ENUM(CaptureState, Idle = 0, Capturing = 1, Captured = 2, Blocked = 3)
}
