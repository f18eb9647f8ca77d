#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Landscape of a map: chooses variants of effects and camouflages.
ENGINE_ENUM(FXLocation, Common = 0, Desert = 1, Winter = 2, Grass = 3, City = 4)
}
