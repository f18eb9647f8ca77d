#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class CurrencyValue;

/// The award for a new level.
class IUIRankUp
{
public:
    virtual ~IUIRankUp() = default;

    virtual int Chevron() const = 0;   // the level
    virtual engine::Ref<CurrencyValue> Value1() const = 0;   // silver
    virtual engine::Ref<CurrencyValue> Value2() const = 0;   // gold
};
}
