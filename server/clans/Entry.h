#pragma once

#include "server/clans/Clan.h"

namespace server
{

/// Refused when the player may not enter any clan now, or this one is full.
void CheckEntry(const Books& books, const Player& player, const Clan& clan);

/// How a player and a clan may come together.
enum class Proposal
{
    Request,   // the player asks
    Invitation,   // the clan asks
};

/// Whoever is refused can't ask the same one again for a week.
void RememberRefusal(Books& books, int player, int clan, Proposal proposal);
void CheckRefusals(Books& books, int player, int clan, Proposal proposal);

/// Stores the player's join request. A full list drops its oldest one.
void AskToJoin(Books& books, const Player& player, int clan);

}
