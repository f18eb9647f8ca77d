/*
 * Holds one statistic value with its parameter, unit and time, and formats it for display and for
 * logs. The concrete kinds build on the two Init methods and on Heading, and replace the name
 * where they have more to tell.
 */
#include "game/interfaces/battle/statistics/StatisticItem.h"

#include "engine/base/Format.h"
#include "engine/scene/World.h"
#include "game/core/text/TextTools.h"
#include "game/interfaces/battle/statistics/StatisticItemType.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/ui/KELTools.h"

using namespace engine;

namespace KV
{
StatisticItem::StatisticItem(IMainData& mainData) : m_mainData(mainData) {}

StatisticItem::StatisticItem(StatisticParameter parameter, float value, IMainData& mainData)
    : m_parameter(parameter),
      m_value(value),
      m_mainData(mainData)
{
}

StatisticItemType StatisticItem::Type() const { return StatisticItemType::None; }
int StatisticItem::ValueInt() const { return Cut(m_value); }
std::string StatisticItem::AdditionalInfo() const { return "NULL"; }

bool StatisticItem::Percented() const
{
    return m_parameter == StatisticParameter::Accuracy || m_parameter == StatisticParameter::Capture ||
        m_parameter == StatisticParameter::Defense;
}

std::string StatisticItem::ValueStr() const
{
    // Percentages are held as fractions, so 0.45 is shown as 45 with the postfix. Other values go
    // through ValueInt and the currency format.
    if (Percented())
        return std::to_string(Rounded(m_value * 100)) + Postfix();
    return KELTools::CurrencyFormat(int64_t(ValueInt())) + Postfix();
}

void StatisticItem::Init(StatisticParameter parameter, const ValueList& parameters)
{
    // The list's int is taken as the unit id and its float as the value.
    Init(PickByValue<int>(parameters), parameter, PickByValue<float>(parameters));
}

void StatisticItem::Init(int unitId, StatisticParameter parameter, float value)
{
    m_time = Round(float(engine::Time().Time()), 2);
    m_unitId = unitId;
    m_parameter = parameter;
    m_value = value;
    // Comes last because Heading reads the time, parameter and value set above.
    m_name = Format("{0}; From: {1}", Heading(), unitId);
}

std::string StatisticItem::Heading() const { return Format("[{0}] {1}: {2}", m_time, m_parameter, m_value); }
}
