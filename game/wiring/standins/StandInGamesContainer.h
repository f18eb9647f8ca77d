/*
 * Lists no games; each call returns a new empty vector by value.
 */
#pragma once

#include "game/interfaces/ads/IGamesContainer.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInGamesContainer final : public StandIn<IGamesContainer>
{
public:
    std::vector<engine::Ref<IUIOurGame>> Games() const override { return {}; }
};
}
