/*
 * Collects what happens to the player in a battle and reports it to the server in batches.
 * Messages and statistic items become events through AddEvent, which puts them into
 * m_battleEvents. SendingRoutine wakes at intervals and has SendBatch move them to m_processEvents
 * and send them as one request. OnBatchAnswered drops that batch or puts it back for another try.
 * Only one batch is on its way at a time, which m_waitForAnswer ensures. Sending starts with the
 * first unit.
 */
#include "game/battle/events/BattleEventQueue.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/rooms/RoomClient.h"
#include "game/battle/statistics/StatisticItems.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/PickByName.h"
#include "game/core/json/Extract.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/IGameManager.h"
#include "game/interfaces/battle/events/IBattleEvent.h"
#include "game/interfaces/battle/statistics/IStatistics.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/link/IBattleServer.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/multiplayer/IConnector.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(BattleEventQueue)

namespace
{
/// More than the player causes in a battle. But others can cause some without end, and all that wait must fit into one
/// request, of at most 1 MiB.
constexpr size_t mostWaiting = 1500;
constexpr size_t mostBeforeMasterChange = 100;   // which earns nothing, so it gives way to what the player does
}

void BattleEventQueue::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("sendingTimer", m_sendingTimer)("events", m_events);
}

void BattleEventQueue::StepStart()
{
    m_dataHandler->AddSubscriber(*this);
    m_statistics->AddSubscriber(*this);
    m_gameManager->AddSubscriber(*this);
    m_playerListController->AddSubscriber(*this);
    m_connector->AddSubscriber(*this);
    // The other direction: these two receive what the queue sends, such as the DataRequest from
    // SendBatch.
    AddSubscriber(m_dataHandler.TheRef());
    AddSubscriber(m_statistics.TheRef());
}

void BattleEventQueue::StepDestroy() { Event(Message::SubscriberDestroy, {this}); }

void BattleEventQueue::Reaction(Message message, Params& parameters)
{
    switch (message)
    {
    case Message::UnitBattleGot:
        return OnUnitBattleGot(parameters);
    case Message::ConsumableUsed:
        return OnConsumableUsed(parameters);
    case Message::PlayerTeamChanged:
        return OnPlayerTeamChanged(parameters);
    case Message::MasterSwitched:
        // The three values differ in type, so MasterChange::Init can pick them out again by type
        // alone.
        return AddEvent({BattleEventType::MasterChange, PickByValue<OrderedMap<std::string, int>>(parameters),
            PickByValue<int>(parameters), PickByValue<std::string>(parameters)});
    case Message::StatisticsRedirect:
        return AddEvent(PickByValue<IStatisticItem>(parameters));
    case Message::DataResponse:
        // A DataResponse with another type or key is not about a batch and must not release the
        // waiting routine.
        if (PickByValue<DataType>(parameters) == DataType::Server &&
            PickByValue<DataKey>(parameters) == DataKey::BattleEvents)
            OnBatchAnswered(parameters);
        return;
    default:
        return;
    }
}

// Building events

void BattleEventQueue::OnUnitBattleGot(const Params& parameters)
{
    // The old unit is still needed, to unsubscribe from it and to report its ID.
    Ref<IUnitBattle> previous = std::exchange(m_unit, PickByValue<IUnitBattle>(parameters));
    if (previous)
        previous->RemoveSubscriber(*this);
    m_unit->AddSubscriber(*this);
    AddSubscriber(m_unit);
    int team = PickByValue<int>(parameters);
    // The first int becomes the event's unitId. A change from unit 7 to unit 9 reports unitId 7
    // and setUnitId 9; the first unit of all reports -1 as the old one.
    AddEvent({BattleEventType::SetUnit, previous ? previous->ID() : -1, m_unit->ID(), team});
    StartSending();
}

void BattleEventQueue::OnConsumableUsed(const Params& parameters)
{
    bool isBot = PickByValue<bool>(parameters);
    // Ammunition is left out here because Shot events carry the shell's ID themselves.
    if (!isBot && m_unit && PickByValue<ConsumableSlotType>(parameters) != ConsumableSlotType::Ammunition)
        AddEvent({BattleEventType::UseConsumable, m_unit->ID(), PickByValue<int>(parameters)});
}

