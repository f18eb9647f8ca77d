#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// The status of a vehicle, consumable, module or task. Examined means researched: the vehicle can be bought.
ENGINE_ENUM(Status, None = -1, Locked = 0, Unlocked = 1, Examined = 2, Bought = 3, Installed = 4, InProgress = 5,
    Failed = 6, Canceled = 7, Completed = 8, Default = 9, Awarded = 10)
}
