#include "game/battle/events/BattleEvents.h"

#include "engine/scene/World.h"
#include "game/core/values/Setting.h"
#include "game/interfaces/battle/events/HitBattleEvent.h"
#include "game/interfaces/battle/events/ShotBattleEvent.h"
#include "game/interfaces/battle/events/UseConsumableBattleEvent.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"

using namespace engine;

namespace KV
{
namespace
{
std::string DeviceTypeName(int type)
{
    constexpr std::array names = {"Unknown", "Handheld", "Console", "Desktop"};
    return type >= 0 && type < int(names.size()) ? names[type] : std::to_string(type);
}
}

void BattleEvent::Init(const ValueList& parameters)
{
    m_type = PickByValue<BattleEventType>(parameters);
    m_parameter = PickByValue<StatisticParameter>(parameters);
    m_time = Cut(engine::Time().Time());
    if (m_type != BattleEventType::MasterChange)
        m_unitId = PickByValue<int>(parameters);
    m_data = Json::Object(
        {{"type", int(m_type)}, {"time", m_time}, {"parameterId", int(m_parameter)}, {"unitId", m_unitId}});
}

void ShotBattleEvent::Init(const ValueList& parameters)
{
    BattleEvent::Init(parameters);
    m_consumableId = PickByValue<int>(parameters, 1);
    m_data.Set("consumableId", m_consumableId);
    m_data.Set("damage", PickByValue<int>(parameters, 2));
}

void HitBattleEvent::Init(const ValueList& parameters)
{
    BattleEvent::Init(parameters);
    m_consumableId = PickByValue<int>(parameters, 2);
    m_debuffs = PickByValue<std::vector<Setting>>(parameters);
    m_data.Set("victimId", PickByValue<int>(parameters, 1));
    m_data.Set("victimPlayerId", PickByValue<int>(parameters, 4));
    m_data.Set("consumableId", m_consumableId);
    m_data.Set("damage", PickByValue<int>(parameters, 3));
    m_data.Set("debuffs", Json::List());
    for (Setting debuff : m_debuffs)
        m_data.At("debuffs").Add(NameOf(debuff));
}

void UseConsumableBattleEvent::Init(const ValueList& parameters)
{
    BattleEvent::Init(parameters);
    m_consumableId = PickByValue<int>(parameters, 1);
    m_data.Set("consumableId", m_consumableId);
}

void CaptureBattleEvent::Init(const ValueList& parameters)
{
    BattleEvent::Init(parameters);
    m_data.Set("capture", PickByValue<float>(parameters));
    m_data.Set("buffId", PickByValue<int>(parameters, 1));
}

void DefendBattleEvent::Init(const ValueList& parameters)
{
    BattleEvent::Init(parameters);
    m_data.Set("defend", PickByValue<float>(parameters));
}

void SetUnitBattleEvent::Init(const ValueList& parameters)
{
    BattleEvent::Init(parameters);
    m_data.Set("setUnitId", PickByValue<int>(parameters, 1));
    m_data.Set("team", PickByValue<int>(parameters, 2));
}

void KillBattleEvent::Init(const ValueList& parameters)
{
    BattleEvent::Init(parameters);
    m_data.Set("victimId", PickByValue<int>(parameters, 1));
    m_data.Set("damage", PickByValue<int>(parameters, 2));
}

void TeamChangeBattleEvent::Init(const ValueList& parameters)
{
    BattleEvent::Init(parameters);
    m_data.Set("newTeam", PickByValue<int>(parameters, 1));
    m_data.Set("oldTeam", PickByValue<int>(parameters, 2));
}

void MasterChange::Init(const ValueList& parameters)
{
    BattleEvent::Init(parameters);
    for (const auto& [factor, value] : PickByValue<OrderedMap<std::string, int>>(parameters))
        if (factor == "deviceType")
            m_data.Set(factor, DeviceTypeName(value));
        else if (factor != "ping")   // the queue adds the present one
            m_data.Set(factor, value);
    m_data.Set("scores", PickByValue<int>(parameters));
    m_data.Set("action", PickByValue<std::string>(parameters));
}
}
