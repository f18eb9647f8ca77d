#include "game/battle/statistics/StatisticItems.h"

#include "engine/base/Format.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitHangar.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr int withoutUnit = -1;
}

void StatisticItemEmpty::Init(StatisticParameter parameter, const ValueList& parameters)
{
    StatisticItem::Init(withoutUnit, parameter, PickByValue<float>(parameters));
    m_name = Heading() + "; For all!";
}

void StatisticItemSimple::Init(StatisticParameter parameter, const ValueList& parameters)
{
    StatisticItem::Init(withoutUnit, parameter, PickByValue<float>(parameters));
    m_name = Heading() + ";";
}

void StatisticItemShot::Init(StatisticParameter parameter, const ValueList& parameters)
{
    StatisticItem::Init(parameter, parameters);
    ConsumableID = PickByValue<int>(parameters, 1);
    Damage = PickByValue<int>(parameters, 2);
    m_name = Format("{0}; Shell: {1}; Damage: {2}", Heading(), ConsumableID, Damage);
}

std::string StatisticItemShot::AdditionalInfo() const { return Format("Shell: {0}; Damage:{1}", ConsumableID, Damage); }

void StatisticItemCapture::Init(StatisticParameter parameter, const ValueList& parameters)
{
    StatisticItem::Init(parameter, parameters);
    BuffId = PickByValue<int>(parameters, 1);
    m_name = Format("{0}; BuffId: {1}", Heading(), BuffId);
}

std::string StatisticItemCapture::AdditionalInfo() const { return Format("BuffId:{0}", BuffId); }

void StatisticItemScore::Init(StatisticParameter parameter, const ValueList& parameters)
{
    StatisticItem::Init(PickByValue<int>(parameters), parameter, float(PickByValue<int>(parameters, 1)));
    m_name = Heading();
}

void StatisticItemTarget::Init(StatisticParameter parameter, const ValueList& parameters)
{
    StatisticItem::Init(parameter, parameters);
    VictimID = PickByValue<int>(parameters, 1);
    m_name += Format(" To {0}", VictimID);
}

std::string StatisticItemTarget::AdditionalInfo() const
{
    Ref<IUnitHangar> victim = VictimID == withoutUnit ? nullptr : m_mainData->GetUnitHangar(VictimID);
    return victim ? victim->Name() : "NULL";
}

void StatisticItemHit::Init(StatisticParameter parameter, const ValueList& parameters)
{
    StatisticItemTarget::Init(parameter, parameters);
    ConsumableID = PickByValue<int>(parameters, 2);
    PlayerServerId = PickByValue<int>(parameters, 3);
    Debuffs = PickByValue<std::vector<Setting>>(parameters);
}

std::string StatisticItemHit::AdditionalInfo() const
{
    return Format("{0}; Shell: {1}", StatisticItemTarget::AdditionalInfo(), ConsumableID);
}

void StatisticItemKill::Init(StatisticParameter parameter, const ValueList& parameters)
{
    StatisticItemTarget::Init(parameter, parameters);
    Damage = PickByValue<int>(parameters, 2);
}

std::string StatisticItemKill::AdditionalInfo() const
{
    return Format("{0}; Damage: {1}", StatisticItemTarget::AdditionalInfo(), Damage);
}
}
