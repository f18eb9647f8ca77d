#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Object.h"
#include "game/interfaces/battle/BattleResult.h"
#include "game/interfaces/battle/EndReason.h"
#include "game/interfaces/battle/IUIEndBattle.h"

namespace KV
{
class PlayerStat;
enum class EndBattleCause : int;

/// How a battle has ended for this player, and why.
struct BattleOutcome
{
    /// Nobody of the other team is left.
    static BattleOutcome WonBy(int team, int myTeam);
    /// The team that has dealt the most damage wins.
    static BattleOutcome ByDamageOfTeams(int myTeam);
    /// In a free-for-all battle each player is a side of his own.
    static BattleOutcome ByDamageOfPlayers(
        int myPlayerId, const engine::OrderedMap<int, engine::Ref<PlayerStat>>& players);
    static BattleOutcome Left() { return {BattleResult::Defeat, EndReason::Left}; }
    /// Nobody knows who would have won.
    static BattleOutcome BrokenOff() { return {BattleResult::None, EndReason::BrokenOff}; }

    EndBattleCause Cause() const;   // as the server is told

    BattleResult result;
    EndReason reason;
    DamageScore damage = {};   // that has decided the battle, if that was the reason
};
}
