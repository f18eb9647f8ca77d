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

private:
    std::string NameAtNetwork(AdsPlacementName) const override { return m_adUnitId; }
    void OnShowRequested() override;
    void OnNetworkEvent(AdEvent event) override;

    std::string m_adUnitId;
};
}
