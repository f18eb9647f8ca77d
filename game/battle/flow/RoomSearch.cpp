#include "game/battle/flow/RoomSearch.h"

#include "engine/rooms/RoomClient.h"
#include "engine/roomservice/RoomCause.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Services.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/Clamper.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/maps/MapId.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IConnector.h"
#include "game/interfaces/multiplayer/IMatchMaker.h"
#include "game/interfaces/multiplayer/RoomKey.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/MessageBoxType.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr float longestJoinWait = 4;   // seconds
constexpr float longestWaitForOpening = 5;
constexpr double longestSearch = 20;

float RandomTime() { return Clamper(longestJoinWait).RandomValue(); }

/// A room is hidden once its battle begins, so each of the listed ones is open or about to.
bool IsOfMode(const RoomInfo& room) { return room.properties.Get(RoomKey::Mode) == int(GameData::Mode()); }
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
}

/// Each change in the list of rooms starts the wait anew. But anybody can change it all the time.
void RoomSearch::OnRoomListReceived(EventId, const EventInfo&)
{
    m_logger->Verbose("OnRoomListReceived");
    if (!m_search.IsRunning() || !HasLastedLong())
        Begin();
}

void RoomSearch::Begin()
{
    StopRoutine(m_search);
    m_search = RunRoutine(WaitForRandomTime());
}

bool RoomSearch::HasLastedLong() const { return Time().SceneTime() >= longestSearch; }

/// Players who press Battle together must not all create a room: whoever waits longer finds the first one's.
Routine RoomSearch::WaitForRandomTime()
{
    co_await Seconds(RandomTime());
    if (!HasRoom())
        co_await Seconds(TimeToOwnTurn());
    if (HasRoom() && !HasOpenRoom())
        co_await Seconds(longestWaitForOpening);
    m_rooms->RefreshTime();
    JoinRoom(ChooseRoom());
}

/// In every few seconds of the clock that all share, each player has a moment of his own to open a room. So two friends
/// never do it at once, and the later one sees the other's.
double RoomSearch::TimeToOwnTurn() const
{
    constexpr int turns = 16;
    constexpr double turn = 0.25;   // seconds, in which the others hear of a new room
    constexpr double round = turns * turn;
    const double own = m_profile->ID() % turns * turn;
    return std::fmod(own - std::fmod(m_rooms->Time(), round) + round, round);
}

bool RoomSearch::HasRoom() const { return std::ranges::any_of(m_rooms->Rooms(), IsOfMode); }

/// A new room is closed until the game server has answered its creator.
bool RoomSearch::HasOpenRoom() const
{
    return std::ranges::any_of(m_rooms->Rooms(), [](const RoomInfo& room) { return room.open && IsOfMode(room); });
}

/// Prefers the room that was found in the hangar.
std::string RoomSearch::ChooseRoom()
{
    std::string found = IMatchMaker::SelectedRooms->Get(m_map);
    return !found.empty() && m_matchMaker->CanJoin(found) ? found : SelectRoom();
}

/// Returns an empty name when the matchmaker creates a room instead, or loads the map of another one.
std::string RoomSearch::SelectRoom() { return m_matchMaker->SelectRoom(int(m_map), true, m_mainData->Group()); }

void RoomSearch::JoinRoom(const std::string& name)
{
    m_requestedRoom = name;
    if (name.empty())
        return;
    m_logger->Log("Try to join room '{0}'", name);
    m_rooms->Join(name);
}

/// The room has closed or filled up meanwhile, or the service has no place for one of the player's own.
void RoomSearch::OnJoinRoomFailed(EventId, const EventInfo&)
{
    m_logger->Log("[{0} OnJoinRoomFailed!]", Here().Name);
    if (!m_requestedRoom.empty())
    {
        m_matchMaker->AvoidRoom(m_requestedRoom);
        return JoinRoom(SelectRoom());
    }
    if (!HasLastedLong())
        return Begin();
    Services::Active().Get<IConnector>()->ForcedDisconnect([] {});
    Tell(*m_ui, Message::MessageBox,
        {MessageBoxType::Disconnect, "UI_MB_ApplicationErrorTitle", NameOf(RoomCause::DisconnectByServerUserLimit),
            "UI_Quit"});
}
}
