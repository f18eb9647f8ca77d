#pragma once

#include "game/economy/bank/platform/StoreProduct.h"

namespace KV
{
class IStoreListener;

/// The in-app purchasing of the platform that the game runs on.
class IPlatformStore
{
public:
    virtual ~IPlatformStore() = default;

    /// The products come with the catalogue's prices, which a real store replaces by its own.
    virtual void Initialize(std::vector<StoreProduct> products, IStoreListener& listener) = 0;
    virtual const std::vector<StoreProduct>& Products() const = 0;
    virtual void InitiatePurchase(const std::string& id) = 0;
    virtual void ConfirmPendingPurchase(const StoreProduct& product) = 0;
};
}
