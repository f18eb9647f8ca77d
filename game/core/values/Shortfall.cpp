#include "game/core/values/Shortfall.h"

#include "engine/base/maths/Decimal.h"
#include "game/core/values/Currency.h"
#include "game/core/values/CurrencyValue.h"

using namespace engine;

namespace KV
{
Ref<CurrencyValue> Shortfall(Currency& balance, const CurrencyValue& price)
{
    const Decimal missing = price.Amount() - balance.Item(price.Type()).Amount();
    return missing > 0 ? New<CurrencyValue>(price.Type(), missing) : nullptr;
}
}
