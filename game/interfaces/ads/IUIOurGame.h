/*
 * Adds a bundle ID and a reward to an item of the user interface.
 */
#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/ui/IUIItem.h"

namespace KV
{
class CurrencyValue;

/// Another game of the maker.
class IUIOurGame : public virtual IUIItem
{
public:
    virtual std::string BundleID() const = 0;
    virtual engine::Ref<CurrencyValue> Reward() const = 0;
};
}
