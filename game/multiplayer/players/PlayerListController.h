/*
 * Declares the controller that takes the battle room from entry to the start of the battle. Its
 * state is tied together by player id: m_listed says who is here, m_earlyPlaces keeps places for
 * those not listed yet, and m_waiting marks who has chosen. StepCreate must run before teams are
 * asked for, and the own player exists only once the room has been entered. From the start of the
 * battle a departure no longer removes anybody, so the code must expect listed players who have
 * left.
 */
#pragma once

#include "game/core/bus/RtmSenderBase.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/multiplayer/players/TeamSelection.h"

namespace KV
{
class IBattleController;
class IGameController;
class IGameManager;
class ILogger;
class IMainData;
class IProfile;
class ISocialSettings;
class ISpawnPoints;
class IStatistics;
class ITaskManager;
class ITeamManager;
class IUI;
// Declared only, which is enough for the return type of MyIdentity. Code that calls it needs
// PlayerData.h.
struct PlayerIdentity;
}

namespace KV::NET
{
/// Keeps the players of the battle room and their two teams. On the master it gives out the teams, waits until
/// everybody has chosen a vehicle and starts the battle.
class PlayerListController final : public RtmSenderBase, public virtual IPlayerListController
{
public:
    bool BattleStarted() const override { return m_battleStarted; }
    int MyKiller() const override { return m_myKillerID; }
    void SetMyKiller(int playerId) override { m_myKillerID = playerId; }
    int MyPlayerID() const override;

    void AddPlayer(PlayerController& controller) override;
    void RemovePlayer(int playerID) override;
    // Empty for an unknown id. PlayerController uses this to see whether a player is listed, both
    // to refuse a second object and to decide about a streamed team.
    engine::Ref<PlayerController> GetPlayerController(int id) const override { return m_listed.Get(id).controller; }
    const Teams& GetTeams() const override { return m_playerListInfo->Teams(); }
    int GetTeamCount(int team) const;
    // Bots are listed at once, without PlayerController's wait for a first state.
    void OnBotConnected(PlayerController& bot) override { AddPlayer(bot); }
    void RefreshMyStat() override;
    bool AreFriends(int player1, int player2) const override;
    void OnMasterSwitched(EventId id, const EventInfo& info) override;
    void DisconnectFor(const std::string& cause);

    void ChooseUnit(int unitID) override;
    void SetMyUnitData(engine::Ref<TankData> data) override;

    bool IsEmpty() const override { return false; }
    KV::StaticType StaticType() const override { return KV::StaticType::PlayerListController; }
    void SaveInstance() override;
    void DeleteInstance() override;

    void Reaction(Message message, engine::Params& parameters) override;
    void OnRoomEntered() override;

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;

private:
    // The model can outlast the network object, because an entry stays here when its player leaves
    // during the battle.
    struct Listed
    {
        engine::Ref<IUIPlayer> player;
        engine::Ref<PlayerController> controller;   // gone once the player has left
    };
    // Says whether ChangeTeam also informs the other clients. AddPlayer passes OnlyHere for a
    // place that the master has already given out.
    enum class Tell
    {
        OnlyHere,
        Everybody,
    };

    std::vector<engine::Ref<ISender>> HeardSenders() const;
    PlayerIdentity MyIdentity() const;
    void OnPlayerDisconnected(EventId id, const EventInfo& info);
    void ListClans() const;
    void TrackMyKiller(const engine::Params& parameters);

    // PlayerListTeams.cpp
    TeamChoice ChooseTeam(const IUIPlayer& player);
    // The old team is noTeam for a player who had none, as for a newcomer or for the own player
    // after a change of master.
    void AssignTeam(const IUIPlayer& player, int oldTeam);
    void ChangeTeam(const IUIPlayer& player, int newTeam, int oldTeam, int spawnPointIndex, Tell tell);
    void OnPlayerTeamChange(EventId id, const EventInfo& info);
    // Takes the model and not an id, since RemovePlayer has already erased the entry from m_listed
    // by then.
    void LeaveTeams(const engine::Ref<IUIPlayer>& player);
    engine::Routine CheckOnTeamBalance();

    // PlayerListReadiness.cpp
    engine::Ref<TankData> MakeMyUnitData(int unitID) const;
    void OnUnitSelect(EventId id, const EventInfo& info);
    // AddPlayer also calls this, for a player whose vehicle was known before it was listed.
    void UnitSelected(IUIPlayer& player, int unitID);
    // Called for each player the master adds and again after a change of master, so it has to cope
    // with repeated calls.
    void StartReadinessCheck();
    engine::Routine CheckPlayersOnReadiness();
    engine::Routine StartTutorialBattle();
    bool IsRoomReady();
    bool HasWaitedLongEnough();
    engine::Routine CheckPlayersOnUnitSpawned();
    void OnUnitsSpawnStart(EventId id, const EventInfo& info);
    void SpawnUnit();
    void OnBattleStart(EventId id, const EventInfo& info);

    // Filled through Fields. OnRoomEntered puts the interface folder in front of it to get the
    // path of the object to spawn.
    std::string m_playerTemplateName;
    // Also listed in Fields, so 20 is only the default.
    float m_longestWaitForMembers = 20;   // seconds, for their choices and again for their vehicles
    double m_secondsWaited = 0;
    TeamSelectStrategy m_strategy = ClanStrategyForTwo;
    // Set in StepCreate. GetTeams dereferences it unchecked, so it must not be called earlier.
    engine::Ref<IPlayerListInfo> m_playerListInfo;
    engine::OrderedMap<int, Listed> m_listed;   // by player id
    /// Team and spawn point that the master gave to members before they were listed here. Their own streams lag behind.
    std::map<int, std::pair<int, int>> m_earlyPlaces;
    // RemovePlayer erases a player from it in the lobby, but not once the battle has started.
    std::set<int> m_waiting;   // the listed players who have chosen a vehicle

    // Empty until the room is entered, then the same object that m_playerListInfo gives out as the
    // own player.
    engine::Ref<IUIPlayer> m_me;
    // Also serves as the sign that the own player has been spawned, which makes a second
    // OnRoomEntered return early.
    engine::Ref<PlayerController> m_myPlayerController;
    engine::Ref<TankData> m_myUnitData;
    std::optional<int> m_earlyChoice;   // a vehicle that was chosen before the room was entered
    // Here -1 means nobody. The value is set when the own vehicle is destroyed and goes back to -1
    // on "Revenge".
    int m_myKillerID = -1;

    bool m_tutorCompleted = false;
    bool m_allyBotSpwnd = false;
    bool m_waitForBattleStart = false;
    bool m_unitsSpawnStarted = false;
    // When true, RemovePlayer only marks a player as gone. PlayerController also sends it along
    // with its Disconnected message.
    bool m_battleStarted = false;

    engine::Injected<IProfile> m_profile;
    engine::Injected<IStatistics> m_statistics;
    engine::Injected<IGameController> m_gameController;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<ISocialSettings> m_socialSettings;
    engine::Injected<ITeamManager> m_teamManager;
    engine::Injected<ITaskManager> m_taskManager;
    engine::Injected<IUI> m_ui;
    engine::Injected<IGameManager> m_gameManager;
    engine::Injected<IBattleController> m_battleController;
    engine::Injected<ISpawnPoints> m_spawnPoints;
    engine::Injected<ILogger> m_logger{"battle"};
};
}
