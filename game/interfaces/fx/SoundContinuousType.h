#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Sounds that go on while a value of the vehicle lasts.
ENGINE_ENUM(SoundContinuousType, None = 0, Movement = 1, Turn = 2, MovementInWater = 3, InWater = 4, Fire = 5)
}
