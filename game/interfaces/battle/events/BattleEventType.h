#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// The kinds of battle event that are reported to the game server, and from what each is made, see Contract.h. "unitId"
/// is the acting vehicle. The parameter is that of the statistics, for events that they count.
// clang-format off
ENGINE_ENUM(BattleEventType,
    None = 0,
    Shot = 1 CARRIES(BattleEventType, [StatisticParameter], int unitId, int shellId, int damage),
    Hit = 2 CARRIES(BattleEventType, [StatisticParameter],
        int unitId, int victimId, int shellId, int damage, int victimPlayerId, vector<Setting> debuffs),
    Capture = 3 CARRIES(BattleEventType, [StatisticParameter], int unitId, float progress, int buffId),
    Defence = 4 CARRIES(BattleEventType, [StatisticParameter], int unitId, float progress),
    Distance = 5 CARRIES(BattleEventType, [StatisticParameter], int unitId),
    SetUnit = 6 CARRIES(BattleEventType, [StatisticParameter], int unitId, int newUnitId, int team),
    Kill = 7 CARRIES(BattleEventType, [StatisticParameter], int unitId, int victimId, int damage),
    Death = 8 CARRIES(BattleEventType, [StatisticParameter], int unitId),
    UseConsumable = 9 CARRIES(BattleEventType, [StatisticParameter], int unitId, int consumableId),
    Crit = 10 CARRIES(BattleEventType, [StatisticParameter], int unitId),
    Detection = 11 CARRIES(BattleEventType, [StatisticParameter], int unitId),
    TeamChange = 12 CARRIES(BattleEventType, [StatisticParameter], int unitId, int newTeam, int oldTeam),
    MasterChange = 13 CARRIES(BattleEventType, [StatisticParameter], OrderedMap<string,int> factors, int score, string cause))
// clang-format on
}
