/*
 * Fills each kind of statistic item from a value list and builds the text that describes it. An
 * Init first runs that of its base, which sets unit, parameter, value, time and a default name,
 * then reads its own extras by name or by type. The order matters, since Heading uses what the
 * base has set and the base would overwrite a name written earlier.
 */
#include "game/battle/statistics/StatisticItems.h"

#include "engine/base/Format.h"
#include "game/core/bus/PickByName.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitHangar.h"

using namespace engine;

namespace KV
{
namespace
{
// Marks an item that belongs to no unit, and likewise a target item that has no victim.
constexpr int withoutUnit = -1;
}

void StatisticItemEmpty::Init(StatisticParameter parameter, const ValueList& parameters)
{
    StatisticItem::Init(withoutUnit, parameter, PickByValue<float>(parameters));
    // Replaces the base's name, whose "From" part would show the meaningless id -1.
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
    ConsumableID = PickByName<StatisticParameter::Shots, int>(parameters, "shellId");
    Damage = PickByName<StatisticParameter::Shots, int>(parameters, "damage");
    m_name = Format("{0}; Shell: {1}; Damage: {2}", Heading(), ConsumableID, Damage);
}

std::string StatisticItemShot::AdditionalInfo() const { return Format("Shell: {0}; Damage:{1}", ConsumableID, Damage); }

void StatisticItemCapture::Init(StatisticParameter parameter, const ValueList& parameters)
{
    StatisticItem::Init(parameter, parameters);
    BuffId = PickByName<StatisticParameter::Capture, int>(parameters, "buffId");
    m_name = Format("{0}; BuffId: {1}", Heading(), BuffId);
}

std::string StatisticItemCapture::AdditionalInfo() const { return Format("BuffId:{0}", BuffId); }

void StatisticItemScore::Init(StatisticParameter parameter, const ValueList& parameters)
{
    // Experience takes its value from the int named "value", not from the list's float as the
    // other kinds do.
    StatisticItem::Init(PickByValue<int>(parameters), parameter,
        float(PickByName<StatisticParameter::Experience, int>(parameters, "value")));
    m_name = Heading();
}

void StatisticItemTarget::Init(StatisticParameter parameter, const ValueList& parameters)
{
    StatisticItem::Init(parameter, parameters);
    // Hits and kills pass through here too, so their victim is also looked up under the naming of
    // Crits.
    VictimID = PickByName<StatisticParameter::Crits, int>(parameters, "victimId");
    // Appended, not replaced, so the name tells both sides: "From: 3 To 5".
    m_name += Format(" To {0}", VictimID);
}

std::string StatisticItemTarget::AdditionalInfo() const
{
    // The lookup is skipped when there is no victim; that case and an unknown vehicle both read
    // "NULL".
    Ref<IUnitHangar> victim = VictimID == withoutUnit ? nullptr : m_mainData->GetUnitHangar(VictimID);
    return victim ? victim->Name() : "NULL";
}

void StatisticItemHit::Init(StatisticParameter parameter, const ValueList& parameters)
{
    StatisticItemTarget::Init(parameter, parameters);
    ConsumableID = PickByName<StatisticParameter::Damage, int>(parameters, "shellId");
    PlayerServerId = PickByName<StatisticParameter::Damage, int>(parameters, "victimPlayerId");
    // Statistics::RecordUpdate reads these to decide whether the hit enters the battle's summary.
    Debuffs = PickByValue<std::vector<Setting>>(parameters);
}

std::string StatisticItemHit::AdditionalInfo() const
{
    return Format("{0}; Shell: {1}", StatisticItemTarget::AdditionalInfo(), ConsumableID);
}

void StatisticItemKill::Init(StatisticParameter parameter, const ValueList& parameters)
{
    StatisticItemTarget::Init(parameter, parameters);
    // The damage is kept apart from the item's value, which Statistics sets to 1 for a kill.
    Damage = PickByName<StatisticParameter::Kills, int>(parameters, "damage");
}

std::string StatisticItemKill::AdditionalInfo() const
{
    return Format("{0}; Damage: {1}", StatisticItemTarget::AdditionalInfo(), Damage);
}
}
