#pragma once

#include "engine/base/Object.h"

namespace KV
{
class IUIConsumable;
class IUIUnit;

/// Installed first, then what the vehicle has in stock, what is cheaper now, what anybody can buy, and premium goods.
void Sort(std::vector<engine::Ref<IUIConsumable>>& consumables, const IUIUnit& vehicle);
}
