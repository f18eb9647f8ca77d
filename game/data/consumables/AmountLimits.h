#pragma once

#include "engine/base/OrderedMap.h"

namespace KV
{
/// How many of an item each vehicle may carry.
class AmountLimits
{
public:
    static constexpr int unknown = -666;

    void SetLimit(int unitID, int limit) { m_limits.Set(unitID, limit); }
    int GetLimit(int unitID) const { return m_limits.Get(unitID, unknown); }

private:
    engine::OrderedMap<int, int> m_limits;
};
}
