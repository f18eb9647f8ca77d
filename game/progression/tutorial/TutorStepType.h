#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Which lesson a battle step runs, and which event ends a hangar step.
ENGINE_ENUM(TutorStepType, Click = 0, BuyShell = 1, BuyCamouflage = 2, GoToBattle = 3, LookAt = 4, CheckPoints = 5,
    Attack = 6, Gretings = 7, Rotate = 8, Move = 9, Repair = 10, Shoot = 11, Zoom = 12, ModuleUpgrade = 13,
    BuyEquipment = 14, BarrelTaran = 15, RotateStick = 16, Heal = 17, Capturing = 18, CapturingWithAlly = 19,
    EnemyAppears = 20, AllyAppears = 21, AttackTaran = 22, EnemyEscape = 23, MyStep = 24)
}
