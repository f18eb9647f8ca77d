#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class BotAI;
class IUnitBehaviour;

/// Creates the AI of a bot that another client drives. It neither drives nor fires.
class IBotDummyAiFactory
{
public:
    virtual ~IBotDummyAiFactory() = default;

    virtual engine::Ref<BotAI> Create(IUnitBehaviour& vehicle) = 0;
};
}
