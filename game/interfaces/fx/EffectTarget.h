#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What an effect or a sound is for: the key of the tables that vehicles, shells and bonuses carry. Those of a buff are
/// found by the buff's id instead, in BuffEffects.
ENGINE_ENUM(EffectTarget, None = 0, Shot = 1, Hit = 2, Explosion = 3, Engine = 4, Movement = 5, Impact = 6,
    HitPoints = 7, Collision = 8, Reloading = 9, Burning = 10, EngineSmoke = 11, Permanent = 12, MovementBackward = 13,
    Shield = 14, AttackBuff = 15, KinetickShield = 16, Respawn = 17, Heal = 18, HealContinuous = 19, Slow = 20,
    Fire = 21)
}
