#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/economy/SimplePrice.h"

namespace KV
{
/// A supply item that is sold during a battle.
struct SupplyItemBattle final : engine::Object
{
    SupplyItemBattle(std::string name, SimplePrice price, float lifeTime, float duration, int count)
        : Name(std::move(name)),
          Count(count),
          LifeTime(lifeTime),
          Price(price),
          Duration(duration)
    {
    }

    std::string Name;
    int Count;
    float LifeTime;   // seconds
    SimplePrice Price;
    float Duration;   // seconds
};
}
