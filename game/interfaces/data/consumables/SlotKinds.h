#pragma once

#include "game/interfaces/data/consumables/ConsumableSlotType.h"

namespace KV
{
/// The slots of a vehicle that code asks for by name. The game server and MainData's table of slots use the same ids.
namespace SlotId
{
inline constexpr int Camouflage = 0;
inline constexpr int Decal = 1;
inline constexpr int FirstConsumable = 2;
inline constexpr int SecondConsumable = 3;
inline constexpr int ThirdConsumable = 4;
inline constexpr int FirstAmmunition = 8;
inline constexpr int SecondAmmunition = 9;
inline constexpr int Wheels = 13;
inline constexpr int VisualModule = 14;
}

/// Returns whether items of this slot type stay owned after they are taken off a vehicle.
constexpr bool IsPaint(ConsumableSlotType type)
{
    return type == ConsumableSlotType::BodyKits || type == ConsumableSlotType::Camouflages;
}

/// Returns whether items of this slot type stay for the next vehicle of that kind when one is sold.
constexpr bool OutlastsSale(ConsumableSlotType type)
{
    return IsPaint(type) || type == ConsumableSlotType::Wheels || type == ConsumableSlotType::VisualModules;
}

/// Returns whether items of this slot type change the vehicle's parameters while they are installed.
constexpr bool ChangesVehicle(ConsumableSlotType type)
{
    return OutlastsSale(type) || type == ConsumableSlotType::Provisions || type == ConsumableSlotType::Equipment;
}
}
