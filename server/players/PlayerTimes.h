#pragma once

#include "server/Books.h"

namespace server
{

/// Moves the times in the players' records with the server's time, after MoveTimes. A game that runs meanwhile fetches
/// its profile when it notices.
void MovePlayersTimes(Books& books, const TimeLeap& leap);

}
