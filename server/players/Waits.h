#pragma once

#include "server/Books.h"
#include "server/players/Player.h"

namespace server
{

/// Shortens each of the player's waits that is longer than a whole one, since the clock was set back by days meanwhile.
/// What he has paid for, such as premium time, keeps its end.
void LimitWaits(const Books& books, Player& player);

}
