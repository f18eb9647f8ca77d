#pragma once

#include "server/Books.h"

namespace server
{

/// Ends the week, if it is over: credits the prizes of players and clans, moves clans to their next league and begins
/// the scores anew. Returns when the running week ends.
int64_t EndWeekWhenOver(Books& books);

}
