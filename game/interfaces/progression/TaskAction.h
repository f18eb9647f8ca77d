#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What a daily task counts.
ENGINE_ENUM(TaskAction, Play = 0, Win = 1, WinCapture = 2, WinNotDie = 3, Move = 4, ShootGold = 5, ShootSilver = 6,
    HitGold = 7, HitSilver = 8, Kill = 9, DebuffEnemy = 10, UseConsumable = 11, Reveal = 12)
}
