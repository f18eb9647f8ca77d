/*
 * Works out how a battle ended from one player's side: result, reason and, where damage decided,
 * his damage against the other side's. GameController picks a factory once the end is decided,
 * shows the value in the end window and hands Cause() to the battle controller.
 */
#include "game/battle/flow/BattleOutcome.h"

#include "game/battle/statistics/ScoreCounter.h"
#include "game/interfaces/battle/EndBattleCause.h"
#include "game/interfaces/battle/statistics/PlayerStat.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"

using namespace engine;

namespace KV
{
BattleOutcome BattleOutcome::WonBy(int team, int myTeam)
{
    if (team == myTeam)
        return {BattleResult::Victory, EndReason::NoEnemiesLeft};
    return {BattleResult::Defeat, EndReason::NoFriendsLeft};
}

BattleOutcome BattleOutcome::ByDamageOfTeams(int myTeam)
{
    const int winner = ScoreCounter::GetWinnerTeam();
    BattleResult result = BattleResult::Draw;
    if (winner != ScoreCounter::NoWinner)
        result = winner == myTeam ? BattleResult::Victory : BattleResult::Defeat;
    // Teams are numbered 0 and 1, so 1 - myTeam is the other one.
    return {result, EndReason::Damage, {ScoreCounter::ScoreOf(myTeam), ScoreCounter::ScoreOf(1 - myTeam)}};
}

BattleOutcome BattleOutcome::ByDamageOfPlayers(int myPlayerId, const OrderedMap<int, Ref<PlayerStat>>& players)
{
    DamageScore damage;
    for (const auto& [playerId, stat] : players)
    {
        // Rivals count by their best single score, not their sum: own 400 against 300 and 500
        // gives 400 to 500, a defeat.
        int& best = playerId == myPlayerId ? damage.own : damage.rival;
        best = std::max(best, stat->Stats().Get(StatisticParameter::Damage));
    }
    BattleResult result = BattleResult::Draw;
    if (damage.own != damage.rival)
        result = damage.own > damage.rival ? BattleResult::Victory : BattleResult::Defeat;
    return {result, EndReason::Damage, damage};
}

EndBattleCause BattleOutcome::Cause() const
{
    // Tested before the result, which is None here and would otherwise pass as TeamDefeated.
    if (reason == EndReason::BrokenOff)
        return EndBattleCause::ConnectionLost;
    return result == BattleResult::Victory ? EndBattleCause::AllTanksDestroyed : EndBattleCause::TeamDefeated;
}
}
