#include "game/battle/flow/RoomSearch.h"

#include "engine/rooms/RoomClient.h"
#include "engine/roomservice/RoomCause.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Services.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/maps/MapId.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IConnector.h"
#include "game/interfaces/multiplayer/IMatchMaker.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/MessageBoxType.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr double longestWaitForOpening = 5;   // seconds
constexpr double longestSearch = 20;
constexpr double pause = 2;   // before the next try to open a room
}

void RoomSearch::StepCreate()
{
    Dispatcher::Subscribe(EventId::PhotonRoomListReceived, Bind<&RoomSearch::OnRoomListReceived>(this));
    Dispatcher::Subscribe(EventId::JoinRoomFailed, Bind<&RoomSearch::OnJoinRoomFailed>(this));
}

void RoomSearch::Reset(MapId map)
{
    StopRoutine(m_search);
    m_map = map;
    m_refusedSince.reset();
}

void RoomSearch::OnRoomListReceived(EventId, const EventInfo&)
{
    m_logger->Verbose("OnRoomListReceived");
    if (!m_search.IsRunning())
        Begin(0);
}

void RoomSearch::Begin(double delay)
{
    StopRoutine(m_search);
    m_search = RunRoutine(EnterRoom(delay));
}

/// A new room is closed until the game server has answered its creator.
Routine RoomSearch::EnterRoom(double delay)
{
    co_await Seconds(delay);
    m_rooms->RefreshTime();
    m_requestedRoom = ChooseRoom();
    if (m_requestedRoom.empty())
        co_return;
    m_logger->Log("Try to join room '{0}'", m_requestedRoom);
    const double end = Time().Time() + longestWaitForOpening;
    co_await Until([=, this] { return !IsAboutToOpen(m_requestedRoom) || Time().Time() >= end; });
    m_rooms->Join(m_requestedRoom);
}

bool RoomSearch::IsAboutToOpen(const std::string& name) const
{
    return std::ranges::any_of(m_rooms->Rooms(), [&](const RoomInfo& room) { return room.name == name && !room.open; });
}

/// Prefers the room that was found in the hangar. The name is empty when the matchmaker creates a room instead, or
/// loads the map of another one.
std::string RoomSearch::ChooseRoom()
{
    std::string found = IMatchMaker::SelectedRooms->Get(m_map);
    return m_matchMaker->CanJoin(found) ? found : m_matchMaker->SelectRoom(int(m_map), true, m_mainData->Group());
}

void RoomSearch::OnJoinRoomFailed(EventId, const EventInfo&)
{
    m_logger->Log("[{0} OnJoinRoomFailed!]", Here().Name);
    if (m_requestedRoom.empty())
        return OnOwnRoomRefused();
    m_matchMaker->AvoidRoom(m_requestedRoom);   // it has closed or filled up meanwhile
    Begin(0);
}

/// Mostly somebody was faster, and his room is there now. If not, the service has no place for another.
void RoomSearch::OnOwnRoomRefused()
{
    const double now = Time().Time();
    if (!m_refusedSince)
    {
        m_refusedSince = now;
        Begin(0);
    }
    else if (now - *m_refusedSince < longestSearch)
        Begin(pause);
    else
        GiveUp();
}

void RoomSearch::GiveUp()
{
    Services::Active().Get<IConnector>()->ForcedDisconnect([] {});
    Tell(*m_ui, Message::MessageBox,
        {MessageBoxType::Disconnect, "UI_MB_ApplicationErrorTitle", NameOf(RoomCause::DisconnectByServerUserLimit),
            "UI_Quit"});
}
}
