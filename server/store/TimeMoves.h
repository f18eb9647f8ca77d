#pragma once

#include "server/books/Time.h"
#include "server/store/Database.h"

namespace server
{

/// Moves the tables' times with the server's time. Those in players' records follow with MovePlayersTimes.
void MoveTimes(Database& store, const TimeLeap& leap);

}
