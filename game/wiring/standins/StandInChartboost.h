#pragma once

#include "game/interfaces/ads/IChartboost.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInChartboost final : public StandIn<IChartboost>
{
public:
    bool AdsVideoContentInByPlacementReady(AdsPlacementName placement) const override { return {}; }
    void ShowAdByPlacement(AdsPlacementName placement) override {}
    void RequestAdByPlacement(AdsPlacementName placement) override {}
    void Init(const std::string& appID, const std::string& groupID, bool testMode) override {}
};
}
