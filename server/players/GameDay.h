#pragma once

#include "server/Books.h"
#include "server/players/Player.h"

namespace server
{

/// What each day brings a player: tasks, the daily bonus, double experience for each vehicle's first battle.
/// Days end at midnight, UTC.
namespace GameDay
{

/// Gives a player the present day.
void Begin(Books& books, Player& player);

/// Begins a new day when his last one is over, and counts the days that he came in a row. Returns whether it did.
bool Renew(Books& books, Player& player);

/// A task of this difficulty, ready to be worked on.
engine::Json DrawTask(Books& books, const std::string& difficulty);

}

}
