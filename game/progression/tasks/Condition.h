/*
 * Holds one goal as a statistic, the value to reach and whom it concerns. All three are fixed at
 * construction, so a condition can be shared without one holder changing it for another.
 */
#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/progression/ConditionTarget.h"
#include "game/interfaces/progression/ICondition.h"

namespace KV
{
/// A goal over the battle statistics; IStatistics::GetProgress measures it.
class Condition final : public engine::Object, public virtual ICondition
{
public:
    // Made without arguments, it names no statistic or target and carries -1 as its value.
    explicit Condition(StatisticParameter parameter = StatisticParameter::None, int value = -1,
        ConditionTarget target = ConditionTarget::None)
        : m_parameter(parameter),
          m_value(value),
          m_target(target)
    {
    }

    StatisticParameter Parameter() const override { return m_parameter; }
    int Value() const override { return m_value; }
    ConditionTarget Target() const override { return m_target; }

private:
    StatisticParameter m_parameter;
    int m_value;
    ConditionTarget m_target;
};
}
