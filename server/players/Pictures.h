#pragma once

#include <optional>
#include <string>

#include "server/Books.h"

namespace server
{

/// Pictures that players have posted.
namespace Pictures
{

/// Takes PNG and JPEG, as Base64. Refuses anything else. Returns the picture's name, which nobody can guess.
/// Keeps the player's latest five, and of all players what fits into 800 MiB.
std::string Add(Books& books, int player, const std::string& base64);
std::optional<std::string> Find(Books& books, const std::string& name);
std::string TypeOf(const std::string& picture);   // "" when it is none

}

}
