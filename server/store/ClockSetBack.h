#pragma once

#include "server/store/Database.h"

namespace server
{

/// Corrects the tables after the server's time has gone back: what has begun begins now at the latest, the running week
/// ends with the present one, and battles and bans keep their lengths. The times in players' records are corrected when
/// a player is loaded, see LimitWaits.
void BringBackTimes(Database& store, int64_t before, int64_t now);

}
