#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/ui/IUIItem.h"

namespace KV
{
class CurrencyValue;
class IUIPlayerInfo;

/// A row of a leaderboard.
class IUIRating : public virtual IUIItem
{
public:
    virtual engine::Ref<IUIPlayerInfo> Player() const = 0;
    virtual int Score() const = 0;
    virtual int Place() const = 0;
    virtual engine::Ref<CurrencyValue> Award() const = 0;   // none when the place wins nothing
};
}
