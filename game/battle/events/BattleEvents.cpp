/*
 * Fills battle events with the data that goes to the server. BattleEvent::Init picks the common
 * values and creates the JSON object; each derived Init calls it first and then adds its own keys.
 * Values with a type of their own are picked by type, while ints that would be confused are picked
 * by the name they have for that event type.
 */
#include "game/battle/events/BattleEvents.h"

#include "engine/scene/World.h"
#include "game/core/bus/PickByName.h"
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
    // Numbers outside the table are passed on as text: 2 gives "Console", 7 gives "7".
    return type >= 0 && type < int(names.size()) ? names[type] : std::to_string(type);
}
}

void BattleEvent::Init(const ValueList& parameters)
{
    m_type = PickByValue<BattleEventType>(parameters);
    m_parameter = PickByValue<StatisticParameter>(parameters);
    m_time = Cut(engine::Time().Time());
    // The first int of a MasterChange is its scores, which would otherwise be taken for a unit ID.
    if (m_type != BattleEventType::MasterChange)
        m_unitId = PickByValue<int>(parameters);
    // Assigns a whole new object, so a key set before this call would be lost.
    m_data = Json::Object(
        {{"type", int(m_type)}, {"time", m_time}, {"parameterId", int(m_parameter)}, {"unitId", m_unitId}});
}

void ShotBattleEvent::Init(const ValueList& parameters)
{
    BattleEvent::Init(parameters);
    // A Shot holds several ints, the unit ID first, so the type alone would find the wrong one.
    m_consumableId = PickByName<BattleEventType::Shot, int>(parameters, "shellId");
    m_data.Set("consumableId", m_consumableId);
    m_data.Set("damage", PickByName<BattleEventType::Shot, int>(parameters, "damage"));
}

void HitBattleEvent::Init(const ValueList& parameters)
{
    BattleEvent::Init(parameters);
    m_consumableId = PickByName<BattleEventType::Hit, int>(parameters, "shellId");
    m_debuffs = PickByValue<std::vector<Setting>>(parameters);
    m_data.Set("victimId", PickByName<BattleEventType::Hit, int>(parameters, "victimId"));
    m_data.Set("victimPlayerId", PickByName<BattleEventType::Hit, int>(parameters, "victimPlayerId"));
    m_data.Set("consumableId", m_consumableId);
    m_data.Set("damage", PickByName<BattleEventType::Hit, int>(parameters, "damage"));
    // Set even without debuffs, so the key is present in each Hit, if only with an empty list.
    m_data.Set("debuffs", Json::List());
    // Debuffs go out by name, not by number as the event type does.
    for (Setting debuff : m_debuffs)
        m_data.At("debuffs").Add(NameOf(debuff));
}

void UseConsumableBattleEvent::Init(const ValueList& parameters)
{
    BattleEvent::Init(parameters);
    m_consumableId = PickByName<BattleEventType::UseConsumable, int>(parameters, "consumableId");
    m_data.Set("consumableId", m_consumableId);
}

void CaptureBattleEvent::Init(const ValueList& parameters)
{
    BattleEvent::Init(parameters);
    // The amount is told apart by being a float; buffId shares its type with the unit ID and needs
    // its name.
    m_data.Set("capture", PickByValue<float>(parameters));
    m_data.Set("buffId", PickByName<BattleEventType::Capture, int>(parameters, "buffId"));
}

void DefendBattleEvent::Init(const ValueList& parameters)
{
    BattleEvent::Init(parameters);
    m_data.Set("defend", PickByValue<float>(parameters));
}

void SetUnitBattleEvent::Init(const ValueList& parameters)
{
    BattleEvent::Init(parameters);
    // The unitId from the base is the unit that was left, or -1; this is the one that was taken.
    m_data.Set("setUnitId", PickByName<BattleEventType::SetUnit, int>(parameters, "newUnitId"));
    m_data.Set("team", PickByName<BattleEventType::SetUnit, int>(parameters, "team"));
}

void KillBattleEvent::Init(const ValueList& parameters)
{
    BattleEvent::Init(parameters);
    // The base has already stored the item's own unit as unitId, so the victim needs a key of its
    // own.
    m_data.Set("victimId", PickByName<BattleEventType::Kill, int>(parameters, "victimId"));
    m_data.Set("damage", PickByName<BattleEventType::Kill, int>(parameters, "damage"));
}

void TeamChangeBattleEvent::Init(const ValueList& parameters)
{
    BattleEvent::Init(parameters);
    // Both teams are ints like the unit ID before them, so only their names keep them apart.
    m_data.Set("newTeam", PickByName<BattleEventType::TeamChange, int>(parameters, "newTeam"));
    m_data.Set("oldTeam", PickByName<BattleEventType::TeamChange, int>(parameters, "oldTeam"));
}

void MasterChange::Init(const ValueList& parameters)
{
    BattleEvent::Init(parameters);
    // Each factor becomes a key of its own at the top level of the data. A deviceType of 1 is
    // written as "Handheld"; other numbers are copied as they are.
    for (const auto& [factor, value] : PickByValue<OrderedMap<std::string, int>>(parameters))
        if (factor == "deviceType")
            m_data.Set(factor, DeviceTypeName(value));
        else if (factor != "ping")   // the queue adds the present one
            m_data.Set(factor, value);
    // Picking by type works here because the factors' ints are inside the map and the list has no
    // unit ID.
    m_data.Set("scores", PickByValue<int>(parameters));
    m_data.Set("action", PickByValue<std::string>(parameters));
}
}
