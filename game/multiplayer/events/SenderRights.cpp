#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/rooms/RoomEvent.h"
#include "engine/rooms/SharedView.h"
#include "engine/rooms/TransformSync.h"
#include "engine/roomservice/RoomFrames.h"
#include "engine/scene/World.h"
#include "game/core/bus/Message.h"
#include "game/core/values/Setting.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/IHPSystem.h"
#include "game/interfaces/battle/VehicleCreation.h"
#include "game/interfaces/battle/buffs/BattleBuff.h"
#include "game/interfaces/bots/IBotDispatcher.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/multiplayer/ChatMessage.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/multiplayer/PlayerController.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/multiplayer/events/ValueShape.h"

using namespace engine;

namespace KV::NET
{
/// Decides whether another member may send an event or a call, before any handler sees it. What concerns the whole room
/// comes from the master and goes to everybody. What concerns a player comes from whoever speaks for it: a human for
/// itself, the master for the bots. Lists of values are also checked for their types, so handlers can rely on them.
class SenderRights final : public Component, public virtual IRoomFilter
{
public:
    bool Accepts(const RoomEvent& event) override;
    bool Accepts(const RoomCall& call) override;
    void StepCreate() override;
    void StepDestroy() override;

private:
    /// Of another member's vehicles, or of a bot's.
    struct Lives
    {
        int vehicles = 0;
        int deaths = 0;
    };

    bool AcceptsEvent(const RoomEvent& event, EventId id, const EventInfo& info);
    bool AcceptsListEvent(int sender, EventId id, const ValueList& values) const;
    bool AcceptsBuffStop(int sender, int targetId, int buffId) const;
    bool AcceptsHealthChange(int sender, const ValueList& values) const;
    bool AcceptsVehicle(const RoomEvent& event);
    bool MayCreateVehicle(const RoomEvent& event, const VehicleCreation& vehicle) const;
    bool TakeLife(int playerId);
    void OnUnitKilled(EventId id, const EventInfo& info);
    bool AcceptsChatLine(int sender, const ValueList& arguments) const;

    bool IsMaster(int sender) const { return m_rooms->Master() && m_rooms->Master()->actor == sender; }
    bool SpeaksFor(int sender, int playerId) const;
    bool HasShownVehicle(int playerId) const;
    bool MayHurt(int attacker, int victim, int damage) const;
    bool IsHitInTime(int attacker, int victim);
    bool IsPlayerOfTeam(int sender, int playerId, int team) const;

    std::map<int, Lives> m_lives;   // by player id
    std::map<std::pair<int, int>, double> m_hitsUntil;   // by attacker and victim: the time that their hits account for

