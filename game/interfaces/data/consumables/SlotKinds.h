#pragma once

#include "game/interfaces/data/consumables/ConsumableSlotType.h"

namespace KV
{
/// Returns whether items of this slot type stay owned after they are taken off a vehicle.
constexpr bool IsPaint(ConsumableSlotType type)
{
    return type == ConsumableSlotType::BodyKits || type == ConsumableSlotType::Camouflages;
}

/// Returns whether items of this slot type change the vehicle's parameters while they are installed.
constexpr bool ChangesVehicle(ConsumableSlotType type)
{
    return IsPaint(type) || type == ConsumableSlotType::Provisions || type == ConsumableSlotType::Equipment ||
        type == ConsumableSlotType::Wheels || type == ConsumableSlotType::VisualModules;
}
}
