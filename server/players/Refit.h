#pragma once

#include "server/Books.h"
#include "server/players/Player.h"

namespace server
{

/// Fits the player's record to tables that were changed since his last request. Cars that carry another number of lead
/// shells now get a full load, at no cost: otherwise one with a faster gun would go into battle half empty. New daily
/// tasks cost what they cost now.
void Refit(const Books& books, Player& player);

}
