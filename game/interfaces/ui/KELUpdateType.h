#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Ticks of the interface: Micro50 comes every 50 ms, Sec5 every 5 s.
ENGINE_ENUM(KELUpdateType, Micro500 = 0, Micro200 = 1, Sec1 = 2, Sec5 = 3, Micro100 = 4, Micro50 = 5)
}
