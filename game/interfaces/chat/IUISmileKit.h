/*
 * Groups several stickers into one interface item that has a single price for them all.
 */
#pragma once

#include "game/interfaces/ui/IUIItem.h"

namespace KV
{
class CurrencyValue;
class IUISmile;

/// Stickers that are sold together.
class IUISmileKit : public virtual IUIItem
{
public:
    virtual std::vector<engine::Ref<IUISmile>> Items() const = 0;
    virtual engine::Ref<CurrencyValue> Price() const = 0;
    virtual void Clear() = 0;
};
}
