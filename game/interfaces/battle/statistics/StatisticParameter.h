#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What a battle counts. The numbers are stored and sent.
ENGINE_ENUM(StatisticParameter, None = -1, Damage = 0, Time = 1, Distance = 2, Weapon = 3, Shots = 4, Hits = 5,
    Kills = 6, Accuracy = 7, Credits = 8, Experience = 9, Battles = 10, Victories = 11, Crits = 12, Spawns = 13,
    Deaths = 14, Capture = 15, Defeats = 16, Defense = 17, MaxDamage = 18, AverageDamage = 19, Detection = 20,
    Collisions = 21, UnitCountry = 51, UnitClass = 52, UnitID = 53, UnitLevel = 54)
}
