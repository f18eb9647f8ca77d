/*
 * Has no statistics or ratings: sums and filters answer empty lists, and single items, ratings and
 * progress are empty Refs that callers must test before use.
 */
#include "engine/base/Creatable.h"
#include "game/interfaces/battle/IStatistics.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInStatistics final : public StandIn<IStatistics>
{
public:
    bool RatingsAvailable() const override { return {}; }
    const Items& SummaryStats() const override { return None<Items>(); }
    // The items passed in are not read, so even a filled list sums to an empty one.
    Items SummStatByParameter(const Items& items) const override { return {}; }
    Items SummStatByUnitID(const Items& items) const override { return {}; }
    engine::Ref<IStatisticItem> GetStatByParameter(StatisticParameter parameter) const override { return {}; }
    Items GetStatByParameter(const Items& items, StatisticParameter parameter) const override { return {}; }
    Items GetStatByUnitID(const Items& items, int unitID) const override { return {}; }
    engine::Ref<IUIRatings> GetRatings(RatingArea area, RatingPeriod period) const override { return {}; }
    engine::Ref<IUIRatingsPlaces> GetRatingsPlaces() const override { return {}; }
    // The condition is not examined; there is no progress, rather than progress of zero.
    engine::Ref<Clamper> GetProgress(const ICondition& condition) const override { return {}; }
};

ENGINE_CLASS(StandInStatistics)
}
