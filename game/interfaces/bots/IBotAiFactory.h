#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class BotAI;
class IUnitBehaviour;

/// Creates the AI of a bot that this client drives.
class IBotAiFactory
{
public:
    virtual ~IBotAiFactory() = default;

    virtual engine::Ref<BotAI> Create(IUnitBehaviour& vehicle) = 0;
};
}
