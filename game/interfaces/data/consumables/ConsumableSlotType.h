#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Kind of slot that an item goes into. BodyKits are the decals.
ENGINE_ENUM(ConsumableSlotType, None = 0, Ammunition = 1, Consumables = 2, Provisions = 3, Equipment = 5, BodyKits = 6,
    Camouflages = 7, Wheels = 8, VisualModules = 9, Upgrade = 20)
}
