/*
 * Keeps no advertising state: what the setters receive is dropped, so the getters go on answering
 * an empty Ref and false.
 */
#pragma once

#include "game/interfaces/ads/IAdvertisingController.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInAdvertisingController final : public StandIn<IAdvertisingController>
{
public:
    engine::Ref<AdsData> AdvertisingData() const override { return {}; }
    void SetAdvertisingData(engine::Ref<AdsData> data) override {}
    void ShowAdByPlacement(AdsPlacementName placement) override {}
    void RequestAdsAllByPlacement(AdsPlacementName placement) override {}
    /* False, even after SetNeedShowAds(true). */
    bool NeedShowAds() const override { return {}; }
    void SetNeedShowAds(bool needed) override {}
};
}
