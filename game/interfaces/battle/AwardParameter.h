#pragma once

#include "engine/base/objects/Object.h"

#include <string>
#include <vector>

namespace engine
{
class Decimal;
class Json;
}

namespace KV
{
class CurrencyValue;
enum class CurrencyType : int;
enum class StatisticParameter : int;

/// What one unit of a statistic earns in each currency.
class AwardParameter
{
public:
    using Values = std::vector<engine::Ref<CurrencyValue>>;

    AwardParameter() = default;
    AwardParameter(StatisticParameter parameterType, Values award);
    /// From a list of { "parameter", "awardForStats" }.
    static std::vector<AwardParameter> FromList(const engine::Json& list);

    StatisticParameter ParameterType() const { return m_parameterType; }
    const Values& Award() const { return m_awardForStats; }
    engine::Decimal operator[](CurrencyType currency) const;   // 0 for others
    std::string ToString() const;

private:
    StatisticParameter m_parameterType = StatisticParameter(-1);
    Values m_awardForStats;
};
}
