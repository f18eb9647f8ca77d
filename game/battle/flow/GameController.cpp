#include "game/battle/flow/GameController.h"

#include "engine/input/Keyboard.h"
#include "engine/resources/Fields.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Services.h"
#include "game/battle/flow/BattleOutcome.h"
#include "game/battle/flow/EndBattle.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/PickByName.h"
#include "game/core/bus/StaticContainer.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/ads/IAppsFlyerImpl.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/IGameManager.h"
#include "game/interfaces/battle/ITeamManager.h"
#include "game/interfaces/battle/buffs/IBuffController.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/battle/statistics/IStatistics.h"
#include "game/interfaces/bots/IBotDispatcher.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/link/IBattleServer.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/data/maps/MapType.h"
#include "game/interfaces/devtools/IConsole.h"
#include "game/interfaces/fx/IMusicDispatcher.h"
#include "game/interfaces/fx/VoiceEventKey.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IConnector.h"
#include "game/interfaces/multiplayer/IMatchMaker.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/progression/tutorial/IBattleTutorial.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/ui/WindowShowCause.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/ButtonMode.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/InputSender.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr float endDelay = 2;   // seconds from the decision to the end window
constexpr double longestChoice = 30;   // seconds from the loss of a car to the next one, which is chosen after 13
constexpr std::nullopt_t byDamage = std::nullopt;   // the result is taken after that delay, so the last hit counts
}

void GameController::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("timerAutoChoose", m_timerAutoChoose);
}

void GameController::StepStart()
{
    for (const Ref<ISender>& sender :
        std::vector<Ref<ISender>>{m_gameManager.TheRef(), m_ui.TheRef(), m_input.TheRef(), m_console.TheRef()})
        sender->AddSubscriber(*this);
    for (const Ref<ISubscriber>& subscriber :
        std::vector<Ref<ISubscriber>>{m_ui.TheRef(), m_playerListController.TheRef(), m_teamManager.TheRef(),
            m_battleStatistics.TheRef(), m_musicDispatcher.TheRef(), m_battleServer.TheRef(), m_statistics.TheRef(),
            m_mainData.TheRef(), m_input.TheRef(), *IBotDispatcher::Instance})
        if (subscriber)
            AddSubscriber(subscriber);
    Dispatcher::Subscribe(EventId::UnitKilled, Bind<&GameController::OnUnitKilled>(this), 1);
    RequestUnitSelection(WindowShowCause::UnitSelectionFirst);
}

/// Some lose without a kill: they leave while they choose a car, or never choose one. And that a wrecked car was the
/// last one is heard only after the kill.
void GameController::StepFrame() { CheckOnDefeat(); }

void GameController::StepDestroy()
{
    Dispatcher::Unsubscribe(EventId::UnitKilled, Bind<&GameController::OnUnitKilled>(this));
}

void GameController::Reaction(Message message, Params& parameters)
{
    switch (message)
    {
    case Message::Button:
        return OnButton(parameters);
    case Message::UnitBattleSelected:
        return StopRoutine(m_autoChooseRoutine);
    case Message::CapturedBase:
        return GiveBaseBuff(PickByName<Message::CapturedBase, int>(parameters, "team"),
            PickByName<Message::CapturedBase, int>(parameters, "buffId"));
    case Message::MessageBoxResult:
        return OnMessageBoxResult(parameters);
    case Message::QuitToHangar:
        return m_battleController->ExitToHangarAfterDisconnect();
    case Message::Timeout:
        return EndBattle(byDamage);
    default:
        return;
    }
}

void GameController::OnButton(const Params& parameters)
{
    ButtonKey key = PickByValue<ButtonKey>(parameters);
    ButtonMode mode = PickByValue<ButtonMode>(parameters);
    if (PickByValue<InputSender>(parameters) == InputSender::UI)
        return;   // the interface itself has told it already
    if (key == ButtonKey::Tab && mode == ButtonMode::Down && m_battleController->BattleStarted() &&
        !Keyboard::WantsText() &&   // the table would close the chat, and the line being typed with it
        !KELGUI::WindowExists(KELWindow::MessageBox))
        RequestUnitSelection(WindowShowCause::UserInput);
}

void GameController::OnMessageBoxResult(const Params& parameters)
{
    MessageBoxType type = PickByValue<MessageBoxType>(parameters);
    const bool hasBegun = m_playerListController->BattleStarted() && m_battleServer->BattleID() >= 0;
    if (type == MessageBoxType::Disconnect && !hasBegun)
        return LeaveUnbegunBattle();
    if (type == MessageBoxType::Disconnect)
        return EndBattle(BattleOutcome::BrokenOff());
    if (type != MessageBoxType::QuitToHangar || !PickByValue<bool>(parameters))
        return;
    if (m_sceneManager->CurrentMap()->MapType() == MapType::Tutorial)
        m_battleTutorial->Skip(true);
    else if (!m_playerListController->BattleStarted())
        LeaveUnbegunBattle();
    else
        EndBattle(BattleOutcome::Left());
}

