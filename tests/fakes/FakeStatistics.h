/*
 * Offers the summary list that the test fills and declares ratings unavailable. The calls that
 * would pick out single statistics, ratings or progress throw through Unused().
 */
#pragma once

#include "game/interfaces/battle/statistics/IStatistics.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// What the player did, as the test tells it.
class FakeStatistics final : public FakeService<IStatistics>
{
public:
    Items summaryStats;

    // Code that asks this first and heeds the answer doesn't reach GetRatings(), which throws.
    bool RatingsAvailable() const override { return false; }
    const Items& SummaryStats() const override { return summaryStats; }
    // Nothing is added up: a list of three items comes back as the same three, and likewise for
    // SummStatByUnitID().
    Items SummStatByParameter(const Items& items) const override { return items; }
    Items SummStatByUnitID(const Items& items) const override { return items; }
    engine::Ref<IStatisticItem> GetStatByParameter(StatisticParameter parameter) const override { Unused(); }
    Items GetStatByParameter(const Items& items, StatisticParameter parameter) const override { Unused(); }
    Items GetStatByUnitID(const Items& items, int unitID) const override { Unused(); }
    engine::Ref<IUIRatings> GetRatings(RatingArea area, RatingPeriod period) const override { Unused(); }
    engine::Ref<IUIRatingsPlaces> GetRatingsPlaces() const override { Unused(); }
    engine::Ref<Clamper> GetProgress(const ICondition& condition) const override { Unused(); }
};
}
