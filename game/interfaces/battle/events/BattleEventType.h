#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// The kinds of battle event that are reported to the game server.
ENGINE_ENUM(BattleEventType, None = 0, Shot = 1, Hit = 2, Capture = 3, Defence = 4, Distance = 5, SetUnit = 6, Kill = 7,
    Death = 8, UseConsumable = 9, Crit = 10, Detection = 11, TeamChange = 12, MasterChange = 13)
}
