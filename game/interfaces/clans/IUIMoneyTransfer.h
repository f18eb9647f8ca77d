#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class CurrencyValue;

/// A payment into or out of a clan's coffers.
class IUIMoneyTransfer
{
public:
    virtual ~IUIMoneyTransfer() = default;

    virtual std::string Contributor() const = 0;   // empty for a day's fees of all members
    virtual int Date() const = 0;   // Unix seconds
    virtual engine::Ref<CurrencyValue> Value() const = 0;
};
}
