#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"

namespace engine
{
class RoomClient;
}

namespace KV
{
class EventInfo;
class ILogger;
class IMainData;
class IMatchMaker;
class IUI;
enum class EventId : int;
enum class MapId : int;

/// Brings the player into a room, or has the matchmaker open one. It starts when the room service lists its rooms. A
/// room of the loaded map comes first.
class RoomSearch final : public engine::Component
{
public:
    /// Forgets the last battle's search.
    void Reset(MapId map);

    void StepCreate() override;

private:
    void OnRoomListReceived(EventId id, const EventInfo& info);
    void Begin(double delay);
    engine::Routine EnterRoom(double delay);
    bool IsAboutToOpen(const std::string& name) const;
    std::string ChooseRoom();
    void OnJoinRoomFailed(EventId id, const EventInfo& info);
    void OnOwnRoomRefused();
    void GiveUp();

    MapId m_map = {};
    std::string m_requestedRoom;   // empty: one of the player's own
    std::optional<double> m_refusedSince;   // the first refusal of one of his own
    engine::Run m_search;

    engine::Injected<IMainData> m_mainData;
    engine::Injected<IMatchMaker> m_matchMaker;
    engine::Injected<IUI> m_ui;
    engine::Injected<engine::RoomClient> m_rooms;
    engine::Injected<ILogger> m_logger{"battle"};
};
}
