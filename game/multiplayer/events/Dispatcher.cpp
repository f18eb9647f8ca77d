#include "game/interfaces/multiplayer/Dispatcher.h"

#include "engine/base/Format.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/rooms/RoomClient.h"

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
    std::map<EventId, Priorities> events;
    int deliveries = 0;   // under way: who leaves meanwhile leaves an empty place, so that nobody is passed over
};
Global<Table> table;
Global<Ref<RoomClient>> rooms;   // none: events stay on this client

void ClosePlaces(Priorities& priorities)
{
    for (Handlers& handlers : priorities)
        std::erase_if(handlers, [](const std::optional<Handler>& handler) { return !handler || !*handler; });
}

/// False when the event goes no further. Who comes while it is delivered hears it too.
bool Deliver(const Handlers& handlers, EventId id, const EventInfo& info)
{
    for (size_t place = 0; place < handlers.size(); ++place)
    {
        if (!handlers[place] || !*handlers[place])
            continue;
        Handler handler = *handlers[place];   // the list may move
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
    if (!*rooms)
        return;
    Ref<Dispatcher::PhotonEventAdapter> adapter = New<Dispatcher::PhotonEventAdapter>();
    adapter->eventId = id;
    adapter->eventInfo = const_cast<EventInfo&>(info);   // written before the call returns
    (*rooms)->Send(Dispatcher::DISPATCHER_EVENT_CODE, adapter, to, actor);
}
}

void Dispatcher::Subscribe(EventId id, EventSubscribeHandler handler, int order)
{
    if (order < 0 || order >= PRIORITY_COUNT)
        return Log::Error(Format("Dispatcher: incorrect subscribe priority ({0}!", order));
    Priorities& priorities = table->events[id];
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
    for (Handlers& handlers : event->second)
        std::ranges::replace(handlers, std::optional(handler), std::optional<Handler>());
    if (table->deliveries == 0)
        ClosePlaces(event->second);
}

void Dispatcher::SendLocalEvent(EventId id, const EventInfo& info)
{
    auto event = table->events.find(id);
    if (event == table->events.end())
        return;
    ++table->deliveries;
    for (const Handlers& handlers : event->second)
        if (!Deliver(handlers, id, info))
            break;
    if (--table->deliveries == 0)
        ClosePlaces(event->second);
}

void Dispatcher::Send(EventId id, const EventInfo& info, EventTargetType target, int specificId)
{
    switch (target)
    {
    case EventTargetType::Local:
        return SendLocalEvent(id, info);
    case EventTargetType::ToAll:
        SendLocalEvent(id, info);
        return SendToRoom(id, info, Receivers::Others);
    case EventTargetType::ToOthers:
        return SendToRoom(id, info, Receivers::Others);
    case EventTargetType::ToSpecific:
        if (*rooms && specificId == (*rooms)->Me().actor)
            return SendLocalEvent(id, info);
        return SendToRoom(id, info, Receivers::One, specificId);
    case EventTargetType::ToMaster:
        if (*rooms && (*rooms)->IsMaster())
            return SendLocalEvent(id, info);
        return SendToRoom(id, info, Receivers::Master);
    case EventTargetType::ToNoone:
        return;
    }
}
}
