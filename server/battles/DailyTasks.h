#pragma once

#include "server/battles/BattleTotals.h"

namespace server
{

/// Brings a player's daily tasks forward by what he has done in a battle.
void AdvanceDailyTasks(Player& player, const BattleTotals& battle, bool isVictory);

}
