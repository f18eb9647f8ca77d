#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// The numeric parameters of vehicles, modules, consumables and buffs. The numbers travel in server answers.
ENGINE_ENUM(Setting, None = -1, HP, Duration, Damage, RPM, AttackAngle, AttackLength, MovingSpeed, Accelerate, Scope,
    Cage, Spending, Reduction, AngularSpeed, Mass, CritProbability, Armor, Count, Fuel, Cooldown, Jump, Radius,
    Ammunition, CritFactor, BurnProbability, BurningDamage, DamageAbsorption, DamageAbsorptionProbability, TurretSpeed,
    TurretSpeedChangeProbability, MoveSpeedChangeProbability, RPMChangeProbability, DebuffTimeCutter,
    OneShotProbability, CrewSkillsMultiplier, TurnSpeed, TurnSpeedChangeProbability, Water, Detectability,
    DefaultDamageAbsorption, ShellSpeed, Drift, RocketRangeDamage, BatteringDamage, AimCooldown, Spread,
    RocketRangeOfDamage, TypeOfWeapon, DamageMine, DamageBarrel, Controllability, DamageSilver = 340, DamageGold)
}
