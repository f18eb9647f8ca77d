#pragma once

#include "server/Books.h"
#include "server/players/Player.h"

namespace server
{

/// The players' records in the database.
namespace Players
{

Player Create(Books& books);
/// Refused when there is no such player.
Player Load(Books& books, int id);
void Save(Books& books, const Player& player);

bool Exists(Books& books, int id);
bool IsModerator(Books& books, int id);
/// The notification is never sent to this player again.
void MarkAnswered(Books& books, int id, int notification);
/// Whether another player has this name, or one that looks the same.
bool IsTaken(Books& books, std::string_view name, int exceptPlayer = 0);
void Rename(Books& books, Player& player, const std::string& name);

}

}
