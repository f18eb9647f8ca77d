#pragma once

#include "engine/base/objects/Action.h"
#include "game/interfaces/multiplayer/EventId.h"
#include "game/interfaces/multiplayer/EventInfo.h"
#include "game/interfaces/multiplayer/EventTargetType.h"

namespace engine
{
class RoomClient;
}

namespace KV
{
/// The event bus of the program. Events may go to this client, to others of the room, or to both.
class Dispatcher
{
public:
    using EventTargetType = KV::EventTargetType;

    static constexpr int PRIORITY_COUNT = 5;   // 0 is called first
    static constexpr int NORMAL_PRIORITY = 3;
    static constexpr uint8_t DISPATCHER_EVENT_CODE = 1;

    /// `void OnUnitKilled(EventId id, const EventInfo& info)` as `Bind<&BattleController::OnUnitKilled>(this)`. A newly
    /// made one is equal when object and method are.
    class EventSubscribeHandler
    {
    public:
        template<auto method, class T>
        EventSubscribeHandler(engine::Bound<method, T> bound)
            : m_owner(*engine::Cast<engine::Object>(bound.object)),
              m_object(m_owner.Lock()->Serial()),
              m_method(&key<method>),
              m_call([object = bound.object](EventId id, const EventInfo& info) { (object->*method)(id, info); })
        {
        }

        bool operator==(const EventSubscribeHandler& other) const
        {
            return m_object == other.m_object && m_method == other.m_method;
        }
        explicit operator bool() const { return bool(m_owner); }   // its object still exists
        void operator()(EventId id, const EventInfo& info) const { m_call(id, info); }

    private:
        template<auto method> static inline const char key = 0;

        engine::Weak<engine::Object> m_owner;
        uint64_t m_object;
        const void* m_method;
        std::function<void(EventId, const EventInfo&)> m_call;
    };

    /// How an event travels: as a custom value of the room service.
    struct PhotonEventAdapter final : engine::Object
    {
        EventId eventId;
        engine::Ref<EventInfo> eventInfo;

        static std::vector<uint8_t> SerializeAdapter(const PhotonEventAdapter& adapter);
        static engine::Ref<PhotonEventAdapter> DeserializeAdapter(std::span<const uint8_t> bytes);   // none when bad
    };

    /// The section "dispatcher" of the settings file. Only development builds read it.
    struct DebugSettings
    {
        std::set<EventId> eventsToLog;
        std::string checkSceneName;
        bool showEventSent = true;   // of the events to log; "off" silences them
        bool showSubscriptions = false;
    };
    static const DebugSettings& Debug();

    /// From now on events also come and go through this client's room.
    static void Start(engine::RoomClient& rooms);

    static void Subscribe(EventId id, EventSubscribeHandler handler, int order = NORMAL_PRIORITY);
    static void Unsubscribe(EventId id, const EventSubscribeHandler& handler);
    /// The id of a player counts for ToSpecific only.
    static void Send(EventId id, const EventInfo& info, EventTargetType target, int specificId = 0);
    static void SendLocalEvent(EventId id, const EventInfo& info);
};
}
