#pragma once

#include "server/clans/Clan.h"

namespace server
{

/// Refused when the player may not enter any clan now, or this one is full.
void CheckEntry(const Books& books, const Player& player, const Clan& clan);

/// Stores the player's join request.
void AskToJoin(Books& books, const Player& player, int clan);

}
