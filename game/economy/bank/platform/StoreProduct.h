#pragma once

#include "engine/base/maths/Decimal.h"
#include "game/economy/bank/platform/ProductType.h"

namespace KV
{
/// A product as the platform store knows it.
struct StoreProduct
{
    std::string id;
    std::string storeSpecificId;
    ProductType type = ProductType::Consumable;
    bool enabled = true;
    bool availableToPurchase = false;
    engine::Decimal localizedPrice;
    std::string isoCurrencyCode;
    std::string localizedPriceString;
    std::string localizedTitle;
    std::string receipt;   // of a purchase that has not been confirmed
};
}
