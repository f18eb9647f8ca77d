#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Object.h"
#include "game/interfaces/battle/BattleResult.h"
#include "game/interfaces/battle/EndBattleCause.h"
#include "game/interfaces/battle/IUIEndBattle.h"

namespace KV
{
class PlayerStat;

/// How a battle has ended for this player, and why.
struct BattleOutcome
{
    BattleOutcome(BattleResult result);   // and the cause that goes with it
    BattleOutcome(BattleResult result, EndBattleCause cause) : result(result), cause(cause) {}

    static BattleOutcome WonBy(int team, int myTeam);
    /// The team that has dealt the most damage wins.
    static BattleOutcome ByDamageOfTeams(int myTeam);
    /// In a free-for-all battle each player is a side of his own.
    static BattleOutcome ByDamageOfPlayers(
        int myPlayerId, const engine::OrderedMap<int, engine::Ref<PlayerStat>>& players);

    BattleResult result;
    EndBattleCause cause;
    std::optional<DamageScore> decidingDamage;   // none if something else decided the battle
};
}
