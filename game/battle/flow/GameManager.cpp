/*
 * Brings the local player from a loaded scene into a running battle and creates the vehicles
 * there. Init starts afresh for each scene and connects; joining a room starts OwnFirstSpawn,
 * which reports the battle, waits until OnStartAnswered sets m_battleOptionsReceived, and then
 * waits for the battle itself. Online, a vehicle is announced as a room event and built by each
 * client that receives it in OnRoomEvent; offline it is built directly.
 */
#include "game/battle/flow/GameManager.h"

#include "engine/base/App.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Services.h"
#include "game/battle/flow/RoomSearch.h"
#include "game/battle/flow/RoomWatch.h"
#include "game/battle/flow/VehicleBuilder.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/ISpawnPoints.h"
#include "game/interfaces/battle/statistics/IStatistics.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IDevelopmentData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/data/UnitClass.h"
#include "game/interfaces/data/link/IBattleServer.h"
#include "game/interfaces/data/maps/MapId.h"
#include "game/interfaces/fx/IMusicDispatcher.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IMaster.h"
#include "game/interfaces/multiplayer/IMatchMaker.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/PlayerController.h"
#include "game/interfaces/multiplayer/Stage.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr int tutorialGroup = 1;

void CreateBattleCamera()
{
    // A scene without the tagged point still gets its camera, placed by a newly made object.
    Ref<SceneObject> point = FindByTag("CameraBehaviourPoint");
    if (!point)
        point = MakeObject("CameraBehaviuorPoint");
    Services::Active().Create("System/CameraBehaviour", {.position = point->Position(), .turn = point->Turn()});
}
}

// The subscriptions and the room search have to exist before StepStart, because Init resets the
// search and may connect at once.
void GameManager::StepCreate()
{
    Dispatcher::Subscribe(EventId::NowImMaster, Bind<&GameManager::OnImMaster>(this), 2);
    Dispatcher::Subscribe(EventId::PhotonJoinedRoom, Bind<&GameManager::OnPhotonJoinedRoom>(this));
    m_roomSearch = Here().Add<RoomSearch>();
}

void GameManager::StepStart()
{
    AddSubscriber(m_ui.TheRef());
    AddSubscriber(m_statistics.TheRef());
    m_sceneManager->AddSubscriber(*this);
    // Covers the scene that is already loaded; later ones reach Init through LoadMapComplete.
    Init();
}

void GameManager::StepActivate() { m_rooms->AddReceiver(*this); }

void GameManager::StepDeactivate()
{
    // The room client may be gone before this object is deactivated.
    if (m_rooms)
        m_rooms->RemoveReceiver(*this);
}

void GameManager::Reaction(Message message, Params& parameters)
{
    if (message != Message::LoadMapComplete)
        return;
    m_logger->Log("Reaction on LoadMapComplete");
    Init();
}

/// Runs for each scene. Nothing of the last battle's entry may act in the next one.
void GameManager::Init()
{
    // An OwnFirstSpawn still waiting from the last scene would otherwise go on and create its
    // camera in this one.
    StopRoutines();
    m_isRoomCreator = m_battleOptionsReceived = false;
    // A scene whose name is no MapId resets the search with the default value.
    m_roomSearch->Reset(Parse<MapId>(engine::Scenes::ActiveName()).value_or(MapId()));
    if (!m_sceneManager->InBattle())
        return;
    AddSubscriber(Services::Project().Get<IMusicDispatcher>());   // bound only once the bundles have loaded
    ConnectToPhoton();
}

void GameManager::Describe(RoomPlayer& me, const IProfile& profile)
{
    constexpr int handheld = 1, desktop = 3;
    // The id keeps players with equal names apart: "Tanker" with id 42 becomes "Tanker#42".
    me.name = Format("{0}#{1}", profile.PlayerName(), profile.ID());
    me.properties.Set("gram", App::GraphicsMemory());
    me.properties.Set("ram", App::DeviceMemory());
    me.properties.Set("deviceType", App::IsTouch() ? handheld : desktop);
}

