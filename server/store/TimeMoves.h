#pragma once

#include "server/books/Time.h"
#include "server/store/Database.h"

namespace server
{

/// Moves the tables' times with the server's time. Those in players' records follow with MovePlayersTimes.
void MoveTimes(Database& store, const TimeLeap& leap);

/// Lets no clan end for a week, in which its upkeep can be paid: nobody could do so while the server was off.
void SpareClans(Database& store, int64_t now);

}
