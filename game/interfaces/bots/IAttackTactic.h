#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class ITarget;

/// A way to drive at an enemy.
class IAttackTactic
{
public:
    virtual ~IAttackTactic() = default;

    virtual uint8_t Chance() const = 0;   // percent
    virtual void NewTarget(engine::Ref<ITarget> target) = 0;
    virtual void Update() = 0;
};
}
