#pragma once

#include "engine/base/Enum.h"
#include "game/core/values/Setting.h"

namespace KV
{
/// The vehicle parameters that modules can raise, as the module tables name them.
ENGINE_ENUM(VehicleParameter, None = 0, Armor, Damage, Speed, RoF, Count, RocketDamage, IRCMRoF, TurnSpeed, TurretSpeed)

/// Returns the Setting under which the parameter is stored.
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
