#pragma once

#include "game/interfaces/data/ConsumableSlotType.h"

namespace KV
{
/// Items that the player keeps when he takes them off a vehicle.
constexpr bool IsPaint(ConsumableSlotType type)
{
    return type == ConsumableSlotType::BodyKits || type == ConsumableSlotType::Camouflages;
}

/// Items whose effect is part of the vehicle's parameters for as long as they are installed.
constexpr bool ChangesVehicle(ConsumableSlotType type)
{
    return IsPaint(type) || type == ConsumableSlotType::Provisions || type == ConsumableSlotType::Equipment ||
        type == ConsumableSlotType::Wheels || type == ConsumableSlotType::VisualModules;
}
}
