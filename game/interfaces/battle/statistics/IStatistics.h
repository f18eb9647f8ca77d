#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
class Clamper;
class ICondition;
class IStatisticItem;
class IUIRatings;
class IUIRatingsPlaces;
enum class RatingArea : int;
enum class RatingPeriod : int;
enum class StatisticParameter : int;

/// What the player did in the last battle, and the ratings. Every item is also an IUIStatItem.
class IStatistics : public virtual ISender, public virtual ISubscriber
{
public:
    using Items = std::vector<engine::Ref<IStatisticItem>>;

    virtual bool RatingsAvailable() const = 0;
    virtual const Items& SummaryStats() const = 0;
    virtual Items SummStatByParameter(const Items& items) const = 0;   // one sum for each parameter
    virtual Items SummStatByUnitID(const Items& items) const = 0;   // one for each vehicle and parameter
    virtual engine::Ref<IStatisticItem> GetStatByParameter(StatisticParameter parameter) const = 0;   // never none
    virtual Items GetStatByParameter(const Items& items, StatisticParameter parameter) const = 0;
    virtual Items GetStatByUnitID(const Items& items, int unitID) const = 0;
    virtual engine::Ref<IUIRatings> GetRatings(RatingArea area, RatingPeriod period) const = 0;
    virtual engine::Ref<IUIRatingsPlaces> GetRatingsPlaces() const = 0;
    virtual engine::Ref<Clamper> GetProgress(const ICondition& condition) const = 0;
};
}
