#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// How a buff acts over time.
ENGINE_ENUM(ImpactType, Permanent = 0, Timer = 1, Periodic = 2, BuffDestroyer = 3, Delayer = 4)
}
