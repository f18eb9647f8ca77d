#pragma once

#include "engine/base/objects/Object.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
class AdsData;
enum class AdsPlacementName : int;

/// Shows videos after a battle and lets the game server grant the rewards.
class IAdvertisingController : public virtual ISender, public virtual ISubscriber
{
public:
    virtual engine::Ref<AdsData> AdvertisingData() const = 0;   // of the last battle, may be none
    virtual void SetAdvertisingData(engine::Ref<AdsData> data) = 0;
    virtual void ShowAdByPlacement(AdsPlacementName placement) = 0;
    virtual void RequestAdsAllByPlacement(AdsPlacementName placement) = 0;
    virtual bool NeedShowAds() const = 0;
    virtual void SetNeedShowAds(bool needed) = 0;
};
}
