#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What the battle slots window lists: the player's vehicles only, or the free hangar slots too.
ENGINE_ENUM(BattleSlotsMode, AvailableTavro = 0, AvailableSlots = 1)
}
