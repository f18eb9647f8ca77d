#pragma once

#include "game/ads/networks/VideoModule.h"
#include "game/interfaces/ads/IAdsMS.h"

namespace KV
{
enum class AdsPlacementName : int;

/// The module of a store's video interstitials. It has one advertisement for all placements.
class AdsMS final : public VideoModule, public virtual IAdsMS
{
public:
    AdsMS() : VideoModule("AdsMS") {}

    void Init(const std::string& appID, const std::string& groupID, bool testMode) override;
    void RequestAdByPlacement(AdsPlacementName placement) override;
    void ShowAdByPlacement(AdsPlacementName placement) override;

private:
    std::string NameAtNetwork(AdsPlacementName) const override { return m_adUnitId; }
    void OnNetworkEvent(AdEvent event, const std::string& detail) override;
    void LogOutcome(AdvertisingSwowStatus status) const override;
    /// Counts the seconds without an answer, for loading as for showing.
    void TimeoutSend(int counter = 0);

    std::string m_adUnitId;
};
}
