#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class IUIConsumable;
class IUIUnit;

/// Sorts for the shop: installed items first, then those in stock, discounted ones, ordinary ones and premium goods.
void Sort(std::vector<engine::Ref<IUIConsumable>>& consumables, const IUIUnit& vehicle);
}
