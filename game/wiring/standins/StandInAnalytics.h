/*
 * Fills the analytics service's place and adds no behaviour to StandIn.
 */
#pragma once

#include "game/interfaces/ads/IAnalytics.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInAnalytics final : public StandIn<IAnalytics>
{
};
}
