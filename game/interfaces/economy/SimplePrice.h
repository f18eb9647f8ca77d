#pragma once

#include "game/core/values/PriceCurrency.h"

namespace KV
{
/// A price in silver or gold, as plain data.
struct SimplePrice
{
    PriceCurrency currency = PriceCurrency::Silver;
    int value = 0;
};
}
