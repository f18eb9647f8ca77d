#pragma once

#include "engine/base/Enum.h"
#include "engine/base/objects/Object.h"
#include "engine/base/text/Json.h"
#include "game/economy/bank/platform/ProductType.h"

namespace KV
{
/// A platform store. (KV::Store is the hangar's store front.)
ENGINE_ENUM(PlatformStore, GooglePlay = 0, MacAppStore = 1, AppleAppStore = 2, WinRT = 3, AmazonApps = 4)

/// The id that a product has at one store.
struct StoreSpecificId
{
    std::string Id;
    PlatformStore Store = PlatformStore::GooglePlay;
};

/// An entry of the product catalogue file.
struct KorvaneProduct final : engine::Object
{
    KorvaneProduct() = default;
    /// Throws for an entry that is no object or has an unknown type or store.
    explicit KorvaneProduct(const engine::Json& entry);

    engine::Json Serialize() const;

    std::string Id;
    ProductType Type = ProductType::Consumable;
    std::vector<StoreSpecificId> IdOverrides;
};
}
