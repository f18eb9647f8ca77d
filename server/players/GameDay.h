#pragma once

#include "server/Books.h"
#include "server/players/Player.h"

namespace server
{

/// What each day brings a player: tasks, the daily bonus, double experience for each vehicle's first battle.
namespace GameDay
{

/// Starts the current game day for a player.
void Begin(Books& books, Player& player);

/// When the player's day ends. His record holds when it was to end in the zone that the server had then.
int64_t EndOf(const Books& books, const Player& player);

bool IsOver(const Books& books, const Player& player);

/// Starts a new day when the player's last one is over, and updates the login streak. Returns whether it did. Finished
/// tasks are paid then, and a notification tells it.
bool Renew(Books& books, Player& player);

/// Pays the reward of a task. Returns false when the task isn't finished, or was paid before.
bool PayTask(Player& player, engine::Json& task);

/// Which entry of the options' "DailyBonus" the present day brings. A player who hasn't taken the last one gets that
/// first.
int IndexOfBonus(const Books& books, const Player& player);

/// What a day of the options' "DailyBonus" pays. Experience is of no use to whoever had researched every car when the
/// options were sent to him, so he finds silver in its place.
const engine::Json& BonusOf(const engine::Json& day, const Player& player);

/// Picks a random task of this difficulty that can be done on this server.
engine::Json DrawTask(Books& books, const std::string& difficulty);

/// Picks another task of the same difficulty. When there is no other, the same one begins anew.
engine::Json DrawOtherTask(Books& books, const engine::Json& task);

/// Writes into a task what a new one in its place costs.
engine::Json Priced(const Books& books, engine::Json task);

}

}