void BattleEventQueue::OnPlayerTeamChanged(const Params& parameters)
{
    int playerId = PickByName<Message::PlayerTeamChanged, int>(parameters, "playerId");
    int newTeam = PickByName<Message::PlayerTeamChanged, int>(parameters, "newTeam");
    int oldTeam = PickByName<Message::PlayerTeamChanged, int>(parameters, "oldTeam");
    // Other players' changes are not reported, nor is one before the first unit, as there is no
    // unit ID for it yet.
    if (!m_unit || playerId != m_playerListController->MyPlayerID())
        return;
    m_logger->Log(
        "PlayerTeamChanged, id:{0}, unitId;{3}, newTeam:{1}, oldTeam:{2}", playerId, newTeam, oldTeam, m_unit->ID());
    AddEvent({BattleEventType::TeamChange, m_unit->ID(), newTeam, oldTeam});
}

void BattleEventQueue::AddEvent(const Ref<IStatisticItem>& item)
{
    StatisticParameter parameter = item->Parameter();
    int unitId = item->UnitID();
    // Items with values of their own are recognised by class, the rest by their parameter; an item
    // that fits neither is dropped. In each list the unit ID must be the first int, because
    // BattleEvent::Init takes that one.
    if (auto hit = item.As<StatisticItemHit>())
        AddEvent({parameter, BattleEventType::Hit, unitId, hit->VictimID, hit->ConsumableID, hit->ValueInt(),
            hit->PlayerServerId, hit->Debuffs});
    else if (auto shot = item.As<StatisticItemShot>())
        AddEvent({parameter, BattleEventType::Shot, unitId, shot->ConsumableID, shot->Damage});
    else if (auto kill = item.As<StatisticItemKill>())
        AddEvent({parameter, BattleEventType::Kill, unitId, kill->VictimID, kill->Damage});
    else if (auto capture = item.As<StatisticItemCapture>())
        AddEvent({parameter, BattleEventType::Capture, unitId, item->Value(), capture->BuffId});
    else if (parameter == StatisticParameter::Defense)
        AddEvent({parameter, BattleEventType::Defence, unitId, item->Value()});
    else if (parameter == StatisticParameter::Crits)
        AddEvent({parameter, BattleEventType::Crit, unitId});
    else if (parameter == StatisticParameter::Deaths)
        AddEvent({parameter, BattleEventType::Death, unitId});
    else if (parameter == StatisticParameter::Detection)
        AddEvent({parameter, BattleEventType::Detection, unitId});
}

void BattleEventQueue::AddEvent(const ValueList& parameters)
{
    BattleEventType type = PickByValue<BattleEventType>(parameters);
    // Types missing from the m_events field are dropped here, without a log entry. An empty list
    // therefore reports nothing.
    if (std::ranges::count(m_events, type) == 0)
        return;
    Ref<IBattleEvent> event = m_factory.Create(parameters);
    if (!event)
        return m_logger->Error("Type of battle event '{0}' is not found! Please, check factory!", type);
    // Asked first because Write() would otherwise turn the data into text for each event, even
    // when nobody logs it.
    if (m_logger->IsVerboseEnabled())
        m_logger->Verbose("Add event '{0}' to queue! data:{1}", type, event->Data().Write());

    Ref<IUnitBehaviour> vehicle = m_battleController->CurrentUnit();
    // Added after Init, which creates the data object. Without a vehicle the distance is 0.
    event->Data().Set("odometr", vehicle ? Cut(vehicle->Odometer()) : 0);
    event->Data().Set("ping", m_rooms->RoundTrip());
    const size_t most = type == BattleEventType::MasterChange ? mostBeforeMasterChange : mostWaiting;
    // The batch on its way counts too, because a failed one returns to the queue. With 100 events
    // held, a further MasterChange is not kept, while a Shot still is, up to 1500.
    if (m_battleEvents.size() + m_processEvents.size() < most)
        m_battleEvents.push_back(event);
    // Subscribers hear of the event even when the queue was too full to keep it.
    Event(Message::BattleEvent, {event});
}

