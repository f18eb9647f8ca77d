#pragma once

#include "engine/base/text/Json.h"
#include "game/core/values/CurrencyType.h"

namespace server
{

/// A price or a reward.
struct Amount
{
    KV::CurrencyType Currency = KV::CurrencyType::None;
    int64_t Value = 0;

    Amount() = default;
    Amount(KV::CurrencyType currency, int64_t value) : Currency(currency), Value(value) {}
    explicit Amount(const engine::Json& json);   // {"currency": name, "value": number}
    static Amount InTexts(const engine::Json& json);   // as a client's field "prices" has it: the number is a text

    engine::Json ToJson() const;
    Amount operator*(int64_t count) const { return {Currency, Value * count}; }
};

}
