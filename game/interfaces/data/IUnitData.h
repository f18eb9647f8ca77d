#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class IUnitBattle;

/// The owner and the vehicle of a spawn.
class IUnitData
{
public:
    virtual ~IUnitData() = default;

    virtual int PlayerID() const = 0;
    virtual engine::Ref<IUnitBattle> UnitBattle() const = 0;
    virtual int PlayerLevel() const = 0;
};
}
