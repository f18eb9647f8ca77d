/*
 * Joins ad calls and purchase tracking in one service and performs neither: no placement becomes
 * ready, and the purchases and levels reported are dropped.
 */
#pragma once

#include "game/interfaces/ads/ITapJoy.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInTapJoy final : public StandIn<ITapJoy>
{
public:
    bool AdsVideoContentInByPlacementReady(AdsPlacementName placement) const override { return {}; }
    void ShowAdByPlacement(AdsPlacementName placement) override {}
    void RequestAdByPlacement(AdsPlacementName placement) override {}
    void Init(const std::string& appID, const std::string& groupID, bool testMode) override {}
    /* False, like the readiness check, so callers that ask first have no cause to show an ad. */
    bool IsTapjoyable() const override { return {}; }
    void TrackPurchase(const std::string& productID, const std::string& currencyCode, double price,
        const std::string& campaignID) override
    {
    }
    void TrackLevelAchieved(int playerID, int level) override {}
    void TrackVipPurchase(const std::string& productCode, const std::string& price) override {}
};
}
