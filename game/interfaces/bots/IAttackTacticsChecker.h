#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class IAttackTactic;

/// Picks a tactic by chance; none when the chances leave room for it.
class IAttackTacticsChecker
{
public:
    virtual ~IAttackTacticsChecker() = default;

    virtual engine::Ref<IAttackTactic> GetTactic() = 0;
};
}
