#pragma once

#include "server/battles/BattleTotals.h"

namespace server
{

/// Advances a player's daily tasks by the results of a battle.
void AdvanceDailyTasks(Player& player, const BattleTotals& battle, bool isVictory);

}
