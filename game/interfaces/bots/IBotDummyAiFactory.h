#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class IBotAI;
class IUnitBehaviour;

/// Creates the AI of a bot that another client drives. It neither drives nor fires.
class IBotDummyAiFactory
{
public:
    virtual ~IBotDummyAiFactory() = default;

    virtual engine::Ref<IBotAI> Create(IUnitBehaviour& vehicle) = 0;
};
}
