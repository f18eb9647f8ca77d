#pragma once

#include "server/Books.h"

namespace server
{

/// Ends the week, if it is over: credits the prizes of players and clans, moves clans to their next league and begins
/// the scores anew. Weeks end at midnight between Sunday and Monday, UTC. Returns when the present week ends.
int64_t EndWeekWhenOver(Books& books);

}
