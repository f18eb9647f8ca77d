#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Kind of mark on the minimap.
ENGINE_ENUM(TypeMapIndicator, None = 0, AnyUnit = 1, MineUnit = 2, Base = 3, NotificationMinimap = 4, Common = 5)
}