// Sending them

void BattleEventQueue::StartSending()
{
    // The flag is up while sending is on, so the call for each further unit starts no second
    // routine.
    if (std::exchange(m_sending, true))
        return;
    m_logger->Log("Start sending");
    RunRoutine(SendingRoutine());
}

void BattleEventQueue::StopSending()
{
    // Only lowers the flag; SendingRoutine ends when it next looks at it.
    if (std::exchange(m_sending, false))
        m_logger->Log("Stop sending");
}

Routine BattleEventQueue::SendingRoutine()
{
    while (m_sending)
    {
        m_logger->Verbose("Wait {0} seconds", m_sendingTimer);
        co_await Seconds(m_sendingTimer);
        if (m_waitForAnswer)
            m_logger->Verbose("Wait for answer");
        // Holds the next batch back until the last one is answered, however long that takes.
        while (m_waitForAnswer)
            co_await NextFrame();
        // Asked again because StopSending may have been called during the waits.
        if (m_sending)
            SendBatch();
    }
    m_logger->Log("Break sending");
}

void BattleEventQueue::SendBatch()
{
    // Each early return comes before GetDataEvents, so the events stay in m_battleEvents for a
    // later round.
    if (m_battleEvents.empty())
        return m_logger->Verbose("No event in queue. Continue waiting.");
    if (!m_processEvents.empty())
        return m_logger->Warning("Response from server did not exist yet!");
    if (!m_gameManager->BattleOptionsReceived())
        return m_logger->Verbose("Wait for receive battle optins. Continue.");
    if (!m_rooms->CurrentRoom())
    {
        m_logger->Warning("Photon Network Room is null! Wait for it! Stop sending!");
        // Without a room sending ends altogether, unlike in the cases above. The next
        // UnitBattleGot starts it again.
        return StopSending();
    }
    OrderedMap<std::string, std::string> form{{"battleId", std::to_string(m_battleServer->BattleID())},
        {"roomName", m_rooms->CurrentRoom()->Name()}, {"json", GetDataEvents(false).Write()}};
    // Raised before the request goes out: an answer that came during Event would lower it, and
    // raising it afterwards would leave the routine waiting for good.
    m_waitForAnswer = true;
    Event(Message::DataRequest, {DataType::Server, DataKey::BattleEvents, form});
}

Json BattleEventQueue::GetDataEvents(bool endBattle)
{
    // Added before the move below, so that it is part of the final list.
    if (endBattle && m_unit)
        AddEvent({BattleEventType::Distance, m_unit->ID()});   // its odometer counts the way since the last event
    // Appends to m_processEvents, so a batch still unanswered at the end of the battle goes into
    // the final list as well.
    std::ranges::copy(std::exchange(m_battleEvents, {}), std::back_inserter(m_processEvents));
    Json list = Json::List();
    for (const Ref<IBattleEvent>& event : m_processEvents)
        list.Add(event->Data());
    if (endBattle)
    {
        // The caller now holds the final list, so nothing is kept for a repeat.
        m_processEvents.clear();
        StopSending();
    }
    return list;
}

void BattleEventQueue::OnBatchAnswered(const Params& parameters)
{
    bool isAccepted = PickByValue<bool>(parameters);
    if (!isAccepted)
    {
        m_logger->Warning("Can't get response from server on battle events! Try to repeat");
        // The failed batch goes in front to keep the order of events: A and B failed and C waiting
        // become A, B, C.
        m_battleEvents.insert(m_battleEvents.begin(), m_processEvents.begin(), m_processEvents.end());
    }
    // Right in both cases: the batch was accepted, or it has just been copied back.
    m_processEvents.clear();
    // The answer may name the battle; the next request then carries that ID in its form.
    if (Json answer = PickByValue<Json>(parameters); answer.Find("battleId"))
    {
        m_battleServer->SetBattleID(ExtractOrDefault(answer, "battleId", 0));
        m_logger->Log("battleID: {0}", m_battleServer->BattleID());
    }
    // Lets SendingRoutine go on after a failed answer as well as after an accepted one.
    m_waitForAnswer = false;
}
}
