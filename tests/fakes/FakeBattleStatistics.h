/*
 * Keeps the counters of one battle and the overall ones in two maps that callers may change
 * directly. Calculating does nothing, so the overall counters come only from SetOverallStats or
 * the test.
 */
#pragma once

#include "engine/base/text/Json.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// Counters that only the test moves.
class FakeBattleStatistics final : public FakeService<IBattleStatistics>
{
public:
    engine::OrderedMap<std::string, int> battleStats;
    engine::OrderedMap<std::string, uint64_t> overallBattleStats;

    engine::OrderedMap<std::string, int>& BattleStats() override { return battleStats; }
    engine::OrderedMap<std::string, uint64_t>& OverallBattleStats() override { return overallBattleStats; }
    void SetOverallStats(const engine::Json& stats) override
    {
        // Without this, counters that the new block does not name would keep their old values.
        overallBattleStats.Clear();
        for (const auto& [name, count] : stats.Members())
            overallBattleStats.Set(name, uint64_t(count.Whole()));
    }
    void SetOtherBattleStats(IBattleController& battleController) override {}
    void CalcOverallBattleStatistics(bool victory) override {}
    // The overall counters stay.
    void ResetBattleStats() override { battleStats.Clear(); }
};
}
