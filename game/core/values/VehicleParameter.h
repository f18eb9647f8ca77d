#pragma once

#include "engine/base/Enum.h"
#include "game/core/values/Setting.h"

namespace KV
{
/// What the hangar shows of a vehicle.
ENGINE_ENUM(VehicleParameter, None = 0, Armor, Damage, Speed, RoF, Count, RocketDamage, IRCMRoF, TurnSpeed, TurretSpeed)

/// The parameter that holds it in a set.
constexpr Setting GetSettingName(VehicleParameter parameter)
{
    switch (parameter)
    {
    case VehicleParameter::Armor:
        return Setting::HP;
    case VehicleParameter::Damage:
        return Setting::Damage;
    case VehicleParameter::Speed:
        return Setting::MovingSpeed;
    case VehicleParameter::RoF:
        return Setting::RPM;
    case VehicleParameter::RocketDamage:
        return Setting::TurretSpeed;
    case VehicleParameter::IRCMRoF:
        return Setting::BatteringDamage;
    default:
        return Setting::None;
    }
}
}
