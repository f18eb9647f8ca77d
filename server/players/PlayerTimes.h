#pragma once

#include "server/Books.h"
#include "server/players/Player.h"

namespace server
{

/// Moves the times in the players' records with the server's time, after MoveTimes. A game that runs meanwhile fetches
/// its profile when it notices.
void MovePlayersTimes(Books& books, const TimeLeap& leap);

/// Corrects the times of a player who has played while an older server's clock was days ahead, and not since. That
/// server followed the clock back, but left the records to the players' next requests.
void BringBackTimes(const Books& books, Player& player);

}
