#pragma once

#include "engine/base/objects/Object.h"
#include "engine/base/text/Json.h"
#include "game/core/values/PriceCurrency.h"

#include <optional>
#include <string>

namespace KV
{
class CurrencyValue;

/// A whole amount of silver or gold.
struct Price
{
    int value = 0;
    PriceCurrency currency = PriceCurrency::Silver;

    /// Reads { "currency", "value" }. Returns nothing without a currency, and throws for an unknown one.
    static std::optional<Price> From(const engine::Json& dictionary);
    engine::Json ToDictionary() const;

    explicit operator bool() const { return value != 0; }
    engine::Ref<CurrencyValue> ToCurrencyValue() const;
    std::string SpriteName() const;   // "silver", "gold"
    std::string LocalizedValue() const;   // "1,500", grouped as in the device's culture
    std::string ToString() const;
    bool operator==(const Price&) const = default;
};
}
