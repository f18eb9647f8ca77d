#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace engine
{
class Decimal;
}

namespace KV
{
/// Passes an event on to every analytics service that there is.
class IUniversalAnaliticModule : public virtual ISender, public virtual ISubscriber
{
public:
    virtual void TrackVipPurchase(const std::string& productCode, const std::string& price) = 0;
    virtual void TrackPurchase(
        const std::string& id, const std::string& isoCurrencyCode, const engine::Decimal& localizedPrice) = 0;
    virtual void TrackLevelAchieved(int playerID, int level) = 0;
};
}
