#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// How a platform store treats a product.
ENGINE_ENUM(ProductType, Consumable = 0, NonConsumable = 1, Subscription = 2)
}
