#pragma once

#include "game/core/bus/ISender.h"

namespace KV
{
enum class AdsPlacementName : int;

/// An advertising network. It reports how each show went with the message AdvertisingShowStat.
class IAdsVideo : public virtual ISender
{
public:
    virtual bool AdsVideoContentInByPlacementReady(AdsPlacementName placement) const = 0;
    virtual void ShowAdByPlacement(AdsPlacementName placement) = 0;
    virtual void RequestAdByPlacement(AdsPlacementName placement) = 0;
    virtual void Init(const std::string& appID, const std::string& groupID, bool testMode) = 0;
};
}
