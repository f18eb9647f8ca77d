/*
 * Delivers game events to handlers on this client and to other clients in the room. Send chooses
 * the way by target; SendLocalEvent calls the handlers from priority 0 upwards until one cancels
 * the event. Events from the room enter through EventsFromRoom and go to local handlers only, so
 * they are not sent on again. Handlers, room client and debug settings are global, and Start must
 * run before anything can reach the room. Handlers may subscribe, unsubscribe and send during a
 * delivery.
 */
#include "game/interfaces/multiplayer/Dispatcher.h"

#include "engine/base/App.h"
#include "engine/base/Format.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/rooms/RoomClient.h"
#include "engine/rooms/RoomEvent.h"
#include "engine/scene/World.h"
#include "game/multiplayer/events/WireBytes.h"

using namespace engine;

namespace KV
{
namespace
{
using Handler = Dispatcher::EventSubscribeHandler;
using Handlers = std::vector<std::optional<Handler>>;
using Priorities = std::array<Handlers, Dispatcher::PRIORITY_COUNT>;

struct Table
{
    // SendLocalEvent holds an iterator into this map while handlers run. A map keeps it valid when
    // a handler subscribes to a new event; a container that moves its elements would not.
    std::map<EventId, Priorities> events;
    int deliveries = 0;   // in progress. Meanwhile Unsubscribe only empties a place, so that no handler is skipped.
};
Global<Table> table;
Global<Weak<RoomClient>> dispatcherRooms;   // none: events stay on this client
Global<Dispatcher::DebugSettings> debugSettings;

bool IsLogged(EventId id) { return debugSettings->showEventSent && debugSettings->eventsToLog.contains(id); }

// The pattern picks its arguments by number: {0} id, {1} payload, {2} time, {3} actor. It may
// leave some out.
void LogSent(std::string_view pattern, const Value& id, const EventInfo& info, int actor = 0)
{
    Log::Info("<color=\"green\">" + Format(pattern, id, info.ToString(), Time().Time(), actor) + "</color>");
}

/// Delivers the events of other clients to the local handlers.
struct EventsFromRoom final : Object, virtual IRoomEventReceiver
{
    void OnRoomEvent(const RoomEvent& event) override
    {
        // Other event codes and other content are not the dispatcher's and are passed over.
        if (event.code != Dispatcher::DISPATCHER_EVENT_CODE || !event.content.Is<Dispatcher::PhotonEventAdapter>())
            return;
        auto adapter = event.content.As<Dispatcher::PhotonEventAdapter>();
        if (IsLogged(adapter->eventId))
            Log::Info("FROM NETWORK:");
        // The payload can be dereferenced because DeserializeAdapter returns no adapter without
        // one.
        Dispatcher::SendLocalEvent(adapter->eventId, *adapter->eventInfo);
    }
};
Global<Ref<EventsFromRoom>> eventsFromRoom;

void RemoveEmptyPlaces(Priorities& priorities)
{
    for (Handlers& handlers : priorities)
        std::erase_if(handlers, [](const std::optional<Handler>& handler) { return !handler || !*handler; });
}

/// Returns false when a handler has cancelled the event. Calls handlers that subscribe meanwhile, too.
bool Deliver(const Handlers& handlers, EventId id, const EventInfo& info)
{
    // Goes by index and reads the size anew each time, because a handler that subscribes can make
    // the vector grow, which would break iterators.
    for (size_t place = 0; place < handlers.size(); ++place)
    {
        if (!handlers[place] || !*handlers[place])
            continue;
        Handler handler = *handlers[place];   // the list may move
        // An exception ends only this handler's turn. The next handlers still run, unless the
        // event was cancelled before the throw.
        try
        {
            handler(id, info);
        }
        catch (...)
        {
            Log::Exception(Format("Dispatcher event exception ({0})", id));
        }
        if (info.Cancelled())
            return false;
    }
    return true;
}

void SendToRoom(EventId id, const EventInfo& info, Receivers to, int actor = 0)
{
    // The client is held only weakly, so it may be gone. The event is then dropped without a
    // message.
    Ref<RoomClient> rooms = dispatcherRooms->Lock();
    if (!rooms)
        return;
    Ref<Dispatcher::PhotonEventAdapter> adapter = New<Dispatcher::PhotonEventAdapter>();
    adapter->eventId = id;
    adapter->eventInfo = const_cast<EventInfo&>(info);   // written before the call returns
    rooms->Send(Dispatcher::DISPATCHER_EVENT_CODE, adapter, to, actor);
    if (!IsLogged(id))
        return;
    if (to == Receivers::Others)
        LogSent("Sending Event TO OTHER CLIENTS: ({0}). EventInfo = {1}", int(id), info);
    else if (to == Receivers::One)
        LogSent("Sending Event TO CLIENT#{3}: ({0}). EventInfo = {1} at {2}", int(id), info, actor);
}

/// "eventsToLog" names events, such as "UnitKilled,ShellHit".
Dispatcher::DebugSettings ReadDebugSettings()
{
    Dispatcher::DebugSettings settings;
    // Outside development the defaults stay and the settings are not read.
    if (!App::IsDevelopment())
        return settings;
    for (const std::string& name : Split(App::Setting("dispatcher.eventsToLog"), ","))
        if (std::optional<EventId> id = Parse<EventId>(name))
            settings.eventsToLog.insert(*id);
    settings.checkSceneName = App::Setting("dispatcher.checkSceneName");
    // The two switches have opposite defaults: sent events are shown unless the setting says
    // "off", subscriptions only if it says "on".
    settings.showEventSent = App::Setting("dispatcher.showEventSent") != "off";
    settings.showSubscriptions = App::Setting("dispatcher.showSubscriptions") == "on";
    return settings;
}
}

const Dispatcher::DebugSettings& Dispatcher::Debug() { return *debugSettings; }

std::vector<uint8_t> Dispatcher::PhotonEventAdapter::SerializeAdapter(const PhotonEventAdapter& adapter)
{
    WireWriter to;
    // The id always goes first and little-endian, whatever byte order the payload uses, since the
    // reader needs it to choose the payload's type.
    to.Put(int(adapter.eventId), std::endian::little);
    for (uint8_t byte : adapter.eventInfo->Serialize())
        to.PutByte(byte);
    return to.Take();
}

Ref<Dispatcher::PhotonEventAdapter> Dispatcher::PhotonEventAdapter::DeserializeAdapter(std::span<const uint8_t> bytes)
{
    WireReader from(bytes);
    Ref<PhotonEventAdapter> adapter = New<PhotonEventAdapter>();
    adapter->eventId = EventId(from.Take<int>(std::endian::little));
    // The check must come before subspan, which may not start beyond the end when fewer than four
    // bytes arrive.
    if (!from.IsBad())
        adapter->eventInfo = EventInfo::CommonDeserialize(adapter->eventId, bytes.subspan(sizeof(int)));
    return adapter->eventInfo ? adapter : nullptr;
}

void Dispatcher::Start(RoomClient& client)
{
    dispatcherRooms = Weak<RoomClient>(client);
    debugSettings = ReadDebugSettings();
    eventsFromRoom = New<EventsFromRoom>();
    client.AddReceiver(*eventsFromRoom);
    // The sending and the receiving client need the same type code here to recognise each other's
    // adapters.
    client.Codec().Register<PhotonEventAdapter>(
        'A', &PhotonEventAdapter::SerializeAdapter, &PhotonEventAdapter::DeserializeAdapter);
}

void Dispatcher::Subscribe(EventId id, EventSubscribeHandler handler, int order)
{
    if (order < 0 || order >= PRIORITY_COUNT)
        return Log::Error(Format("Dispatcher: incorrect subscribe priority ({0}!", order));
    Priorities& priorities = table->events[id];
    // Looks through all priorities, not just the requested one: a handler subscribed with order 0
    // is refused with order 2 as well.
    for (const Handlers& handlers : priorities)
        if (std::ranges::find(handlers, std::optional(handler)) != handlers.end())
            return Log::Error(Format("Попытка многократной подписки на событие {0}", id));
    priorities[order].push_back(std::move(handler));
}

void Dispatcher::Unsubscribe(EventId id, const EventSubscribeHandler& handler)
{
    auto event = table->events.find(id);
    if (event == table->events.end())
        return;
    // Empties the place instead of erasing it. If B of A, B, C unsubscribes while it runs, erasing
    // would move C to place 1 while Deliver goes on to place 2, and C would miss the event.
    for (Handlers& handlers : event->second)
        std::ranges::replace(handlers, std::optional(handler), std::optional<Handler>());
    if (table->deliveries == 0)
        RemoveEmptyPlaces(event->second);
}

void Dispatcher::SendLocalEvent(EventId id, const EventInfo& info)
{
    if (IsLogged(id))
        LogSent("Sending Event ({0}). EventInfo = {1} at {2}", id, info);
    auto event = table->events.find(id);
    if (event == table->events.end())
        return;
    // A handler may send further events, so deliveries nest and are counted; a plain flag would be
    // cleared by the inner one too early.
    ++table->deliveries;
    for (const Handlers& handlers : event->second)
        if (!Deliver(handlers, id, info))
            break;
    // Only the outermost delivery cleans up, and only for its own event. Places emptied under
    // other events stay until their next cleanup, and Deliver passes over them.
    if (--table->deliveries == 0)
        RemoveEmptyPlaces(event->second);
}

void Dispatcher::Send(EventId id, const EventInfo& info, EventTargetType target, int specificId)
{
    Ref<RoomClient> rooms = dispatcherRooms->Lock();
    switch (target)
    {
    case EventTargetType::Local:
        return SendLocalEvent(id, info);
    case EventTargetType::ToAll:
        // The local handlers come first. If one cancels the event, that stops only the local
        // delivery, and the event still goes to the others.
        SendLocalEvent(id, info);
        return SendToRoom(id, info, Receivers::Others);
    case EventTargetType::ToOthers:
        return SendToRoom(id, info, Receivers::Others);
    case EventTargetType::ToSpecific:
        // An event addressed to this client skips the room and is delivered at once. Without a
        // room client it goes nowhere, as SendToRoom then returns early.
        if (rooms && specificId == rooms->Me().actor)
            return SendLocalEvent(id, info);
        return SendToRoom(id, info, Receivers::One, specificId);
    case EventTargetType::ToMaster:
        // The master handles its own request locally instead of sending it through the room.
        if (rooms && rooms->IsMaster())
            return SendLocalEvent(id, info);
        return SendToRoom(id, info, Receivers::Master);
    case EventTargetType::ToNoone:
        return;
    }
}
}
