/*
 * Keeps the list of buffs on one vehicle and turns battle events into calls to the buff
 * dispatcher. Start and stop requests go to that dispatcher rather than changing the active list
 * here; the list itself changes through Add and Remove. Events reach this object only between
 * Subscribe and Unsubscribe, and those that concern a single vehicle are dropped unless they are
 * about this one. Bulk endings, after a disconnection or a change of master, share one filtered
 * loop.
 */
#include "game/vehicles/control/VehicleBuffs.h"

#include "game/core/log/ILogger.h"
#include "game/interfaces/battle/buffs/BattleBuff.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"
#include "game/interfaces/bots/IBotDispatcher.h"
#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/vehicles/control/VehicleState.h"

using namespace engine;

namespace KV
{
Ref<BattleBuff> VehicleBuffs::Find(int buffId) const
{
    auto found = std::ranges::find(m_active, buffId, [](const Ref<BattleBuff>& buff) { return buff->ID(); });
    return found == m_active.end() ? nullptr : *found;
}

Ref<BattleBuff> VehicleBuffs::Find(Setting type, bool isNegative) const
{
    // If several buffs match, the one added first is returned.
    for (const Ref<BattleBuff>& buff : m_active)
        if (buff->Type() == type && buff->IsNegative() == isNegative)
            return buff;
    return {};
}

void VehicleBuffs::Remove(const Ref<BattleBuff>& buff)
{
    // Removing a buff that is not listed does nothing, and of duplicate entries only the first
    // goes.
    if (auto found = std::ranges::find(m_active, buff); found != m_active.end())
        m_active.erase(found);
}

// Bought ones

void VehicleBuffs::StartBought()
{
    for (int id : m_profile->BuyingBuffs())
    {
        m_buffDispatcher->AddBuff(m_vehicle, -1, id, 0, false, false);
        // This client has already added the buff on the line above, so the event goes to the
        // others only. Its items are owner, performer, buff id and level, the order in which
        // OnStart reads them.
        Dispatcher::Send(EventId::StartBuff, EventInfo_U({m_vehicle.OwnerID(), -1, id, 0}), EventTargetType::ToOthers);
    }
}

void VehicleBuffs::StartClanBuff()
{
    Ref<IUIPlayer> player = m_vehicle.PlayerData();
    // A negative id means that the player has no clan buff. Zero passes as a valid id.
    if (!player || player->ClanBuff() < 0)
        return;
    m_logger->Log(&m_vehicle, "Apply clan buff {0}, lvl {1}, isPremium {2}", player->ClanBuff(),
        player->ClanBuffLevel(), player->ClanIsVip());
    m_buffDispatcher->AddBuff(m_vehicle, -1, player->ClanBuff(), player->ClanBuffLevel(), player->ClanIsVip(), false);
}

// The battle's events

template<class Function> void VehicleBuffs::ForEachHandler(Function function)
{
    // Subscribing and unsubscribing both walk this one list, so an event added here is also
    // released again.
    function(EventId::StartBuff, Bind<&VehicleBuffs::OnStart>(this));
    function(EventId::StopBuff, Bind<&VehicleBuffs::OnStop>(this));
    function(EventId::UseBuffBlocker, Bind<&VehicleBuffs::OnBlock>(this));
    function(EventId::PlayerDisconnected, Bind<&VehicleBuffs::OnPlayerDisconnected>(this));
}

void VehicleBuffs::Subscribe()
{
    ForEachHandler([](EventId id, auto handler) { Dispatcher::Subscribe(id, handler); });
}

void VehicleBuffs::Unsubscribe()
{
    ForEachHandler([](EventId id, auto handler) { Dispatcher::Unsubscribe(id, handler); });
}

void VehicleBuffs::OnStart(EventId, const EventInfo& info)
{
    if (!m_vehicle.IsAboutMe(info))
        return;
    const auto& items = info.As<EventInfo_U>();
    const int performer = items.Item(1).As<int>();
    const int id = items.Item(2).As<int>();
    const int level = items.Item(3).As<int>();

    Ref<UnitsDB::IBuff> buff = FindBuff(*m_dataContainer, id);
    // An id that the game data doesn't know is logged and dropped before it reaches the
    // dispatcher.
    if (!buff)
        return m_logger->Error(&m_vehicle, "OnBuffStart: got unknown buff {0}", id);
    // Listeners of Started hear of the buff only if the dispatcher reports that it was added.
    if (m_buffDispatcher->AddBuff(m_vehicle, performer, id, level, false, buff->IsLocal()))
        m_started(buff);
}

void VehicleBuffs::OnStop(EventId, const EventInfo& info)
{
    if (m_vehicle.IsAboutMe(info))
        m_buffDispatcher->RemoveBuff(m_vehicle, info.As<EventInfo_U>().Item(1).As<int>());
}

void VehicleBuffs::OnBlock(EventId, const EventInfo& info)
{
    if (!m_vehicle.IsAboutMe(info))
        return;
    const auto& items = info.As<EventInfo_U>();
    const bool block = items.Item(2).As<bool>();
    for (int id : items.Item(1).Or(std::vector<int>()))
        if (Ref<UnitsDB::IBuff> buff = FindBuff(*m_dataContainer, id))
        {
            auto listed = std::ranges::find(m_blocked, buff);
            if (block && listed == m_blocked.end())
                m_blocked.push_back(buff);
            else if (!block && listed != m_blocked.end())
                m_blocked.erase(listed);   // another buff may block it too
        }
}

void VehicleBuffs::OnPlayerDisconnected(EventId, const EventInfo& info)
{
    // Events with another kind of payload carry no player number here and are ignored.
    if (info.Is<EventInfo_I>())
        EndWhere(
            [player = info.As<EventInfo_I>().int1](const BattleBuff& buff) { return buff.PerformerID() == player; });
}

void VehicleBuffs::EndBuffsOfFormerMaster()
{
    EndWhere([this](const BattleBuff& buff) {
        // A fake buff whose performer is the vehicle's own owner may come from a bonus. A local
        // buff ends if this holds or if a bot performed it; one that another human player
        // performed stays.
        const bool mayBeBonus = buff.IsFake() && buff.PerformerID() == m_vehicle.OwnerID();
        return buff.Buff().IsLocal() && (IBotDispatcher::IsBotId(buff.PerformerID()) || mayBeBonus);
    });
}

template<class Condition> void VehicleBuffs::EndWhere(Condition condition)
{
    for (const Ref<BattleBuff>& buff : std::vector(m_active))   // a copy: the end of a buff removes it
        if (condition(*buff))
            m_buffDispatcher->RemoveBuff(m_vehicle, buff->ID());
}
}
