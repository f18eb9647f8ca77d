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
    virtual void SetOverallStats(const engine::Json& OverallBattleStatisticsJson) = 0;
    virtual void SetOtherBattleStats(IBattleController& battleController) = 0;
    virtual void CalcOverallBattleStatistics(bool victory) = 0;
    virtual void ResetBattleStats() = 0;
};
}
