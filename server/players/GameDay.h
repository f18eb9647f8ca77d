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

/// Does so when his last day is over, and counts the days that he came in a row.
void Renew(Books& books, Player& player);

/// A task of this difficulty, ready to be worked on.
engine::Json DrawTask(Books& books, const std::string& difficulty);

}

}
