#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class CurrencyValue;

/// Writes the field "prices" of a request to the game server: the most that the player has agreed to pay.
std::string PricesAsJson(const std::vector<engine::Ref<CurrencyValue>>& prices);
}
