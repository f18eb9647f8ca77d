#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class Currency;
class CurrencyValue;

/// Returns how much of the price the balance lacks, in the price's currency. None when the balance covers it.
engine::Ref<CurrencyValue> Shortfall(Currency& balance, const CurrencyValue& price);
}
