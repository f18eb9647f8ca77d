#pragma once

#include "engine/base/OrderedMap.h"

namespace KV
{
enum class StatisticParameter : int;

/// The counters of one player in a battle.
class ISimpleStat
{
public:
    virtual ~ISimpleStat() = default;

    virtual const engine::OrderedMap<StatisticParameter, int>& Stats() = 0;
};
}
