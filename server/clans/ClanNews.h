#pragma once

#include "engine/base/Enum.h"
#include "server/Books.h"

namespace engine
{
class Json;
}

namespace server
{

class Clan;
class Player;

ENGINE_ENUM(ClanEvent, Invitation, Acceptance, Command, Fee, Exclusion, Dissolution)

/// What others have made of a player's membership. His profile carries it until he has answered, and each answer of the
/// server tells the latest entry's number, so that his game fetches it at once.
namespace ClanNews
{

/// Replaces what the player hasn't answered yet of the same event in the same clan.
void Tell(Books& books, int player, const Clan& clan, ClanEvent event);
/// The number of the latest entry; 0 without any.
int64_t Latest(Books& books, int player);
/// Adds the entries to the notices and notifications of the player's profile. Invitations wait until he can join.
void AddTo(engine::Json& profile, Books& books, const Player& player, std::optional<Clan>& ownClan);
/// Drops the entry of that number.
void Answered(Books& books, int player, int number);
/// Drops what he hasn't answered yet of the clan.
void Forget(Books& books, int player, int clan);

bool IsInvited(Books& books, int player, int clan);
/// The clan of the invitation with that number; 0 when there is none.
int InvitingClan(Books& books, int player, int number);
void PostponeInvitation(Books& books, int player, int number);

}

}
