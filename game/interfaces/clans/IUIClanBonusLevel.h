#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class Currency;
class CurrencyValue;

/// A level of a buff or a consumable, and what it costs a clan.
class IUIClanBonusLevel
{
public:
    virtual ~IUIClanBonusLevel() = default;

    virtual int Level() const = 0;
    virtual Currency& UnlockCost() const = 0;
    virtual const std::vector<engine::Ref<CurrencyValue>>& Price() const = 0;
    virtual std::string Description() const = 0;   // patterns of text keys: {0} is the item's id, {1} the level
    virtual std::string DescriptionPremium() const = 0;
};
}
