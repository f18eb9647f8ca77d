/*
 * Answers an ad host's calls without any ads: no placement is ever ready, and calls to show,
 * request or initialise are dropped.
 */
#pragma once

#include "game/interfaces/ads/IAdsHost.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInAdsHost final : public StandIn<IAdsHost>
{
public:
    bool AdsVideoContentInByPlacementReady(AdsPlacementName placement) const override { return {}; }
    void ShowAdByPlacement(AdsPlacementName placement) override {}
    void RequestAdByPlacement(AdsPlacementName placement) override {}
    void Init(const std::string& appID, const std::string& groupID, bool testMode) override {}
};
}