    Injected<RoomClient> m_rooms;
    Injected<IMainData> m_mainData;
    Injected<IBattleController> m_battleController;
    Injected<IPlayerListController> m_playerListController;
};

ENGINE_CLASS(SenderRights)

namespace
{
/// Otherwise one player alone could be told that his enemies are friends, or be shot by cars that only he doesn't see.
bool IsForAll(const RoomEvent& event)
{
    return event.receivers == Receivers::Others || event.receivers == Receivers::All;
}
}

void SenderRights::StepCreate()
{
    m_rooms->SetFilter(*this);
    Dispatcher::Subscribe(EventId::UnitKilled, Bind<&SenderRights::OnUnitKilled>(this));
}

void SenderRights::StepDestroy()
{
    Dispatcher::Unsubscribe(EventId::UnitKilled, Bind<&SenderRights::OnUnitKilled>(this));
}

bool SenderRights::SpeaksFor(int sender, int playerId) const
{
    return IBotDispatcher::IsBotId(playerId) ? IsMaster(sender) : playerId == sender;
}

/// Whoever can't be hit may not hit either. The own bots of a former master are known by their vehicles only.
bool SenderRights::HasShownVehicle(int playerId) const
{
    return m_lives.contains(playerId) || m_battleController->Units().Get(playerId);
}

/// Shells and rams spare friends, but barrels hurt each vehicle in its own name. A forged damage of billions would
/// decide the battle, since it also counts as the attacker's score.
bool SenderRights::MayHurt(int attacker, int victim, int damage) const
{
    constexpr float margin = 2;   // for modules and buffs
    float mostHitPoints = 0;
    for (const Ref<IUnitBattle>& car : m_mainData->BattleUnits())
        mostHitPoints = std::max(mostHitPoints, car->Settings()[Setting::HP]->Max());
    return damage >= 0 && float(damage) <= margin * mostHitPoints &&
        (attacker == victim || !m_playerListController->AreFriends(attacker, victim));
}

/// An attacker's hits are summed up and sent at intervals, those of shells and of buffs apart. The victim answers each
/// one to everybody, so hits without end would use up its share of the room service.
bool SenderRights::IsHitInTime(int attacker, int victim)
{
    constexpr double burst = 10;   // seconds' worth of hits that may come at once, as after a pause of the line
    constexpr int kinds = 2;
    if (!m_battleController->Units().Get(victim))
        return true;   // nobody answers
    const double now = Time().RealTime();
    double& until = m_hitsUntil[{attacker, victim}];
    if (until > now + burst)
        return false;
    until = std::max(until, now) + GameData::options->shellHitSyncInterval / kinds;
    return true;
}

/// Whoever put the buff on may end it. When it has ended here already, nobody can be told who that was.
bool SenderRights::AcceptsBuffStop(int sender, int targetId, int buffId) const
{
    Ref<IUnitBehaviour> target = m_battleController->Units().Get(targetId);
    auto isOfAnotherPerformer = [&](const Ref<BattleBuff>& buff) {
        return buff->ID() == buffId && !SpeaksFor(sender, buff->PerformerID());
    };
    return SpeaksFor(sender, targetId) || IsMaster(sender) || !target ||
        std::ranges::none_of(target->ActiveBuffs(), isOfAnotherPerformer);
}

bool SenderRights::IsPlayerOfTeam(int sender, int playerId, int team) const
{
    Ref<PlayerController> player = m_playerListController->GetPlayerController(playerId);
    return playerId == sender && player && player->Team() == team;
}

bool SenderRights::Accepts(const RoomEvent& event)
{
    if (event.code == VehicleCreation::EventCode)
        return AcceptsVehicle(event);
    // Dispatcher events are never kept, so a replayed one was planted for later members.
    if (event.code != Dispatcher::DISPATCHER_EVENT_CODE || event.isReplay ||
        !event.content.Is<Dispatcher::PhotonEventAdapter>())
        return false;
    auto adapter = event.content.As<Dispatcher::PhotonEventAdapter>();
    if (AcceptsEvent(event, adapter->eventId, *adapter->eventInfo))
        return true;
    Log::Warning(
        Format("player {0} may not send {1}, {2}", event.sender, adapter->eventId, adapter->eventInfo->ToString()));
    return false;
}

bool SenderRights::AcceptsEvent(const RoomEvent& event, EventId id, const EventInfo& info)
{
    const int sender = event.sender;
    switch (id)
    {
    case EventId::StartUnitsSpawn:
    case EventId::BattleStart:
        // The bots come when it closes.
        return IsMaster(sender) && IsForAll(event) && !m_rooms->CurrentRoom()->IsOpen();
    case EventId::RoomClose:
    case EventId::TeamScoreChanged:
    case EventId::SpawnBonus:
    case EventId::PlayerTeamChanged:
        return IsMaster(sender) && IsForAll(event);
    case EventId::TankOutOfTime:
        return info.As<EventInfo_I>().int1 == sender;
    case EventId::UnitKilled:
    case EventId::UnitSelected:
        return SpeaksFor(sender, info.As<EventInfo_II>().int1);
    case EventId::CollectBonus:   // each client reports what it sees
        return true;
    case EventId::ShellHit:   // the master too: a barrel hurts each vehicle in that vehicle's own name
    {
        const auto& hit = info.As<EventInfo_IIIIV>();
        auto [victim, damage, attacker] = std::tuple(hit.int1, hit.int2, hit.int3);
        return MayHurt(attacker, victim, damage) && (SpeaksFor(sender, attacker) || IsMaster(sender)) &&
            (attacker == victim || HasShownVehicle(attacker)) && IsHitInTime(attacker, victim);
    }
    default:
        return info.Is<EventInfo_U>() && AcceptsListEvent(sender, id, info.As<EventInfo_U>().objects);
    }
}

bool SenderRights::AcceptsListEvent(int sender, EventId id, const ValueList& values) const
{
    auto number = [&](size_t place) { return values[place].As<int>(); };
    switch (id)
    {
    case EventId::StartBuff:   // target, performer, buff, level
        return BeginsWith<int, int, int, int>(values) &&
            (SpeaksFor(sender, number(0)) || SpeaksFor(sender, number(1)) || IsMaster(sender));
    case EventId::StopBuff:   // target, buff
        return BeginsWith<int, int>(values) && AcceptsBuffStop(sender, number(0), number(1));
    case EventId::UseBuffBlocker:
        return BeginsWith<int, std::vector<int>, bool>(values) && SpeaksFor(sender, number(0));
    case EventId::UnitHealthChanged:
        return BeginsWith<int, int, int, Vec3, bool>(values) && AcceptsHealthChange(sender, values);
    case EventId::StartBurstFireWithPos:
        return BeginsWith<int, int, Vec3, Vec3>(values) && SpeaksFor(sender, number(0));
    default:
        return false;   // no other event travels
    }
}

/// Who speaks only for the performer may heal, which is a change below 0, but not lower the hit points: a positive
/// change also counts as damage dealt.
bool SenderRights::AcceptsHealthChange(int sender, const ValueList& values) const
{
    auto [target, performer, change] = std::tuple(values[0].As<int>(), values[1].As<int>(), values[2].As<int>());
    if (SpeaksFor(sender, target) || IsMaster(sender))
        return change <= 0 || MayHurt(performer, target, change);
    Ref<IUnitBehaviour> unit = m_battleController->Units().Get(target);
    Vec3 hitPoints = values[3].As<Vec3>();   // minimum, current, maximum
    return SpeaksFor(sender, performer) && change <= 0 && unit &&
        std::min(hitPoints.y, hitPoints.z) >= float(unit->HPSystem()->Armor());
}

bool SenderRights::AcceptsVehicle(const RoomEvent& event)
{
    std::optional<VehicleCreation> vehicle = VehicleCreation::FromContent(event.content);
    return vehicle && IsForAll(event) && vehicle->viewId > 0 && m_mainData->GetUnitBattle(vehicle->data->unitId) &&
        IsPlausiblePose(vehicle->position, vehicle->rotation) && MayCreateVehicle(event, *vehicle) &&
        TakeLife(vehicle->data->PlayerID());
}

/// The service limits what a member may have it keep, so a vehicle that isn't kept is refused.
bool SenderRights::MayCreateVehicle(const RoomEvent& event, const VehicleCreation& vehicle) const
{
    int viewOwner = vehicle.viewId / viewsOfEach;
    int playerId = vehicle.data->PlayerID();
    if (vehicle.isPlayer)
        return event.kept == Kept::WhileSenderStays && viewOwner == event.sender && playerId == event.sender;
    const bool isFromFormerMaster = event.isReplay;
    return event.kept == Kept::AsLongAsRoom && viewOwner == 0 && IBotDispatcher::IsBotId(playerId) &&
        (IsMaster(event.sender) || isFromFormerMaster);
}

/// Everybody drives one vehicle at a time, and has a number of lives: people one for each car that there is, bots what
/// the game server allows. Without these limits a member could fill the battle with vehicles until all games hang.
bool SenderRights::TakeLife(int playerId)
{
    const GameOptions& options = *GameData::options;
    const int mostBots = 2 * options.maxPlayers;   // before the start one more may replace each player who leaves
    if (playerId >= IBotDispatcher::DEFAULT_BOT_ID + mostBots)
        return false;

    const bool isBot = IBotDispatcher::IsBotId(playerId);
    const int allowed = isBot ? options.numberOfAllowedRespawnsBot + 1 : int(m_mainData->BattleUnits().size());
    Lives& used = m_lives[playerId];
    if (used.vehicles > used.deaths || used.vehicles >= allowed)
        return false;
    ++used.vehicles;
    return true;
}

void SenderRights::OnUnitKilled(EventId, const EventInfo& info)
{
    if (auto victim = m_lives.find(info.As<EventInfo_II>().int1); victim != m_lives.end())
        ++victim->second.deaths;
}

/// Calls whose arguments have other types are dropped by their view.
bool SenderRights::Accepts(const RoomCall& call)
{
    const int sender = call.sender;
    auto number = [&](size_t place) { return place < call.arguments.size() ? call.arguments[place].Or(-1) : -1; };
    if (call.name == "SetStageNet" || call.name == "ReceiveCapturing" || call.name == "ReceiveCaptured")
        return IsMaster(sender);
    if (call.name == "ChatMessageRPC")
        return AcceptsChatLine(sender, call.arguments);
    if (call.name == "MiniMapRPC")
        return IsPlayerOfTeam(sender, number(0), number(1));
    if (call.name == "SetVisibleReceive")   // target, performer, detectability: a performer may only detect
        return SpeaksFor(sender, number(0)) || (SpeaksFor(sender, number(1)) && number(2) == 1);
    if (call.name == "UnitDestroyedNet")
    {
        Ref<IUnitBehaviour> unit = m_battleController->Units().Get(number(0));
        return SpeaksFor(sender, number(0)) || !unit || unit->IsDestroyed();
    }
    return false;
}

bool SenderRights::AcceptsChatLine(int sender, const ValueList& arguments) const
{
    using Text = std::string;
    if (!BeginsWith<int, Text, Text, Text, int, int, int>(arguments) ||
        arguments[0] != Value(int(Message::ChatMessage)))
        return false;
    auto [team, playerId, kind] = std::tuple(arguments[4].As<int>(), arguments[5].As<int>(), arguments[6].As<int>());
    return ChatMessage(kind) == ChatMessage::TextMessage ? IsPlayerOfTeam(sender, playerId, team) : IsMaster(sender);
}
}
