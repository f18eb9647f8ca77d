#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
struct StoreProduct;

/// Hears from the platform store, never inside a call to it.
class IStoreListener
{
public:
    virtual ~IStoreListener() = default;

    virtual void OnInitialized() = 0;
    virtual void OnInitializeFailed(const std::string& reason) = 0;
    /// The purchase stays pending, also across restarts, until it is confirmed.
    virtual void ProcessPurchase(const StoreProduct& product) = 0;
    virtual void OnPurchaseFailed(const StoreProduct& product, const std::string& reason) = 0;
};
}