void GameManager::ConnectToPhoton()
{
    m_logger->Log("[{0} ConnectToPhoton! Offline: {1}; Connected: {2}]", Here().Name, m_rooms->IsOffline(),
        m_rooms->IsConnected());
    Describe(m_rooms->Me(), *m_profile);

    // Offline there is nothing to connect to, so the tutorial room is created straight away.
    if (m_rooms->IsOffline())
    {
        m_matchMaker->CreateRoom(int(MapId::scnb_tutor), tutorialGroup);
        return;
    }
    // Init can run again while a connection is up or under way, which must not be started twice.
    if (m_rooms->State() != RoomState::Disconnected)
        return;
    m_logger->Verbose("ConnectUsingSettings {0}", m_developmentData->PhotonVersion());
    // A failed connection is logged and goes no further, so Init still returns normally.
    try
    {
        m_rooms->Connect(m_developmentData->PhotonVersion());
    }
    catch (const std::exception&)
    {
        m_logger->Error("Photon connection failed!");
    }
}

// In the room

void GameManager::OnImMaster(EventId, const EventInfo& info) { m_isRoomCreator = info.As<EventInfo_B>().bool1; }

void GameManager::OnPhotonJoinedRoom(EventId, const EventInfo&)
{
    m_logger->Log("OnPhotonJoinedRoom");
    // Refreshed first, so that m_timeInRoom isn't taken from an outdated clock.
    m_rooms->RefreshTime();
    m_timeInRoom = m_rooms->Time();
    // After joining again, the routine of the earlier room must not run beside the new one.
    StopRoutine(m_ownFirstSpawnRoutine);
    m_ownFirstSpawnRoutine = RunRoutine(OwnFirstSpawn());
}

Routine GameManager::OwnFirstSpawn()
{
    m_logger->Verbose("OwnFirstSpawn");
    if (m_rooms->IsMaster())
        co_await NextFrame();
    // Only the master client spawns this object, and only if none is found, so a room that already
    // has one gets no second. It belongs to the room rather than to the player who spawned it.
    if (!m_rooms->IsOffline() && m_rooms->IsMaster() && !FindFirst<IMaster>(Inactive::Skip))
    {
        m_logger->Log("Instantiate master object");
        m_rooms->Spawn("System/Static/Master", {}, {}, Owner::Room, {});
    }
    // A player still in the battle tutorial skips both the report and the wait for its answer.
    if (m_profile->BattleTutorialCompleted() && m_rooms->CurrentRoom())
    {
        m_logger->Log("Send start battle to server");
        StartBattleReport(GameData::options->isBotsEnabled);
        // Ends only when the server accepts. A refusal stops the whole routine from
        // OnStartAnswered.
        while (!m_battleOptionsReceived)
            co_await NextFrame();
    }
    // Checked again because the wait above can span many frames.
    if (!m_rooms->CurrentRoom())
        co_return;   // the player has left it, or is told that the connection was lost
    CreateBattleCamera();
    if (m_rooms->IsOffline())
        co_return;
    // The local reference keeps the watch alive while the routine is suspended in it.
    Ref<RoomWatch> watch = Services::Active().Make<RoomWatch>();
    co_await watch->WaitForBattle();
}

void GameManager::StartBattleReport(bool roomWasFulled)
{
    m_logger->Verbose("StartBattleReport");
    // Upgrades and settings are those that SetMainVehicle stored last. The callback holds a
    // reference to this object, which therefore still exists when the answer arrives.
    Services::Active().Get<IBattleServer>()->StartBattle(m_rooms->CurrentRoom(), m_unitUpgrades, m_unitSettings,
        m_isRoomCreator, roomWasFulled, [self = Ref(*this)](bool isAccepted) { self->OnStartAnswered(isAccepted); });
}

void GameManager::OnStartAnswered(bool isAccepted)
{
    m_battleOptionsReceived = isAccepted;
    if (!isAccepted)
    {
        Tell(*m_ui, Message::MessageBox,
            {MessageBoxType::Disconnect, "UI_MB_ApplicationErrorTitle", "UI_MB_StartBattleFailed", "UI_Quit"});
        // Without this the routine would go on polling for options that a refusal doesn't bring.
        return StopRoutine(m_ownFirstSpawnRoutine);
    }
    Ref<Room> room = m_rooms->CurrentRoom();
    // Only the creator opens the room, and only after the server has accepted the battle. The room
    // may have been left before the answer came.
    if (!m_isRoomCreator || !room)
        return;
    room->SetOpen(true);
    if (Ref<IMaster> master = FindFirst<IMaster>(Inactive::Skip))
        master->SetStage(Stage::OpenRoom);
}

