#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class IBotAI;
class IUnitBehaviour;

/// Creates the AI of a bot that this client drives.
class IBotAiFactory
{
public:
    virtual ~IBotAiFactory() = default;

    virtual engine::Ref<IBotAI> Create(IUnitBehaviour& vehicle) = 0;
};
}
