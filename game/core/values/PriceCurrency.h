#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// The two currencies that things are bought with. Their numbers are not those of CurrencyType.
ENGINE_ENUM(PriceCurrency, Silver = 0, Gold = 1)
}
