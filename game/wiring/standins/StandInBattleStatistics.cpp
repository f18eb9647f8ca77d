/*
 * Computes no battle statistics: loading, calculating and resetting do nothing.
 */
#include "engine/base/Creatable.h"
#include "game/interfaces/battle/IBattleStatistics.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInBattleStatistics final : public StandIn<IBattleStatistics>
{
public:
    // The reference is not const, so a caller can write into this map. It is the one None holds
    // for the type, and ResetBattleStats does not clear it.
    engine::OrderedMap<std::string, int>& BattleStats() override
    {
        return None<engine::OrderedMap<std::string, int>>();
    }
    // A separate object from BattleStats, since the value type differs.
    engine::OrderedMap<std::string, uint64_t>& OverallBattleStats() override
    {
        return None<engine::OrderedMap<std::string, uint64_t>>();
    }
    void SetOverallStats(const engine::Json& OverallBattleStatisticsJson) override {}
    void SetOtherBattleStats(IBattleController& battleController) override {}
    void CalcOverallBattleStatistics(bool victory) override {}
    void ResetBattleStats() override {}
};

ENGINE_CLASS(StandInBattleStatistics)
}
