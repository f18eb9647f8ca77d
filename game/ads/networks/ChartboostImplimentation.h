#pragma once

#include "game/ads/networks/VideoModule.h"
#include "game/interfaces/ads/IChartboost.h"

namespace KV
{
enum class AdsPlacementName : int;

/// The module of an interstitial network. One interstitial reports several outcomes, each at once.
class ChartboostImplimentation final : public VideoModule, public virtual IChartboost
{
public:
    /// The preference that holds the player's consent to personal advertising: 1 for yes. Without it the answer is no.
    static constexpr const char* consentKey = "PersonalAdsConsent";

    ChartboostImplimentation() : VideoModule("ChartBoost") {}

    void Init(const std::string& appID, const std::string& groupID, bool testMode) override;
    bool AdsVideoContentInByPlacementReady(AdsPlacementName placement) const override;

    void StepDeactivate() override { Destroy(); }

private:
    static constexpr const char* location = "Default";

    std::string NameAtNetwork(AdsPlacementName) const override { return location; }
    void OnNetworkEvent(AdEvent event, const std::string& detail) override;
};
}
