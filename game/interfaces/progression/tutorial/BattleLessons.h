/*
 * The lessons of the scripted first battle, which IBattleTutorial reports and sets by these
 * values.
 */
#pragma once

#include "engine/base/Enum.h"

namespace KV
{
ENGINE_ENUM(BattleLessons, Greetings = 0, Move = 1, Turret = 2, Throttle = 3, UpDown = 4, PickUpBonus = 5, Fire = 6,
    UseDefense = 7, KillEnemies = 8, CheckPoints = 9, BarrelTaran = 10, Control = 11, Heal = 12)
}