/// What never began has no result. The player may come back: his friends may still be waiting in the room.
void GameController::LeaveUnbegunBattle()
{
    Services::Active().Get<IMatchMaker>()->SetPreviousRoom("");
    Services::Active().Get<IConnector>()->ForcedDisconnect({});
}

/// Each client gives the buff to the vehicles that it drives.
void GameController::GiveBaseBuff(int team, int buffId)
{
    if (buffId < 0)
        return;
    for (const Ref<IUnitBehaviour>& unit : m_battleController->GetUnitsByTeam(team))
    {
        if (!unit->IsMineForEvents())
            continue;
        m_logger->Log("Apply buff with id {0} to my unit", buffId);
        int owner = unit->OwnerID();
        unit->BuffController()->BuffDispatcher().AddBuff(unit->BuffController(), owner, buffId, 0, false, false);
        Dispatcher::Send(EventId::StartBuff, EventInfo_U({owner, owner, buffId, 0}), EventTargetType::ToOthers);
    }
}

// The choice of a vehicle

void GameController::RequestUnitSelection(WindowShowCause cause)
{
    m_logger->Log("Request unit selection");
    if (m_mainData->BattleEnded())
        return m_logger->Log("Abort selection because of m_mainData.BattleEnded");
    RunRoutine(WaitForTeam(cause));
}

Routine GameController::WaitForTeam(WindowShowCause cause)
{
    m_logger->Verbose("Wait for team from IPlayerListInfo");
    while (!m_rooms->CurrentRoom() || m_mainData->PlayerListInfo().MyTeam() < 0)
        co_await NextFrame();
    m_logger->Verbose("Request unit selection after wait. Cause {0}", cause);
    if (cause == WindowShowCause::UserInput && !m_profile->BattleTutorialCompleted())
        m_logger->Log("Abort selection because battle tutor not completed");
    else if (cause == WindowShowCause::BattleEnd)
        m_logger->Log("Abort selection because BattleEnd");
    else
        ShowUnitSelection(cause);
}

void GameController::ShowUnitSelection(WindowShowCause cause)
{
    std::vector<Ref<IUIUnit>> units;
    for (const Ref<IUnitHangar>& unit : m_mainData->HangarUnits())
        if (unit->Status() == Status::Bought)
            units.push_back(unit.As<IUIUnit>());
    if (!m_profile->BattleTutorialCompleted())
    {
        m_logger->Log("Auto choose first unit, because battle tutor is not completed");
        return Event(Message::UnitBattleSelected, {units.at(0)->ID()});
    }

    m_playerListController->RefreshMyStat();
    int secondsShown = m_mainData->HasAliveUnits() ? m_timerAutoChoose - 1 : -1;
    Event(Message::LayoutRequest,
        {KELWindow::UnitSelection, units, cause, secondsShown, !m_battleController->CurrentUnit()});

    bool mustChoose = cause == WindowShowCause::UnitSelection || cause == WindowShowCause::UnitSelectionFirst;
    auto first = std::ranges::find_if(units, [](const Ref<IUIUnit>& unit) { return !unit->IsDestroyed(); });
    if (mustChoose && first != units.end())
        m_autoChooseRoutine = RunRoutine(AutoChoose((*first)->ID()));
}

Routine GameController::AutoChoose(int unitId)
{
    co_await Seconds(m_timerAutoChoose);
    if (!m_mainData->BattleEnded())
        Event(Message::UnitBattleSelected, {unitId});
}

// Kills

void GameController::OnUnitKilled(EventId, const EventInfo& info)
{
    CheckOnDefeat();
    AnnounceKill(info.As<EventInfo_II>().int1, info.As<EventInfo_II>().int2);
}

/// The attacker's vehicle may be gone already: two can wreck each other.
void GameController::AnnounceKill(int victimId, int attackerId)
{
    Ref<IUnitBehaviour> victim = m_battleController->GetUnitByPlayerID(victimId);
    if (!victim)
        return m_logger->Error("Victim '{0}' is null!", victimId);
    if (attackerId == victimId)
        return Event(Message::Drown, {nullptr, victim, victim->Team()});
    Ref<IUIPlayer> attacker = m_mainData->PlayerListInfo().GetPlayer(attackerId);
    if (!attacker)
        return Event(Message::Destroy, {victim, victim, victim->Team(), victimId});

    Params kill{m_battleController->GetUnitByPlayerID(attackerId), victim, attacker->Team(), attackerId};
    if (victimId == m_playerListController->MyKiller() && attacker->IsMe())
        kill.push_back("Revenge");
    Event(Message::Destroy, kill);
}

