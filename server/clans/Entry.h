#pragma once

#include "server/Refusal.h"
#include "server/clans/Clan.h"

namespace server
{

/// Why the player may not enter any clan now.
std::optional<Refusal> ObstacleToEntry(const Books& books, const Player& player);
/// Refused when he may not, or this one is full.
void CheckEntry(const Books& books, const Player& player, const Clan& clan);

/// How a player and a clan may come together.
enum class Proposal
{
    Request,   // the player asks
    Invitation,   // the clan asks
};

/// Whoever is refused can't ask the same one again for a week.
void RememberRefusal(Books& books, int player, int clan, Proposal proposal);
bool WasRefused(Books& books, int player, int clan, Proposal proposal);

/// Stores the player's join request. A full list drops its oldest one.
void AskToJoin(Books& books, const Player& player, int clan);
bool HasAsked(Books& books, int player, int clan);

}
