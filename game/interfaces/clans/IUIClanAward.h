#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class CurrencyValue;

/// What a week of the tournament brought the clan: a prize, or another league.
class IUIClanAward
{
public:
    virtual ~IUIClanAward() = default;

    virtual int League() const = 0;
    virtual int PrevLeague() const = 0;
    virtual int Place() const = 0;
    virtual int Investment() const = 0;
    virtual engine::Ref<CurrencyValue> Award() const = 0;
    virtual bool Victory() const = 0;   // a prize
};
}