// The end

/// A team loses when none of its players can fight. A free-for-all battle ends when nobody who can has an enemy left:
/// members of one clan spare each other there.
void GameController::CheckOnDefeat()
{
    if (m_mainData->BattleEnded() || !m_rooms->CurrentRoom() || !m_playerListController->BattleStarted() ||
        !m_profile->BattleTutorialCompleted() || m_battleController->Units().IsEmpty())
        return;

    size_t players = 0;
    std::vector<Ref<IUIPlayer>> fighting;
    for (const auto& [team, members] : m_playerListController->GetTeams())
    {
        players += members.size();
        std::ranges::copy_if(
            members, std::back_inserter(fighting), [this](const Ref<IUIPlayer>& player) { return CanFight(*player); });
    }
    if (fighting.size() == players)
        return;   // nobody has been beaten, though there may be no opponent

    const auto isFriend = [&](const Ref<IUIPlayer>& player) {
        return m_playerListController->AreFriends(player->ID(), fighting.front()->ID());
    };
    if (!GameData::IsTeamMode())
    {
        if (std::ranges::all_of(fighting, isFriend))
            EndBattle(byDamage);
    }
    else
        CheckOnDefeatOfTeams(fighting);
}

/// Whoever was late with his next car has lost, though the winner has left since then.
void GameController::CheckOnDefeatOfTeams(const std::vector<Ref<IUIPlayer>>& fighting)
{
    const IUIPlayer& me = *m_mainData->PlayerListInfo().MyPlayer();
    const bool isLate = me.HasCarsLeft() && !CanFight(me);
    const int checkedFirst = isLate ? me.Team() : 1;
    for (int team : {checkedFirst, 1 - checkedFirst})
        if (std::ranges::count(fighting, team, &IUIPlayer::Team) == 0)
            return EndBattle(BattleOutcome::WonBy(1 - team, me.Team()));
}

/// Who has just lost a car may be choosing the next one. A client could claim for ever that it has cars left.
bool GameController::CanFight(const IUIPlayer& player)
{
    if (player.CurrentUnit() && !player.IsDestroyed())
    {
        m_withoutCarSince.erase(player.ID());
        return true;
    }
    // The own time goes on while the game hangs, since the others have counted it, too. What they did meanwhile arrives
    // late, so theirs stands still.
    const double now = player.IsMe() ? Time().RealTimeWithSleep() : Time().SceneTime();
    const double since = m_withoutCarSince.try_emplace(player.ID(), now).first->second;
    return player.HasCarsLeft() && !player.IsLeave() && now - since < longestChoice;
}

void GameController::EndBattle(std::optional<BattleOutcome> decided)
{
    if (m_isEnding)
        return m_logger->Warning("EndBattleRoutine already exists");
    if (m_mainData->BattleEnded())
        return m_logger->Warning("Battle already ended");
    m_isEnding = true;
    m_mainData->SetBattleEnded(true);
    m_playerListController->RefreshMyStat();   // the others' results show what reaches them before the connection ends
    RunRoutine(EndBattleRoutine(decided));
}

Routine GameController::EndBattleRoutine(std::optional<BattleOutcome> decided)
{
    constexpr bool isCaptured = false;   // a capture doesn't end a battle
    co_await Seconds(endDelay);
    if (m_battleController->BattleEnded())
        co_return;   // the application was paused meanwhile
    const BattleOutcome outcome = decided ? *decided : OutcomeByDamage();
    Event(Message::PrepareToEndBattle, {outcome.result, isCaptured, m_battleController->GameStat()});
    if (m_attribution)
    {
        m_attribution->TrackBattleComplete(m_profile->ID(), m_profile->BattleAmount());
        m_profile->SetBattleAmount(m_profile->BattleAmount() + 1);
    }
    m_battleController->EndBattle(outcome.Cause(), true);

    const IPlayerListInfo& players = m_mainData->PlayerListInfo();
    Ref<KV::EndBattle> record = New<KV::EndBattle>(outcome.result, players.Pedestal(), players.MyPlayer());
    record->SetReason(outcome.reason, outcome.damage);
    Event(Message::LayoutRequest, {KELWindow::EndBattle, record});
    if (outcome.result != BattleResult::None)
        StaticContainer::Instance().Event(Message::VoiceRequest,
            {outcome.result == BattleResult::Victory ? VoiceEventKey::Victory : VoiceEventKey::Defeat});
}

BattleOutcome GameController::OutcomeByDamage() const
{
    return GameData::IsTeamMode()
        ? BattleOutcome::ByDamageOfTeams(m_mainData->PlayerListInfo().MyTeam())
        : BattleOutcome::ByDamageOfPlayers(m_playerListController->MyPlayerID(), m_battleController->GameStat());
}
}
