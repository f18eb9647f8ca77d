/*
 * Reports ratings as unavailable and the summary as empty, and ignores messages. Filtering,
 * ratings and progress go to NotImplemented, so callers should ask RatingsAvailable before they
 * want any ratings.
 */
#pragma once

#include "game/devtools/substitutes/Substitute.h"
#include "game/interfaces/battle/statistics/IStatistics.h"

namespace KV
{
/// The sandbox keeps no statistics.
class TDDStatistics final : public Substitute<IStatistics>
{
public:
    bool RatingsAvailable() const override { return false; }
    // Returned by reference, so it comes from Empty; the filters below return by value.
    const Items& SummaryStats() const override { return Empty<Items>(); }
    Items SummStatByParameter(const Items& items) const override { NotImplemented(); }
    Items SummStatByUnitID(const Items& items) const override { NotImplemented(); }
    engine::Ref<IStatisticItem> GetStatByParameter(StatisticParameter parameter) const override { NotImplemented(); }
    Items GetStatByParameter(const Items& items, StatisticParameter parameter) const override { NotImplemented(); }
    Items GetStatByUnitID(const Items& items, int unitID) const override { NotImplemented(); }
    engine::Ref<IUIRatings> GetRatings(RatingArea area, RatingPeriod period) const override { NotImplemented(); }
    engine::Ref<IUIRatingsPlaces> GetRatingsPlaces() const override { NotImplemented(); }
    engine::Ref<Clamper> GetProgress(const ICondition& condition) const override { NotImplemented(); }

    // Messages are dropped quietly, so this object can be sent them without harm, unlike
    // TDDPlayerListController, whose Reaction goes to NotImplemented.
    void Reaction(Message message, engine::Params& parameters) override {}
};
}
