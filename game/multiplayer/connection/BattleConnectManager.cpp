/*
 * Follows the connection of a battle from the lobby to its end and decides what each notice of the
 * room client means for the game. Connection notices update m_state, which OnDisconnected reads to
 * tell a wanted end from a loss; a loss arms m_isLossUnanswered until the player has answered the
 * box. Master notices go through TakeOrPassMaster, which keeps the role or gives it to a better
 * player, while newcomers are compared in a routine of their own. The passes run through
 * PassMaster, whose flags keep the role from bouncing between clients. The room properties
 * LastMaster and PreviousMaster carry the history of the role from one master to the next.
 */
#include "game/multiplayer/connection/BattleConnectManager.h"

#include "engine/base/App.h"
#include "engine/base/objects/Creatable.h"
#include "engine/rooms/RoomClient.h"
#include "engine/roomservice/RoomCause.h"
#include "engine/scene/World.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/StaticContainer.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IDevelopmentData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/link/IBattleServer.h"
#include "game/interfaces/data/link/IServerList.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IMatchMaker.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/multiplayer/MasterChooserByScore.h"
#include "game/interfaces/multiplayer/PlayerController.h"
#include "game/interfaces/multiplayer/RoomKey.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/MessageBoxType.h"

using namespace engine;

namespace KV::Disconnect
{
ENGINE_CLASS(BattleConnectManager)

namespace
{
constexpr double quietTimeAfterSwitch = 1;   // seconds in which no newcomer is compared with the master
constexpr double newcomerCheckDelay = 1;
}

void BattleConnectManager::StepStart()
{
    // StepDestroy builds the same Bind values to take these handlers back, so a handler added here
    // for the dispatcher or for App::Quitting needs its counterpart there.
    Dispatcher::Subscribe(EventId::MainTankAppeared, Bind<&BattleConnectManager::OnMainTankAppeared>(this));
    App::Quitting->Add(Bind<&BattleConnectManager::OnQuitting>(this));
    StaticContainer::Listen(StaticType::PlayerListController, *this);
    m_ui->AddSubscriber(*this);
    AddSubscriber(*m_ui);
    AddSubscriber(*m_sceneManager);
}

void BattleConnectManager::StepDestroy()
{
    Dispatcher::Unsubscribe(EventId::MainTankAppeared, Bind<&BattleConnectManager::OnMainTankAppeared>(this));
    App::Quitting->Remove(Bind<&BattleConnectManager::OnQuitting>(this));
    StaticContainer::Leave(StaticType::PlayerListController, *this);
    if (m_ui)
        m_ui->RemoveSubscriber(*this);
    RtmSenderBase::StepDestroy();
}

bool BattleConnectManager::IsEnabled() const { return GameData::options->isReconnectEnabled && !m_rooms->IsOffline(); }

void BattleConnectManager::Reaction(Message message, Params& parameters)
{
    // The payload is read by type, and the box and window events are shared by all boxes, so the
    // type of box or window is tested before anything is done.
    if (message == Message::PlayerConnected)
        OnNewPlayerConnected(*PickByValue<PlayerController>(parameters));
    else if (message == Message::MessageBoxResult &&
        PickByValue<MessageBoxType>(parameters) == MessageBoxType::Disconnect)
        OnDisconnectBoxAnswered();
    else if (message == Message::WindowClosed && PickByValue<KELWindow>(parameters) == KELWindow::MessageBox)
        OnBoxClosed();
}

void BattleConnectManager::OnDisconnectBoxAnswered()
{
    // Cleared first, so that the WindowClosed which follows the answer isn't turned into a second
    // answer by OnBoxClosed.
    m_isLossUnanswered = false;
    // Without the map loader window the answer has no further effect than clearing the flag.
    if (!KELGUI::WindowExists(KELWindow::MapLoader))
        return;
    m_sceneManager->GoToLoadingScene();
    Event(Message::ToHangar);
}

/// Without a connection the battle can't go on, so closing the box by its cross counts as an answer.
void BattleConnectManager::OnBoxClosed()
{
    // If a message box is still open, the player can still answer it. The substitute answer goes
    // out through m_ui, to which this object subscribes, so it comes back through Reaction like a
    // real one.
    if (m_isLossUnanswered && !KELGUI::WindowExists(KELWindow::MessageBox))
        m_ui->Event(Message::MessageBoxResult, {MessageBoxType::Disconnect, false});
}

void BattleConnectManager::OnMainTankAppeared(EventId, const EventInfo&) { m_state = CatcherState::InBattle; }

// Lobby and room

void BattleConnectManager::OnConnected()
{
    m_logger->Verbose("OnConnectedToPhoton");
    m_state = CatcherState::Connected;
}

void BattleConnectManager::OnLobbyEntered()
{
    m_logger->Verbose("OnJoinedLobby");
    SetPing();
}

void BattleConnectManager::OnRoomsChanged()
{
    m_logger->Verbose("OnReceivedRoomListUpdate");
    SetPing();
    Dispatcher::SendLocalEvent(EventId::PhotonRoomListReceived, EventInfo_SimpleEvent());
}

// Publishes the round trip as a player property, one of the factors that MasterChoosePrintDebug
// logs. It is refreshed on entering the lobby and on changes of the room list, so it can be older
// than the present ping.
void BattleConnectManager::SetPing() { m_rooms->Me().properties.Set("ping", m_rooms->RoundTrip()); }

void BattleConnectManager::OnRoomCreated()
{
    m_logger->Verbose("OnCreatedRoom");
    // True marks the master who created the room; TakeOrPassMaster sends false for a role taken
    // over from another player.
    Dispatcher::SendLocalEvent(EventId::NowImMaster, EventInfo_B(true));
    // Starts the history of the role: the next master reads this value as its predecessor.
    m_rooms->CurrentRoom()->SetProperties({{RoomKey::LastMaster, m_rooms->Me().actor}});
    ShowDebugLine(App::IsDevelopment() ? "[master]" : "!");
}

void BattleConnectManager::OnRoomEntered()
{
    m_logger->Verbose("OnJoinedRoom");
    m_state = CatcherState::InRoom;
    m_matchMaker->SetPreviousRoom(m_rooms->CurrentRoom()->Name());
    Dispatcher::SendLocalEvent(EventId::PhotonJoinedRoom, EventInfo_SimpleEvent());
}

/// A first join is refused whenever a room closes or fills up meanwhile, and the battle entry then takes another.
void BattleConnectManager::OnEnterFailed(int, const std::string&)
{
    m_logger->Verbose("OnPhotonJoinRoomFailed");
    m_logger->Error("Room was destroyed while reconnecting");
    if (FirstConnect)
        Dispatcher::SendLocalEvent(EventId::JoinRoomFailed, EventInfo_SimpleEvent());
    else
        ShowDisconnectBox("UI_MB_NoRoomForReconnect", "UI_Quit");
}

void BattleConnectManager::OnPlayerLeft(const RoomPlayer& player)
{
    bool isLocal = player.actor == m_rooms->Me().actor;
    m_logger->Verbose("OnPhotonPlayerDisconnected {0}, local: {1}", player.name, isLocal);
    // The local player's own leaving isn't reported as a disconnected player.
    if (!isLocal)
        Dispatcher::SendLocalEvent(EventId::PlayerDisconnected, EventInfo_I(player.actor));
}

void BattleConnectManager::OnRoomLeft()
{
    m_logger->Verbose("OnLeftRoom");
    ShowDebugLine("");
}

/// Only development builds show the line.
void BattleConnectManager::ShowDebugLine(const std::string& suffix) const
{
    KELGUI::Debug(m_serverList->ShortServerName(), m_developmentData->FullVersionInfo() + suffix);
}

// The end of the connection

void BattleConnectManager::OnConnectFailed(int cause)
{
    m_logger->Warning("Cannot connect to Photon cloud. Returning to hangar.");
    // The name of the cause serves as the text of the box, as the reason for ending the battle and
    // as the event's text.
    ToHangar(NameOf(RoomCause(cause)));
}

void BattleConnectManager::ToHangar(const std::string& disconnectCause)
{
    m_logger->Verbose("ToHangar {0}", disconnectCause);
    ShowDisconnectBox(disconnectCause, "UI_OK");
    // From now on, closing the box by its cross counts as the answer.
    m_isLossUnanswered = true;
    m_battleStatistics->BattleStats().Set("ConnectionFailed", 1);
    m_battleStatistics->BattleStats().Set("PhotonDisconnect", 1);
    RunRoutine(m_battleServer->EndBattle(disconnectCause));
    Dispatcher::SendLocalEvent(EventId::PhotonDisconnectWithCause, EventInfo_S(disconnectCause));
}

void BattleConnectManager::ShowDisconnectBox(const std::string& text, const std::string& button)
{
    Event(Message::MessageBox, {MessageBoxType::Disconnect, "UI_MB_ApplicationErrorTitle", text, button});
}

// Records the loss for the statistics. Telling the game about it is left to OnDisconnected.
void BattleConnectManager::OnConnectionLost(int cause)
{
    m_logger->Verbose("OnConnectionFail");
    m_battleStatistics->BattleStats().Set("PhotonDisconnect", 1);
    Http::Manager::ReportStats("battle", "ConnectionFail",
        {{"tankId", std::to_string(m_profile->CurrentVehicle())}, {"DisconnectCause", NameOf(RoomCause(cause))}});
}

void BattleConnectManager::OnDisconnected()
{
    m_logger->Verbose("OnDisconnectedFromPhoton");
    // A waiting CompareWithNewcomer must not wake up and pass the role on without a connection.
    StopRoutines();
    CancelCalls();
    // A normal end of the battle, a call of ForcedDisconnect and quitting the application are all
    // expected, so no trouble is reported for them.
    if (m_battleController->NormalDisconnect() || m_state == CatcherState::ForcedDisconnect)
        return;
    Dispatcher::SendLocalEvent(
        EventId::PhotonDisconnectWithCause, EventInfo_S("Disconnect due to communication problems"));
    Dispatcher::SendLocalEvent(EventId::TroubleDisconnect, EventInfo_SimpleEvent());
    m_isLossUnanswered = true;
}

void BattleConnectManager::ForcedDisconnect(std::function<void()> callback)
{
    m_logger->Verbose("ForcedDisconnect");
    // Set before disconnecting, so that OnDisconnected finds it even if the notice comes while
    // Disconnect is still running.
    m_state = CatcherState::ForcedDisconnect;
    m_rooms->Disconnect();
    // A callback replaces the usual exit to the hangar. Either one runs at once, without waiting
    // for OnDisconnected.
    if (callback)
        callback();
    else
        m_battleController->ExitToHangarAfterDisconnect();
}

// The master role

void BattleConnectManager::OnMasterChanged(const RoomPlayer& master)
{
    m_lastTimeSwitched = Time().Time();
    // The flag is read and cleared before TakeOrPassMaster, which may set it again through
    // PassMaster. Cleared afterwards, it would lose the new pass, and a returned role would be
    // passed on once more.
    const bool wasPassed = std::exchange(m_isPassUnderway, false);
    // The right side runs only if this client is the new master. The event therefore carries false
    // both when another player has the role and when this client passes it straight on.
    bool isTaken = master.actor == m_rooms->Me().actor && TakeOrPassMaster(wasPassed);
    Dispatcher::SendLocalEvent(EventId::MasterSwitched, EventInfo_B(isTaken));
    if (m_logger->IsLogEnabled())
        ShowDebugLine(App::IsDevelopment() ? "[" + master.name + "]" : "!");
}

/// Returns whether this client keeps the role that it was just given. A returned one could not be passed on, since the
/// other player has left or doesn't respond.
bool BattleConnectManager::TakeOrPassMaster(bool isReturned)
{
    Ref<Room> room = m_rooms->CurrentRoom();
    int lastMaster = room->Properties().Get(RoomKey::LastMaster).Or(-1);
    const int me = m_rooms->Me().actor;
    const bool mustKeep = isReturned || m_matchMaker->HasAvoidedRooms();
    // The choice is an actor number. Keeping the role skips the chooser, which might name the same
    // unresponsive player again.
    const int best = mustKeep ? me : m_chooserMaster->Choose(m_rooms->Players(), m_rooms->Me(), lastMaster);
    if (best != me)
    {
        m_logger->Log("Мне мастера передали, отдаю {0}", m_rooms->Player(best)->name);
        // The room properties stay untouched on this path, so LastMaster goes on naming the last
        // client that really kept the role.
        PassMaster(*m_rooms->Player(best));
        return false;
    }
    // This client may compare itself with newcomers again.
    m_masterSwitched = false;
    // Written from the value read above, before LastMaster is replaced. If the property names
    // actor 3 and actor 5 keeps the role, PreviousMaster becomes 3 and LastMaster 5, and a later
    // HandOverMaster by 5 leaves out 3 if it can.
    room->SetProperties({{RoomKey::PreviousMaster, lastMaster}});
    room->SetProperties({{RoomKey::LastMaster, best}});
    Dispatcher::SendLocalEvent(EventId::NowImMaster, EventInfo_B(false));
    m_logger->Log("Мне мастера передали, я его принял");
    AnnounceMasterSwitch("taked master");
    return true;
}

void BattleConnectManager::HandOverMaster()
{
    std::vector<Ref<RoomPlayer>> others = m_rooms->Players();
    const auto leaveOut = [&](int actor) { std::erase(others, m_rooms->Player(actor)); };
    leaveOut(m_rooms->Me().actor);
    // With actors 1, 2 and 3 in the room, 1 handing over and 2 the previous master, 3 remains. If
    // 2 is the only other player, it stays a candidate.
    if (others.size() > 1)   // the previous master may have handed it over for the same reason
        leaveOut(m_rooms->CurrentRoom()->Properties().Get(RoomKey::PreviousMaster).Or(-1));
    // If the choice yields no player of this room, the role stays here.
    if (const Ref<RoomPlayer> best = m_rooms->Player(m_chooserMaster->Choose(others)))
        PassMaster(*best);
}

void BattleConnectManager::PassMaster(const RoomPlayer& player)
{
    // Both flags are set before the request, since its notice reads the second one. The first
    // keeps newcomers from being compared until this client accepts the role again; the second
    // marks the next master notice as the outcome of this pass.
    m_masterSwitched = m_isPassUnderway = true;
    m_rooms->PassMaster(player.actor);
    AnnounceMasterSwitch("gave master " + player.name);
}

void BattleConnectManager::AnnounceMasterSwitch(const std::string& what)
{
    const RoomPlayer& me = m_rooms->Me();
    // The factors and scores are those of this client, also when the role goes to another player.
    Event(Message::MasterSwitched, {m_chooserMaster->GetFactorsValue(me), m_chooserMaster->GetScores(me), what});
}

void BattleConnectManager::OnNewPlayerConnected(PlayerController& player)
{
    m_logger->Verbose("OnNewPlayerConnected {0}", player.Name());
    if (player.PlayerInfo()->IsMe() || player.PlayerInfo()->IsBot())
        return;
    m_logger->Verbose("CheckOnSwitch {0}", player.Name());
    // A comparison starts only on the master, outside the quiet time after a change of master. A
    // newcomer who arrives within it isn't compared later.
    if (m_rooms->IsMaster() && !m_masterSwitched && !m_matchMaker->HasAvoidedRooms() &&
        Time().Time() - m_lastTimeSwitched >= quietTimeAfterSwitch)
        RunRoutine(CompareWithNewcomer(player));
}

Routine BattleConnectManager::CompareWithNewcomer(Ref<PlayerController> newcomer)
{
    Ref<IUIPlayer> model = newcomer->PlayerInfo();
    m_logger->Log("SetMaster {0}", model->Name());
    co_await Seconds(newcomerCheckDelay);
    // A negative team means that none is assigned yet. The reference in the lambda stays valid,
    // because model lives in the routine's own frame during the wait.
    co_await Until([&model] { return model->Team() >= 0; });

    // Looked up after the waits, because the newcomer may have left the room meanwhile.
    Ref<RoomPlayer> player = m_rooms->Player(model->ID());
    if (!player)
        co_return m_logger->Error("Player with id {0} not found!", model->ID());
    if (!m_rooms->IsMaster())   // the role went to an earlier newcomer meanwhile
        co_return;
    MasterChoosePrintDebug(m_rooms->Me());
    MasterChoosePrintDebug(*player);
    // Any result other than Second leaves the role here, so the newcomer has to be named as the
    // better one.
    if (m_chooserMaster->Choose(m_rooms->Me(), *player) != NET::Master::MasterBest::Second)
        co_return m_logger->Log("Пришел новый игрок: {0}. Оставляю мастера себе", player->name);
    m_logger->Log("Пришел новый игрок: {0}. Передаю мастера eму", player->name);
    PassMaster(*player);
}

void BattleConnectManager::MasterChoosePrintDebug(const RoomPlayer& player) const
{
    ValueList values{player.name};
    // Each factor adds its value and its score, in the order of the placeholders below: {0} is the
    // name, {1} and {2} belong to "gram", {7} and {8} to "deviceType". Another factor needs
    // another pair there.
    for (const char* factor : {"gram", "ram", "ping", "deviceType"})
    {
        values.push_back(player.properties.Get(factor));
        values.push_back(m_chooserMaster->GetScores(factor, player));
    }
    m_logger->Log(Format("player: {0};\ngram: {1}; scores: {2}; \nram: {3}; scores: {4}; \nping: {5}; scores: {6}; "
                         "\ndevice: {7}; scores: {8}",
        values));
}
}
