#pragma once

#include "server/Books.h"
#include "server/players/Player.h"

namespace server
{

/// Fits the player's cars to a catalogue that was changed since his last request: those that carry another number of
/// lead shells now get a full load, at no cost. Otherwise a car with a faster gun would go into battle half empty.
void Refit(const Books& books, Player& player);

}
