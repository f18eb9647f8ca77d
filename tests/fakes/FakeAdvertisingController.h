/*
 * Keeps the advertising data and the flag for showing ads as they were last set, and lets requests
 * to load or show an ad pass without effect.
 */
#pragma once

#include "game/interfaces/ads/IAdvertisingController.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// Shows nothing.
class FakeAdvertisingController final : public FakeService<IAdvertisingController>
{
public:
    engine::Ref<AdsData> advertisingData;
    // Starts as false, and no ad request changes it.
    bool needShowAds{};

    engine::Ref<AdsData> AdvertisingData() const override { return advertisingData; }
    void SetAdvertisingData(engine::Ref<AdsData> data) override { advertisingData = data; }
    void ShowAdByPlacement(AdsPlacementName placement) override {}
    void RequestAdsAllByPlacement(AdsPlacementName placement) override {}
    bool NeedShowAds() const override { return needShowAds; }
    void SetNeedShowAds(bool needed) override { needShowAds = needed; }
};
}
