/*
 * Describes a goal by three parts: which statistic counts, the value it is measured against and
 * whom it concerns.
 */
#pragma once

namespace KV
{
enum class ConditionTarget : int;
enum class StatisticParameter : int;

/// A goal over the battle statistics.
class ICondition
{
public:
    virtual ~ICondition() = default;

    virtual StatisticParameter Parameter() const = 0;
    virtual int Value() const = 0;
    virtual ConditionTarget Target() const = 0;
};
}
