#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class CurrencyValue;

/// Asks the player to rate the game.
class IUIRateGame
{
public:
    virtual ~IUIRateGame() = default;

    virtual engine::Ref<CurrencyValue> Reward() const = 0;   // may be none
    virtual bool Full() const = 0;   // there is a reward
};
}
