#pragma once

#include "engine/base/objects/Object.h"

namespace KV::Dustline
{
class IBonusSpawnPoint;

/// The bonus points of a map.
class IBonusPointsContainer
{
public:
    virtual ~IBonusPointsContainer() = default;

    virtual const std::vector<engine::Ref<IBonusSpawnPoint>>& GetAllPointsForBots() const = 0;
};
}
