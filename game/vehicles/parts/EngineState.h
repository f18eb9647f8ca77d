#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What a vehicle's engine does. The dispatcher event EngineStateChanged carries it.
ENGINE_ENUM(EngineState, Idle = 0, ForwardAcceleration = 1, BackwardAcceleration = 2, Movement = 3, ReverseMovement = 4,
    ForwardBrake = 5, BackwardBrake = 6)
}
