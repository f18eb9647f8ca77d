#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Spoken lines.
ENGINE_ENUM(VoiceEventKey, ShellHit = 0, EnemyKilled = 1, ShotRequired = 2, GoodShot = 3, MissedShot = 4,
    WeaponOverheated = 5, MyTankDestroyed = 6, BattleEndTimeouted = 7, EnemyAimed = 8, Victory = 9, Defeat = 10,
    GreetingsComander = 501, FireLessonJoystick = 502, FireLessonButtons = 503, UsingDefenceLessonJoystick = 504,
    UsingDefenceLessonButtons = 505, KillEnemiesLesson = 511, EnterNameLesson = 512, GoToBattleLesson = 513,
    VehicleUpgradeLesson = 514, BuyCamouflageLesson = 515, BuyNewVehicleLesson = 516, ChatCommandBattle = 1001)
}
