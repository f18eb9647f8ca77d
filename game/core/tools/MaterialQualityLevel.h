#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Each material exists in one variant per level, told apart by the end of its name: _mat, _max, _umax.
ENGINE_ENUM(MaterialQualityLevel, MobileDefault = 0, MobileMax = 1, StanaloneMax = 2)
}