// Vehicles

void GameManager::SetMainVehicle(IUnitBattle& vehicle)
{
    m_logger->Log("Try SetMainVehicle as IVehicleBattle in GameManager - '{0}'", vehicle.Name());
    m_unitUpgrades = vehicle.Upgrades();
    // A copy, so later changes to the vehicle's own settings don't alter what is reported at the
    // start.
    m_unitSettings = vehicle.Settings().Clone();
    // Outside a battle the choice is only stored for the next report.
    if (m_sceneManager->InBattle())
        Event(Message::UnitBattleGot,
            {m_rooms->Me().name, &vehicle, vehicle.Picture(), m_mainData->PlayerListInfo().MyTeam(),
                vehicle.UnitClass(), vehicle.ID()});
}

void GameManager::CreateVehicle(PlayerController& player, Ref<TankData> vehicleData, int, int spawnPoint)
{
    if (!vehicleData)
        return m_logger->Error("CreateVehicle() unitData == NULL");
    Ref<SceneObject> point = Services::Active().Get<ISpawnPoints>()->GetPoint(player.Team(), player.ID(), spawnPoint);
    if (m_logger->IsVerboseEnabled())
        m_logger->Verbose("CreateVehicle for {0}, unit {1}, spawn point {2}", player.Name(),
            vehicleData->UnitBattle()->TemplatePath(), point->Position());
    // The view id is drawn once, here, and travels with the event, so that all clients build the
    // vehicle under the same id.
    RaiseVehicleCreation({.viewId = m_rooms->NewViewId(Owner::Me),
        .position = point->Position(),
        .rotation = point->Turn(),
        .data = vehicleData});
}

void GameManager::RaiseVehicleCreation(const VehicleCreation& creation)
{
    // No event goes out offline, so the vehicle is built here with the own actor number as its
    // sender.
    if (m_rooms->IsOffline())
        return BuildVehicle(creation, m_rooms->Me().actor);
    // The sender is among the receivers: his own vehicle, too, is built when the event comes back
    // to OnRoomEvent. A player's vehicle is kept only while he stays, others as long as the room.
    m_rooms->Send(VehicleCreation::EventCode, creation.ToContent(), Receivers::All, 0,
        creation.isPlayer ? Kept::WhileSenderStays : Kept::AsLongAsRoom);
}

void GameManager::OnRoomEvent(const RoomEvent& event)
{
    // Other room events arrive here as well, and a creation may come in when the battle scene is
    // no longer active.
    if (event.code != VehicleCreation::EventCode || !m_sceneManager->InBattle())
        return;
    // Content that can't be read yields no value and builds nothing.
    if (std::optional<VehicleCreation> creation = VehicleCreation::FromContent(event.content))
        BuildVehicle(*creation, event.sender);
    else
        m_logger->Warning("A malformed vehicle creation from player {0} was dropped", event.sender);
}

void GameManager::BuildVehicle(const VehicleCreation& creation, int sender)
{
    // Both parts are needed: this client may also send creations that aren't for a player, and
    // those must not be announced as its own vehicle.
    bool isOwnVehicle = creation.isPlayer && sender == m_rooms->Me().actor;
    Services::Active().Make<VehicleBuilder>(creation, sender)->Build([this, isOwnVehicle](IUnitBehaviour& unit) {
        if (isOwnVehicle)
            RunRoutine(SendEventRoutine(unit));
    });
}

// Takes the reference by value, so that it stays valid while the routine is suspended.
Routine GameManager::SendEventRoutine(Ref<IUnitBehaviour> unit)
{
    m_logger->Log("{0}: SendEventRoutine", unit->Name());
    co_await AfterDrawing();
    // The vehicle may have been destroyed while the frame was being drawn; then nobody is told of
    // it.
    if (unit && !unit->IsDestroyed())
        Event(Message::UnitBattleCreated, {unit});
}
}
