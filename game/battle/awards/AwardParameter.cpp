/*
 * Parses award entries from JSON and looks up what one statistic parameter pays in a given
 * currency.
 */
#include "game/interfaces/battle/AwardParameter.h"

#include "game/core/json/AnswerReaders.h"
#include "game/core/json/Extract.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"

using namespace engine;

namespace KV
{
AwardParameter::AwardParameter(StatisticParameter parameterType, Values award)
    : m_parameterType(parameterType),
      m_awardForStats(std::move(award))
{
}

std::vector<AwardParameter> AwardParameter::FromList(const Json& list)
{
    // An entry without a "parameter" falls back to 0, so it is still added to the list instead of
    // being skipped.
    std::vector<AwardParameter> parameters;
    for (const Json& entry : list.Items())
        parameters.emplace_back(
            StatisticParameter(ExtractOrDefault(entry, "parameter", 0)), GetCurrencyValues(entry["awardForStats"]));
    return parameters;
}

// A linear search in which the first value of that currency wins. A currency that isn't listed
// gives a default Decimal rather than an error, so callers can multiply the result without
// checking.
Decimal AwardParameter::operator[](CurrencyType currency) const
{
    for (const Ref<CurrencyValue>& value : m_awardForStats)
        if (value->Type() == currency)
            return value->Amount();
    return {};
}

std::string AwardParameter::ToString() const
{
    std::string text = NameOf(m_parameterType) + ": (";
    for (const Ref<CurrencyValue>& value : m_awardForStats)
        text += value->ToString() + ";";
    return text + ")";
}
}
