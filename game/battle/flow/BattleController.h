/*
 * Declares the battle controller, whose methods are divided between BattleController.cpp, with the
 * clock, the vehicles and the end, and BattleControllerEvents.cpp, with most of the event
 * handlers. The two halves meet in the private fields: the handlers switch m_playerInBattle, which
 * lets StepFrame count time, and change the records in m_gameStat, which the end messages carry.
 * StepCreate has to run before the shell pool is asked for, and RegisterMaster before the battle
 * can time out.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/data/GameMode.h"

namespace engine
{
class RoomClient;
}

namespace KV
{
class EventInfo;
class IBattleServer;
class IBattleStatistics;
class IBuffDispatcher;
class IConnector;
class IConsole;
class IConsumableBattle;
class IEffects;
class IGameController;
class IInput;
class ILogger;
class IMainData;
class IMusicDispatcher;
class IProfile;
class ISceneManager;
class IStatistics;
class IUI;
class IUIPlayer;
enum class EventId : int;
enum class StatisticParameter : int;

/// Keeps the battle's vehicles, clock and player records, and applies the events that change them. It also ends the
/// battle: reports it, leaves the room and returns to the hangar. The tutorial's controller extends it.
class BattleController : public NodeSenderBase, public virtual IBattleController
{
public:
    bool BattleEnded() const override { return m_battleEnded; }
    // Can be null, as the injection is optional.
    engine::Ref<KV::Skidmarks> Skidmarks() const override;
    engine::LayerMask HitMask() const override { return m_hitMask; }
    engine::LayerMask TerrainLayerMask() const override { return m_terrainMask; }
    // Dereferences a pointer that StepCreate fills, so it must not be called earlier.
    KV::ShellPoolManager& ShellPoolManager() const override { return *m_shellPoolManager; }
    bool SpectatorMode() const override { return m_spectatorMode; }
    bool IsEnoughPlayers() const override { return m_isEnoughPlayers; }
    void SetIsEnoughPlayers(bool value) override { m_isEnoughPlayers = value; }
    bool NormalDisconnect() const override { return m_normalDisconnect; }
    bool PlayerInBattle() const override;
    bool BattleStarted() const override { return m_battleStarted; }
    // Gives the same flag as BattleStarted. It is not cleared at the end, so BattleEnded has to be
    // asked as well.
    bool BattleIsOn() const override { return m_battleStarted; }
    bool IsTutorial() const override { return false; }
    // Has no effect in this class; a derived controller may give it a meaning.
    void SetBattlePausedFlag(bool value) override {}
    GameMode BattleMode() const { return m_battleMode; }
    void SetBattleMode(GameMode mode) { m_battleMode = mode; }
    bool IsTeamMode() const { return m_battleMode == GameMode::Team; }

    // Until a master is set, the battle timer reads 0, TimeToCloseRoom gives its fixed value and
    // StepFrame sends no Timeout.
    void RegisterMaster(engine::Ref<IMaster> master) override { m_master = master; }
    int TimeRemaining() const override;
    float TimeInBattleHost() const override { return m_timeInBattleHost; }
    float TimeInBattlePhoton() const override;
    float TimeAfterStartBattlePhoton() const override;
    int TimeToCloseRoom() const override;

    engine::OrderedMap<int, engine::Ref<PlayerStat>>& GameStat() override { return m_gameStat; }
    const engine::OrderedMap<int, engine::Ref<TankData>>& UnitsData() const override { return m_unitsData; }
    // Replaces this map alone: m_units keeps its entries and no UnitLoaded is sent. The same holds
    // for SetUnits, so a caller has to keep the keys of both in step.
    void SetUnitsData(engine::OrderedMap<int, engine::Ref<TankData>> data) override { m_unitsData = std::move(data); }
    const engine::OrderedMap<int, engine::Ref<IUnitBehaviour>>& Units() const override { return m_units; }
    void SetUnits(engine::OrderedMap<int, engine::Ref<IUnitBehaviour>> units) override { m_units = std::move(units); }
    engine::Ref<IUnitBehaviour> CurrentUnit() const override { return m_myVehicle; }
    std::vector<engine::Ref<IUnitBehaviour>> GetUnitsByTeam(int team) const override;
    // The result has to be tested, since RemoveUnit leaves a null under the id.
    engine::Ref<IUnitBehaviour> GetUnitByPlayerID(int playerId) const override { return m_units.Get(playerId); }
    void SetMainVehicle(engine::Ref<IUnitBehaviour> vehicle) override;
    void AddUnit(int playerID, IUnitBehaviour& unit) override;
    void RemoveUnit(int playerID);
    void ForgetPlayerData(int playerId);
    void AddActiveAbility(IConsumable& consumable) override;
    void RemoveActiveAbility(IConsumable& consumable) override;

    void EndBattle(EndBattleCause cause, bool layoutRequest) override;
    void ExitToHangar(bool normalExit) override;
    // Does the scene change alone, with neither a report nor a disconnect, and does not look at
    // m_exited. ExitToHangar is the complete way out.
    void ExitToHangarAfterDisconnect() override;
    void DisconnectAndShow();
    void ShowRoomInfo() const;

    void Reaction(Message message, engine::Params& parameters) override;
    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;
    void StepFrame() override;
    void StepDestroy() override;

private:
    void CountTime();
    void UpdateAbilities();

    void OnBattleStart(EventId id, const EventInfo& info);
    void OnMainTankAppeared(EventId id, const EventInfo& info);
    void OnUnitTakesDamage(EventId id, const EventInfo& info);
    void OnUnitHealthChange(EventId id, const EventInfo& info);
    void OnUnitKilled(EventId id, const EventInfo& info);
    void OnTankLeftTheGame(EventId id, const EventInfo& info);
    void OnTroubleDisconnect(EventId id, const EventInfo& info);
    void OnApplicationPaused();

    void CreditKill(const IUIPlayer& attacker, const IUIPlayer& victim);
    void CountForPlayer(int playerId, StatisticParameter parameter, int amount);
    engine::Routine RespawnCountdown();
    void ReportEnd(const std::string& cause);
    void ShowOwnEnd(bool layoutRequest);

    engine::LayerMask m_hitMask;
    engine::LayerMask m_terrainMask;
    GameMode m_battleMode = GameMode::Unknown;
    float m_battleDuration = 0;   // seconds; infinite before the battle tutorial is completed
    // The sum of this device's frame times while connected to the battle.
    float m_timeInBattleHost = 0;
    // The sum of differences of the room's clock, which includes gaps that the frame times miss.
    float m_timeInBattlePhoton = 0;
    // Empty until the first CountTime, so that the first difference is 0 and not the whole room
    // time.
    std::optional<double> m_previousPhotonTime;
    // True from OnMainTankAppeared until the player's vehicle is killed or EndBattle runs.
    // PlayerInBattle() is wider and is what the clock uses.
    bool m_playerInBattle = false;
    bool m_spectatorMode = false;
    bool m_battleStarted = false;
    // Written by ReportEnd only, where it also guards against a second server report.
    bool m_battleEnded = false;
    bool m_exited = false;
    bool m_isEnoughPlayers = false;
    // Carries no meaning before the end; EndBattle sets it from the cause, and a later
    // ExitToHangar overwrites it.
    bool m_normalDisconnect = false;
    // Keyed by player id, like the two maps below. Values may be null after RemoveUnit.
    engine::OrderedMap<int, engine::Ref<IUnitBehaviour>> m_units;
    engine::OrderedMap<int, engine::Ref<TankData>> m_unitsData;
    // This class changes and removes records but adds none; GameStat() hands out the map itself
    // for that.
    engine::OrderedMap<int, engine::Ref<PlayerStat>> m_gameStat;
    // Not cleared by the vehicle's death, because RespawnCountdown still needs it to remove the
    // wreck.
    engine::Ref<IUnitBehaviour> m_myVehicle;
    // In the order of adding, without duplicates; UpdateAbilities goes through it from the end.
    std::vector<engine::Ref<IConsumableBattle>> m_activeAbilities;
    engine::Ref<IMaster> m_master;
    engine::Ref<KV::ShellPoolManager> m_shellPoolManager;

    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IStatistics> m_statistics;
    engine::Injected<IGameController> m_gameController;
    engine::Injected<IProfile> m_profile;
    engine::Injected<IConsole> m_console;
    engine::Injected<IMusicDispatcher> m_musicDispatcher;
    engine::Injected<IBattleStatistics> m_battleStatistics;
    engine::Injected<IInput> m_input;
    engine::Injected<IUI> m_ui;
    engine::Injected<IBattleServer> m_battleServer;
    engine::Injected<IEffects> m_effects;
    engine::Injected<IConnector> m_connector;
    engine::Injected<IBuffDispatcher> m_buffDispatcher;
    engine::Injected<KV::Skidmarks> m_skidmarks{engine::Optional};
    engine::Injected<engine::RoomClient> m_rooms;
    engine::Injected<ILogger> m_logger{"battle"};
};
}
