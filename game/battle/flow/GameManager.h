#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/rooms/RoomEvent.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/battle/IGameManager.h"

namespace engine
{
class RoomClient;
struct RoomPlayer;
}

namespace KV
{
class EventInfo;
class IDevelopmentData;
class ILogger;
class IMainData;
class IMatchMaker;
class IProfile;
class ISceneManager;
class IStatistics;
class IUI;
class IUnitBehaviour;
class RoomSearch;
class Settings;
class VehicleUpgrades;
enum class EventId : int;

/// Brings the player into a battle: connects to the room service, where RoomSearch finds a room, reports the start to
/// the game server and builds every vehicle that a client creates. GameController leads through the battle itself.
class GameManager final : public NodeSenderBase, public virtual IGameManager, public virtual engine::IRoomEventReceiver
{
public:
    /// Sets the name that the room shows, and the device's figures by which the room's master is chosen.
    static void Describe(engine::RoomPlayer& me, const IProfile& profile);

    double TimeInRoom() const override { return m_timeInRoom; }
    bool BattleOptionsReceived() const override { return m_battleOptionsReceived; }
    void SetBattleOptionsReceived(bool value) override { m_battleOptionsReceived = value; }
    void ConnectToPhoton() override;
    void SetMainVehicle(IUnitBattle& vehicle) override;
    void CreateVehicle(PlayerController& player, engine::Ref<TankData> vehicleData, int id, int spawnPoint) override;
    void RaiseVehicleCreation(const VehicleCreation& creation) override;

    void OnRoomEvent(const engine::RoomEvent& event) override;
    void Reaction(Message message, engine::Params& parameters) override;
    void StepCreate() override;
    void StepStart() override;
    void StepActivate() override;
    void StepDeactivate() override;

private:
    void Init();

    // In the room
    void OnImMaster(EventId id, const EventInfo& info);
    void OnPhotonJoinedRoom(EventId id, const EventInfo& info);
    engine::Routine OwnFirstSpawn();
    void StartBattleReport(bool roomWasFulled);
    void OnStartAnswered(bool isAccepted);

    void BuildVehicle(const VehicleCreation& creation, int sender);
    engine::Routine SendEventRoutine(engine::Ref<IUnitBehaviour> unit);

    engine::Ref<VehicleUpgrades> m_unitUpgrades;   // these two are those of the chosen vehicle
    engine::Ref<Settings> m_unitSettings;
    engine::Ref<RoomSearch> m_roomSearch;
    double m_timeInRoom = -1;
    bool m_isRoomCreator = false;
    bool m_battleOptionsReceived = false;
    engine::Run m_ownFirstSpawnRoutine;

    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IStatistics> m_statistics;
    engine::Injected<IMatchMaker> m_matchMaker;
    engine::Injected<IProfile> m_profile;
    engine::Injected<IDevelopmentData> m_developmentData;
    engine::Injected<IUI> m_ui;
    engine::Injected<engine::RoomClient> m_rooms;
    engine::Injected<ILogger> m_logger{"battle"};
};
}
