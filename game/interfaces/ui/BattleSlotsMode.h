#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What the window of battle slots lists: the player's vehicles, or also the free places in his garage.
ENGINE_ENUM(BattleSlotsMode, AvailableTavro = 0, AvailableSlots = 1)
}
