#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What a statistic item names besides its value: nothing, a plain total, the own vehicle, or a victim as well.
ENGINE_ENUM(StatisticItemType, None = 0, Empty = 1, Simple = 2, Self = 3, Target = 4)
}
