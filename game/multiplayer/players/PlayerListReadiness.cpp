// From the choice of vehicles to the start of the battle.
#include "game/multiplayer/players/PlayerListController.h"

#include "engine/base/Log.h"
#include "engine/rooms/RoomClient.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/ILevelCalculator.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/IGameManager.h"
#include "game/interfaces/bots/IBotDispatcher.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/SlotKinds.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/PlayerController.h"
#include "game/interfaces/social/ISocialService.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/multiplayer/players/PlayerData.h"

using namespace engine;

namespace KV::NET
{
namespace
{
// Both the pause between two checks and the amount that HasWaitedLongEnough() adds for each round,
// so the sum stays in seconds if this changes.
constexpr double readinessInterval = 1;   // seconds

/// Returns the id of what the vehicle wears in a slot, or 0.
int WornItem(const IUnitBattle& vehicle, int slot, ConsumableSlotType type)
{
    // An empty slot and a slot without an item of the given type both end as 0. The slot and the
    // type are passed separately and have to belong together.
    const Consumables& installed = vehicle.InstalledConsumables();
    Ref<IConsumable> item = installed.SlotIsEmpty(slot) ? nullptr : installed.GetBySlotType<IConsumable>(type);
    return item ? item->ID() : 0;
}

// The others are sent the event before it is dispatched here, so whatever the handlers on this
// client send in reply goes out after it.
void SendToOthersThenHere(EventId id, const EventInfo& info)
{
    Dispatcher::Send(id, info, EventTargetType::ToOthers);
    Dispatcher::Send(id, info, EventTargetType::Local);
}
}

void PlayerListController::ChooseUnit(int unitID)
{
    // Without an own player there is nobody to give the vehicle to, so only its id is kept. A
    // later early choice replaces it.
    if (!m_me)
    {
        m_earlyChoice = unitID;
        return;
    }
    // Has to be read before SetMyUnitData() fills m_myUnitData. Read afterwards it would always be
    // false, and somebody who chooses after the spawn start would stay without a vehicle, because
    // OnUnitsSpawnStart() has already passed him by.
    const bool isOverdue = m_unitsSpawnStarted && !m_myUnitData;
    m_gameManager->SetMainVehicle(*m_mainData->GetUnitBattle(unitID));
    SetMyUnitData(MakeMyUnitData(unitID));
    m_me->SetUnit(unitID);
    // A late choice spawns at once and skips the waiting list. In time, the player is only marked
    // as ready, and OnUnitsSpawnStart() spawns the vehicle.
    if (m_battleStarted || isOverdue)
        return SpawnUnit();
    m_waiting.insert(m_me->ID());
    m_logger->Log("Игрок '{0}' ({1}) готов! {2}", m_me->Name(), m_me->ID(), m_me->UnitName());
}

Ref<TankData> PlayerListController::MakeMyUnitData(int unitID) const
{
    // Needs m_me, whose id is written into the data. The ids of the worn items are read at this
    // moment, so a later change of equipment does not reach them.
    Ref<IUnitBattle> vehicle = m_mainData->GetUnitBattle(unitID);
    Ref<TankData> data = New<TankData>(m_profile->LevelCalculator().Level(), m_profile->IsNewbie(),
        m_socialSettings->Platform(), m_socialSettings->GetSocialService().Uid(), vehicle->Settings(),
        WornItem(*vehicle, SlotId::Camouflage, ConsumableSlotType::Camouflages),
        WornItem(*vehicle, SlotId::Decal, ConsumableSlotType::BodyKits), m_profile->ID(),
        WornItem(*vehicle, SlotId::Wheels, ConsumableSlotType::Wheels),
        WornItem(*vehicle, SlotId::VisualModule, ConsumableSlotType::VisualModules), vehicle);
    data->SetPlayerID(m_me->ID());
    return data;
}

void PlayerListController::SetMyUnitData(Ref<TankData> data)
{
    // The data is kept even when there is no own player; only handing it on to him is skipped.
    m_myUnitData = data;
    if (!m_me)
        return Log::Error("[PlayerListController] SetMyUnitData(): me == null");
    m_me->SetUnitData(data, m_mainData->GetUnitHangar(data->unitId));
}

void PlayerListController::OnUnitSelect(EventId, const EventInfo& info)
{
    const auto& choice = info.As<EventInfo_II>();
    // int1 is the player and int2 the vehicle. For a player who is not listed nothing is stored
    // here; IsRoomReady() picks his choice up later.
    if (Ref<IUIPlayer> player = m_listed.Get(choice.int1).player)
        UnitSelected(*player, choice.int2);
}

void PlayerListController::UnitSelected(IUIPlayer& player, int unitID)
{
    Ref<IUnitHangar> unit = m_mainData->GetUnitHangar(unitID);
    // The player stays out of m_waiting and so counts as not ready. Unless he makes a valid
    // choice, the room goes on only once HasWaitedLongEnough() gives up on him.
    if (!unit)
        return m_logger->Warning("dropped: player {0} chose the unknown vehicle {1}", player.ID(), unitID);
    m_waiting.insert(player.ID());
    DescribeUnit(player, *unit);
    if (!player.IsBot())
        m_logger->Log("Игрок {0} выбрал технику: {1}", player.Name(), unit->Name());
}

void PlayerListController::StartReadinessCheck()
{
    // The exchange sets the flag and returns its old value, so a second call does not start a
    // second routine beside the first.
    if (m_battleStarted || std::exchange(m_waitForBattleStart, true))
        return;
    m_logger->Log("Start waiting for other players");
    RunRoutine(m_tutorCompleted ? CheckPlayersOnReadiness() : StartTutorialBattle());
}

Routine PlayerListController::CheckPlayersOnReadiness()
{
    // Each client loops here, but only the master evaluates IsRoomReady(). A client that becomes
    // master meanwhile takes over in its next round, with its own count of seconds.
    while (!m_battleStarted && !(m_rooms->IsMaster() && IsRoomReady()))
        co_await Seconds(readinessInterval);
    if (m_battleStarted || m_mainData->BattleEnded())
        co_return;
    if (!m_unitsSpawnStarted)   // by an earlier master: vehicles stand on the points of their teams by now
        co_await CheckOnTeamBalance();
    co_await CheckPlayersOnUnitSpawned();
    // Asked again because the wait above can take many rounds, in which another master may have
    // started the battle. A second start event would then go out.
    if (!m_battleStarted)
        SendToOthersThenHere(EventId::BattleStart, EventInfo_I(0));
}

bool PlayerListController::IsRoomReady()
{
    // A choice whose event came before its player was listed here is known from the player's stream only.
    for (const auto& [id, listed] : m_listed)
        if (!m_waiting.contains(id) && listed.player->CurrentUnitID() >= 0)
            UnitSelected(*listed.player, listed.player->CurrentUnitID());

    // The player object of a member who entered in the room's last moment may still be on its way.
    auto isListed = [this](const Ref<RoomPlayer>& member) { return m_listed.Has(member->actor); };
    // Both parts are needed: all room members have a list entry, and as many players have chosen
    // as are listed. With four listed and three in m_waiting the room is not ready.
    bool haveAllChosen = std::ranges::all_of(m_rooms->Players(), isListed) && m_waiting.size() == m_listed.Count();
    int timeToClose = m_battleController->TimeToCloseRoom();
    // The clock alone is not enough, as the room is closed by a separate step and could still let
    // somebody in.
    bool isClosed = timeToClose <= 0 && !m_rooms->CurrentRoom()->IsOpen();
    bool botsAreThere = *IBotDispatcher::botsIsSpawned;
    // The order matters, because HasWaitedLongEnough() counts a round with each call. It is
    // reached only when the room is closed, the bots are there and somebody is still missing, so
    // earlier rounds cost no waiting time.
    if (isClosed && botsAreThere && (haveAllChosen || HasWaitedLongEnough()))
        return true;
    m_logger->Verbose("Ожидание: {0}/{1}, time: {2}, bots done: {3}", int(m_listed.Count()), int(m_waiting.size()),
        timeToClose, botsAreThere);
    return false;
}

/// Counts one more round of waiting. A member whose game hangs must not hold up the others; it may still come in later.
bool PlayerListController::HasWaitedLongEnough()
{
    m_secondsWaited += readinessInterval;
    // With a limit of 5 and a start from 0, the calls that bring the sum to 1 through 5 return
    // false, and the one that reaches 6 returns true.
    if (m_secondsWaited <= m_longestWaitForMembers)
        return false;
    m_logger->Warning("The battle goes on without a member who is not ready");
    return true;
}

Routine PlayerListController::CheckPlayersOnUnitSpawned()
{
    m_logger->Log("Начинаем ожидать спавна техники остальных игроков!");
    SendToOthersThenHere(EventId::StartUnitsSpawn, EventInfo_SimpleEvent());
    auto isAwaited = [this](const Ref<IUIPlayer>& player) {
        // Those who never chose get no vehicle yet and are not awaited, nor are those who left or
        // already have one.
        return m_waiting.contains(player->ID()) && !player->IsLeave() && !player->CurrentUnit();
    };
    // The counter starts afresh, so time spent waiting for choices does not shorten this wait. The
    // pause sits in the loop step, which makes the first check immediate.
    for (m_secondsWaited = 0; !m_battleStarted; co_await Seconds(readinessInterval))
    {
        // A client that is no longer master keeps looping until the battle starts or it becomes
        // master again; it must not go on to send the start itself.
        if (m_rooms->IsMaster() &&
            (std::ranges::none_of(m_playerListInfo->PlayersData(), isAwaited) || HasWaitedLongEnough()))
            co_return;
        m_logger->Verbose("Wait for units spawned");
    }
}

Routine PlayerListController::StartTutorialBattle()
{
    m_logger->Log("CheckPlayersOnReadiness: Tutor is not completed, wait for unit data");
    // The vehicle data has to be there before the spawn event goes out, since OnUnitsSpawnStart()
    // spawns only when it finds some.
    co_await Until([this] { return bool(m_myUnitData); });
    m_logger->Verbose("CheckPlayersOnReadiness: CheckPlayersOnUnitSpawned");
    SendToOthersThenHere(EventId::StartUnitsSpawn, EventInfo_SimpleEvent());
    co_await Until([this] { return bool(m_me->CurrentUnit()); });
    m_logger->Log("CheckPlayersOnReadiness: Send battleStart localy");
    Dispatcher::Send(EventId::BattleStart, EventInfo_I(0), EventTargetType::Local);
}

/// A new master sends the event again, perhaps while the own vehicle's model is still loading.
void PlayerListController::OnUnitsSpawnStart(EventId, const EventInfo&)
{
    // The flag is set even if no vehicle has been chosen yet: ChooseUnit() tells by it that a
    // later choice is overdue and must spawn at once.
    if (std::exchange(m_unitsSpawnStarted, true) || m_me->CurrentUnit())
        return m_logger->Warning("Skip double spawn my unit");
    if (m_myUnitData)   // else it comes with the choice
        SpawnUnit();
}

void PlayerListController::SpawnUnit()
{
    m_logger->Log("Spawn: {0}", m_me->ID());
    PlayerController& controller = *m_myPlayerController;
    // Needs m_myUnitData. The reserved point is read here, before the next line gives it up.
    m_gameManager->CreateVehicle(controller, m_myUnitData, m_me->ID(), controller.ReservedSpawnPoint());
    controller.SetSpawnPoint(-1);   // later vehicles get a random point
}

void PlayerListController::OnBattleStart(EventId, const EventInfo&)
{
    // Set before the message, so that whoever reacts to it already finds the battle running. The
    // waiting loops above end on the same flag.
    m_battleStarted = true;
    Event(Message::BattleStarted);
}
}
