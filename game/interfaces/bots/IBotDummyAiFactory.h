#pragma once

#include "engine/base/Object.h"

namespace KV
{
class BotAI;
class IUnitBehaviour;

/// Makes the brain of a bot that another client drives: it neither drives nor fires.
class IBotDummyAiFactory
{
public:
    virtual ~IBotDummyAiFactory() = default;

    virtual engine::Ref<BotAI> Create(IUnitBehaviour& vehicle) = 0;
};
}
