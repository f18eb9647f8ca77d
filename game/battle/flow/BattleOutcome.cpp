#include "game/battle/flow/BattleOutcome.h"

#include "game/battle/statistics/ScoreCounter.h"
#include "game/interfaces/battle/statistics/PlayerStat.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"

using namespace engine;

namespace KV
{
BattleOutcome::BattleOutcome(BattleResult result)
    : BattleOutcome(
          result, result == BattleResult::Victory ? EndBattleCause::AllTanksDestroyed : EndBattleCause::TeamDefeated)
{
}

BattleOutcome BattleOutcome::WonBy(int team, int myTeam)
{
    return team == myTeam ? BattleResult::Victory : BattleResult::Defeat;
}

BattleOutcome BattleOutcome::ByDamageOfTeams(int myTeam)
{
    const int winner = ScoreCounter::GetWinnerTeam();
    BattleOutcome outcome = winner == ScoreCounter::NoWinner ? BattleResult::Draw : WonBy(winner, myTeam);
    outcome.decidingDamage = {ScoreCounter::ScoreOf(myTeam), ScoreCounter::ScoreOf(1 - myTeam)};
    return outcome;
}

BattleOutcome BattleOutcome::ByDamageOfPlayers(int myPlayerId, const OrderedMap<int, Ref<PlayerStat>>& players)
{
    DamageScore damage;
    for (const auto& [playerId, stat] : players)
    {
        int& best = playerId == myPlayerId ? damage.own : damage.rival;
        best = std::max(best, stat->Stats().Get(StatisticParameter::Damage));
    }
    BattleOutcome outcome = BattleResult::Draw;
    if (damage.own != damage.rival)
        outcome = damage.own > damage.rival ? BattleResult::Victory : BattleResult::Defeat;
    outcome.decidingDamage = damage;
    return outcome;
}
}
