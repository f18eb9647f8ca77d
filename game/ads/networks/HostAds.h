/*
 * Declares a video module that adds a device check to readiness and a start timer to showing, and
 * leaves placement names and the sending of outcomes to VideoModule.
 */
#pragma once

#include "game/ads/networks/VideoModule.h"
#include "game/interfaces/ads/IAdsHost.h"

namespace KV
{
/// The module of the host's video network, which loads its videos by itself.
class HostAds final : public VideoModule, public virtual IAdsHost
{
public:
    HostAds() : VideoModule("HostAds") {}

    void Init(const std::string& appID, const std::string& groupID, bool testMode) override;
    bool AdsVideoContentInByPlacementReady(AdsPlacementName placement) const override;
    // Only writes a log line; it asks the network for nothing.
    void RequestAdByPlacement(AdsPlacementName placement) override;
    void ShowAdByPlacement(AdsPlacementName placement) override;

private:
    void OnNetworkEvent(AdEvent event, const std::string& detail) override;
    void LogOutcome(AdvertisingSwowStatus status) const override;
};
}
