#pragma once

#include "game/interfaces/ads/IAdsVideo.h"

namespace KV
{
/// A network that also wants to know of purchases and levels.
class ITapJoy : public virtual IAdsVideo
{
public:
    virtual bool IsTapjoyable() const = 0;
    virtual void TrackPurchase(
        const std::string& productID, const std::string& currencyCode, double price, const std::string& campaignID) = 0;
    virtual void TrackLevelAchieved(int playerID, int level) = 0;
    virtual void TrackVipPurchase(const std::string& productCode, const std::string& price) = 0;
};
}
