/*
 * Guides the local player from the first choice of a car to the end window. Messages, kill events
 * and a check in each frame drive it, and whatever ends a begun battle goes through EndBattle,
 * whose routine waits, settles the result and reports it.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/battle/IGameController.h"

namespace engine
{
class RoomClient;
}

namespace KV
{
class EventInfo;
class IAppsFlyerImpl;
class IBattleController;
class IBattleServer;
class IBattleStatistics;
class IBattleTutorial;
class IConsole;
class IGameManager;
class IInput;
class ILogger;
class IMainData;
class IMusicDispatcher;
class IPlayerListController;
class IProfile;
class ISceneManager;
class IStatistics;
class ITeamManager;
class IUI;
class IUIPlayer;
struct BattleOutcome;
enum class EventId : int;

/// Leads the player through a battle: lets him choose each vehicle, announces kills, and decides when the battle is
/// over and who has won. BattleController then ends it.
class GameController final : public NodeSenderBase, public virtual IGameController
{
public:
    // Does nothing once the battle has ended. Otherwise the window may open frames later, as
    // WaitForTeam needs a room and a team first.
    void RequestUnitSelection(WindowShowCause cause) override;

    void Reaction(Message message, engine::Params& parameters) override;
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepFrame() override;
    void StepDestroy() override;

private:
    void OnButton(const engine::Params& parameters);
    void OnMessageBoxResult(const engine::Params& parameters);
    static void LeaveUnbegunBattle();
    void GiveBaseBuff(int team, int buffId);

    engine::Routine WaitForTeam(WindowShowCause cause);
    void ShowUnitSelection(WindowShowCause cause);
    engine::Routine AutoChoose(int unitId);

    void OnUnitKilled(EventId id, const EventInfo& info);
    void AnnounceKill(int victimId, int attackerId);

    void CheckOnDefeat();
    // If neither team can fight, the one checked first loses: team 1, unless the own player is
    // late with his next car.
    void CheckOnDefeatOfTeams(const std::vector<engine::Ref<IUIPlayer>>& fighting);
    bool CanFight(const IUIPlayer& player);
    // The first call wins and later ones only log a warning. The battle is marked as ended at
    // once, before the result is known.
    void EndBattle(std::optional<BattleOutcome> decided);   // none: the most damage wins
    engine::Routine EndBattleRoutine(std::optional<BattleOutcome> decided);
    BattleOutcome OutcomeByDamage() const;

    // The window is told one second less, so 10 shows as 9.
    int m_timerAutoChoose = 10;   // seconds
    engine::Run m_autoChooseRoutine;
    // Set when CanFight first sees a player without a car and erased when he has one again.
    // Without a car since 100, he is out at 130.
    std::map<int, double> m_withoutCarSince;   // by player id
    bool m_isEnding = false;

    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IConsole> m_console;
    engine::Injected<IBattleServer> m_battleServer;
    engine::Injected<IStatistics> m_statistics;
    engine::Injected<IInput> m_input;
    engine::Injected<IProfile> m_profile;
    engine::Injected<ITeamManager> m_teamManager;
    engine::Injected<IMusicDispatcher> m_musicDispatcher;
    engine::Injected<IBattleStatistics> m_battleStatistics;
    engine::Injected<IUI> m_ui;
    engine::Injected<IGameManager> m_gameManager;
    engine::Injected<IBattleController> m_battleController;
    engine::Injected<IPlayerListController> m_playerListController;
    engine::Injected<IBattleTutorial> m_battleTutorial{engine::Optional};
    // If absent, the battle is neither reported nor added to the profile's count.
    engine::Injected<IAppsFlyerImpl> m_attribution{engine::Optional};
    engine::Injected<engine::RoomClient> m_rooms;
    engine::Injected<ILogger> m_logger{"battle"};
};
}
