#pragma once

#include "engine/base/objects/Action.h"
#include "engine/base/objects/Injected.h"

namespace KV
{
class BattleBuff;
class EventInfo;
class IBuffDispatcher;
class IDataContainer;
class ILogger;
class IProfile;
class VehicleState;
enum class EventId : int;
enum class Setting : int;

namespace UnitsDB
{
class IBuff;
}

/// The buffs on a vehicle. While it is subscribed it follows the battle's events that begin, end and block them.
class VehicleBuffs final : public engine::Object
{
public:
    explicit VehicleBuffs(VehicleState& vehicle) : m_vehicle(vehicle) {}

    const std::vector<engine::Ref<BattleBuff>>& Active() const { return m_active; }
    engine::Ref<BattleBuff> Find(int buffId) const;
    engine::Ref<BattleBuff> Find(Setting type, bool isNegative) const;
    void Add(engine::Ref<BattleBuff> buff) { m_active.push_back(buff); }
    void Remove(const engine::Ref<BattleBuff>& buff);
    std::vector<engine::Ref<UnitsDB::IBuff>>& Blocked() { return m_blocked; }   // one entry for each that blocks it

    void Subscribe();
    void Unsubscribe();
    engine::Action<engine::Ref<UnitsDB::IBuff>>& Started() { return m_started; }   // an event has begun this buff

    /// What the local player has bought. The other clients are told.
    void StartBought();
    void StartClanBuff();
    /// Fire and repairs run on one client and only show on the others. What bots and bonuses started ran on the former
    /// master, which can't tell any more when it ends.
    void EndBuffsOfFormerMaster();

private:
    template<class Function> void ForEachHandler(Function function);
    void OnStart(EventId id, const EventInfo& info);
    void OnStop(EventId id, const EventInfo& info);
    void OnBlock(EventId id, const EventInfo& info);
    void OnPlayerDisconnected(EventId id, const EventInfo& info);
    template<class Condition> void EndWhere(Condition condition);

    VehicleState& m_vehicle;
    std::vector<engine::Ref<BattleBuff>> m_active;
    std::vector<engine::Ref<UnitsDB::IBuff>> m_blocked;
    engine::Action<engine::Ref<UnitsDB::IBuff>> m_started;

    engine::Injected<IBuffDispatcher> m_buffDispatcher;
    engine::Injected<IDataContainer> m_dataContainer;
    engine::Injected<IProfile> m_profile;
    engine::Injected<ILogger> m_logger{"vehicles"};
};
}
