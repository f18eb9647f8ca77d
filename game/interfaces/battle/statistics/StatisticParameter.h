#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What a battle counts. The numbers are stored and sent. Notes say from what an item of the statistics is made: the
/// acting vehicle, then the numbers of Message::StatisticUpdate.
// clang-format off
ENGINE_ENUM(StatisticParameter,
    None = -1,
    Damage = 0 CARRIES(int unitId, int victimId, int shellId, int victimPlayerId, ...),
    Time = 1,
    Distance = 2,
    Weapon = 3,
    Shots = 4 CARRIES(int unitId, int shellId, int damage, ...),
    Hits = 5,
    Kills = 6 CARRIES(int unitId, int victimId, int damage, ...),
    Accuracy = 7,
    Credits = 8,
    Experience = 9 CARRIES(int unitId, int value, ...),
    Battles = 10,
    Victories = 11,
    Crits = 12 CARRIES(int unitId, int victimId, ...),
    Spawns = 13,
    Deaths = 14,
    Capture = 15 CARRIES(int unitId, int buffId, ...),
    Defeats = 16,
    Defense = 17,
    MaxDamage = 18,
    AverageDamage = 19,
    Detection = 20,
    Collisions = 21,
    UnitCountry = 51,
    UnitClass = 52,
    UnitID = 53,
    UnitLevel = 54)
// clang-format on
}
