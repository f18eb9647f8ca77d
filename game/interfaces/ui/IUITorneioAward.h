/*
 * Adds a place, a prize amount and a rating area to IUIItem, so item lists can show prizes.
 */
#pragma once

#include "game/interfaces/ui/IUIItem.h"

namespace KV
{
class CurrencyValue;
enum class RatingArea : int;

/// A prize of the weekly tournament.
class IUITorneioAward : public virtual IUIItem
{
public:
    virtual int Place() const = 0;
    virtual engine::Ref<CurrencyValue> Award() const = 0;
    virtual RatingArea Area() const = 0;
};
}
