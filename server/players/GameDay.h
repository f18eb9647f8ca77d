#pragma once

#include "server/Books.h"
#include "server/players/Player.h"

namespace server
{

/// What each day brings a player: tasks, the daily bonus, double experience for each vehicle's first battle.
/// Days end at midnight, UTC.
namespace GameDay
{

/// Starts the current game day for a player.
void Begin(Books& books, Player& player);

/// Starts a new day when the player's last one is over, and updates the login streak. Returns whether it did.
bool Renew(Books& books, Player& player);

/// Picks a random task of this difficulty that can be done on this server.
engine::Json DrawTask(Books& books, const std::string& difficulty);

/// Picks another task of the same difficulty. When there is no other, the same one begins anew.
engine::Json DrawOtherTask(Books& books, const engine::Json& task);

}

}
