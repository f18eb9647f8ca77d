#pragma once

#include "engine/base/Enum.h"

namespace KV::Dustline
{
/// What a bonus on the map gives, and the object that stands for it.
ENGINE_ENUM(MapBonusType, Default = 0, Heal = 1, DamagePercent = 2, Barrel = 3, Shield = 4)
}
