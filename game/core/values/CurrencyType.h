#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// The currencies. The game server identifies them by member name.
ENGINE_ENUM(CurrencyType, None = 0, Silver = 1, Gold = 2, Exp = 3, Rating = 4, Cams = 5, Decals = 6)
}
