#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What a player gets for watching a video.
ENGINE_ENUM(RewardType, None = 0, Money = 1, LastBattleExtraValue = 2, Delivery = 3, Vip = 4, Ammunition = 5,
    Camouflage = 6, Decal = 7)
}
