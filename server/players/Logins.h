#pragma once

#include <optional>
#include <string>

#include "server/Books.h"
#include "server/http/Form.h"

namespace server
{

/// The ways to log in: a device id, a social network account, or an e-mail address with a password.
namespace Logins
{

/// Creates a device id. It is a login credential, so only its digest is stored.
std::string AddDevice(Books& books, int player);
std::optional<int> FindDevice(Books& books, const std::string& device);

bool IsSocial(const std::string& network);
/// The player that the request's accounts at social networks belong to.
std::optional<int> FindSocial(Books& books, const Form& form);
/// Links the request's unclaimed social accounts to this player.
void LinkSocial(Books& books, const Form& form, int player);
/// Gives the request's social accounts to this player, whoever had them.
void MoveSocial(Books& books, const Form& form, int player);

struct Account
{
    int Player = 0;
    std::string PasswordHash;
};
std::optional<Account> FindAccount(Books& books, const std::string& email);
/// Replaces the player's earlier address.
void SetAccount(Books& books, const std::string& email, const Account& account);

}

}
