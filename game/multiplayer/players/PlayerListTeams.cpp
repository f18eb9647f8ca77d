// How the player list gives out, changes and balances the teams.
#include "game/multiplayer/players/PlayerListController.h"

#include "engine/rooms/RoomClient.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/battle/ISpawnPoints.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/multiplayer/PlayerController.h"
#include "game/interfaces/ui/KELDebug.h"

using namespace engine;

namespace KV::NET
{
namespace
{
constexpr int anySpawnPoint = -1;
constexpr double balancePassInterval = 0.15;   // seconds
// Below this the bigger team is left as it is: 2 against 0 stays so.
constexpr int smallestTeamToBalance = 3;
}

int PlayerListController::GetTeamCount(int team) const
{
    if (const IPlayerListInfo::Players* players = GetTeams().Find(team))
        return int(players->size());
    m_logger->Error("Не может быть команды {0}", team);
    return 0;
}

/// In the tutorial battle the player and the first bot stand against all others.
TeamChoice PlayerListController::ChooseTeam(const IUIPlayer& player)
{
    if (m_tutorCompleted)
        return m_strategy(GetTeams(), player);
    // The own player is tested first and so does not use up the ally's place. For the first other
    // player the exchange returns false, which puts him in team 0; all later ones get team 1.
    bool isAlly = player.IsMe() || !std::exchange(m_allyBotSpwnd, true);
    return {isAlly ? 0 : 1};
}

void PlayerListController::AssignTeam(const IUIPlayer& player, int oldTeam)
{
    TeamChoice choice = ChooseTeam(player);
    ChangeTeam(player, choice.team, oldTeam, anySpawnPoint, Tell::Everybody);
    // During the battle clanmates stay where they are; OnPlayerTeamChange() would refuse to move
    // people who have a team anyway.
    if (m_battleStarted)
        return;
    for (int id : choice.clanmatesToMove)
    {
        const IUIPlayer& clanmate = *m_listed.At(id).player;
        ChangeTeam(clanmate, choice.team, clanmate.Team(), anySpawnPoint, Tell::Everybody);
    }
}

/// The other clients learn the team of a bot from its stream.
void PlayerListController::ChangeTeam(const IUIPlayer& player, int newTeam, int oldTeam, int spawnPointIndex, Tell tell)
{
    KELDebug::Log(KELDebugSource::Temp, "ChangeTeam {0} {1} {2}", player.Name(), newTeam, oldTeam);
    // A negative index asks for a random point. It is drawn before sending, so that all receivers
    // get the same one.
    if (spawnPointIndex < 0)
        spawnPointIndex = m_spawnPoints->GetRandomIndex(newTeam, player.ID(), true);
    bool staysHere = tell == Tell::OnlyHere || player.IsBot();
    Dispatcher::Send(EventId::PlayerTeamChanged, EventInfo_IIII(player.ID(), newTeam, oldTeam, spawnPointIndex),
        staysHere ? EventTargetType::Local : EventTargetType::ToAll);
}

void PlayerListController::OnPlayerTeamChange(EventId, const EventInfo& info)
{
    const auto& change = info.As<EventInfo_IIII>();
    auto [playerId, newTeam, oldTeam, spawnPoint] = std::tuple(change.int1, change.int2, change.int3, change.int4);
    if (newTeam == oldTeam)
        return;
    // Teams().At() below needs an existing team, so an unknown one is replaced by 0.
    if (!IsTeam(newTeam))
    {
        Log::Error(Format("Team '{0}' does not exist!", newTeam));
        newTeam = 0;
    }
    auto [player, controller] = m_listed.Get(playerId);
    // The player is in the room but not listed here yet, so his team and point are kept under his
    // id instead of being lost.
    if (!player && m_rooms->Player(playerId))
        m_earlyPlaces[playerId] = {newTeam, spawnPoint};
    if (!controller)
        return;
    // Looks at the real lists, not at the oldTeam of the event. Somebody who is in no team yet can
    // thus still be placed during the battle.
    const bool hasTeam = std::ranges::count(GetTeams().Get(player->Team()), player) > 0;
    if (m_battleStarted && hasTeam && !player->IsBot())
        return;   // or a master could move somebody to the side that loses

    // Taken out of all teams before being added, so the player stands in exactly one even if the
    // event's oldTeam is out of date.
    LeaveTeams(player);
    player->SetTeam(newTeam);
    controller->SetSpawnPoint(spawnPoint);
    m_playerListInfo->Teams().At(newTeam).push_back(player);
    if (!player->IsBot())
        m_logger->Log("'{0}' {1} {2}, spawnPoint: {3}, my: {4}", player->Name(),
            oldTeam == noTeam ? "назначен в команду" : Format("сменил команду {0} ->", oldTeam), newTeam, spawnPoint,
            m_playerListInfo->MyTeam());
    if (player->IsMe())
        m_playerListInfo->SetMyTeam(newTeam);
    // Comes last, so that subscribers find the lists, the spawn point and the own team up to date.
    Event(Message::PlayerTeamChanged, {playerId, newTeam, oldTeam});
}

void PlayerListController::LeaveTeams(const Ref<IUIPlayer>& player)
{
    for (auto& [team, players] : m_playerListInfo->Teams())
        std::erase(players, player);
}

Routine PlayerListController::CheckOnTeamBalance()
{
    int bigTeam = GetBiggestTeam(GetTeams());
    int smallTeam = GetSmallestTeam(GetTeams());
    // Half the difference is moved: 6 against 2 gives (6 - 2) / 2 = 2 passes and ends at 4 against
    // 4.
    for (int passes = Rounded((GetTeamCount(bigTeam) - GetTeamCount(smallTeam)) / 2.0); passes > 0; --passes)
    {
        // AssignTeam() only sends an event, and its handler changes the lists. The pause gives the
        // last move time to arrive before back() is read again.
        co_await Seconds(balancePassInterval);
        // The pass is used up without a move, as only the master may balance.
        if (!m_rooms->IsMaster())
            continue;
        if (GetTeamCount(bigTeam) < smallestTeamToBalance)
            co_return;
        Ref<IUIPlayer> last = GetTeams().At(bigTeam).back();
        m_logger->Log("Баланс команд! {0} => {1}", last->Name(), smallTeam);
        AssignTeam(*last, last->Team());
    }
}
}
