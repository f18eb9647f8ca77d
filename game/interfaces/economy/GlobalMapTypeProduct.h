#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Kind of a production. The game server names them in this spelling.
ENGINE_ENUM(GlobalMapTypeProduct, None = 0, currencyMine = 1, buyingBuff = 2, buyingConsumable = 3)
}
