#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/ui/IUIItem.h"

namespace KV
{
class Clamper;
class CurrencyValue;

/// A rank: what reaching it brings and how far the player is.
class IUIRankInfo : public virtual IUIItem
{
public:
    virtual const std::vector<engine::Ref<CurrencyValue>>& Awards() const = 0;   // silver, gold
    virtual const std::vector<engine::Ref<CurrencyValue>>& Daily() const = 0;
    virtual engine::Ref<Clamper> Exp() const = 0;   // at its maximum the rank is reached
};
}
