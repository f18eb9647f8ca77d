#pragma once

#include "server/books/Time.h"
#include "server/store/Database.h"

namespace server
{

/// Moves the tables' times with the server's time. Those in players' records follow with MovePlayersTimes.
void MoveTimes(Database& store, const TimeLeap& leap);

/// Lets a clan without upkeep keep the days that it has left to pay, after the server was off between these times.
void LeaveOutPause(Database& store, int64_t begin, int64_t end);

}
