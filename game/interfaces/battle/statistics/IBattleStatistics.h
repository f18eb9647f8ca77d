#pragma once

#include "engine/base/OrderedMap.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace engine
{
class Json;
}

namespace KV
{
class IBattleController;

/// The player's counters: those of the battle, and the totals of all battles. Others write into them.
class IBattleStatistics : public virtual ISender, public virtual ISubscriber
{
public:
    virtual engine::OrderedMap<std::string, int>& BattleStats() = 0;
    virtual engine::OrderedMap<std::string, uint64_t>& OverallBattleStats() = 0;
    /// The battles that the player has fought. The totals count his lesson too, also when he has skipped it.
    uint64_t BattlesFought()
    {
        const uint64_t counted = OverallBattleStats().Get("BattlesCount");
        return counted - std::min<uint64_t>(counted, 1);
    }
    virtual void SetOverallStats(const engine::Json& OverallBattleStatisticsJson) = 0;
    virtual void SetOtherBattleStats(IBattleController& battleController) = 0;
    virtual void CalcOverallBattleStatistics(bool victory) = 0;
    virtual void ResetBattleStats() = 0;
};
}
