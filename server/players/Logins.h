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

enum class DeviceOrigin
{
    Start,   // the player began on it, or a social network account led to him
    Password,   // it logged in by e-mail
};

/// Lets a device in as this player and returns its id. It keeps one that is unknown here, since another copy of this
/// database may know it. It gets a new one when it has none, or one that belongs to another player.
std::string LinkDevice(Books& books, const std::string& device, int player, DeviceOrigin origin);
std::optional<int> FindDevice(Books& books, const std::string& device);
/// Proves to a guest that this server knows one of the device ids with these names, that of the player with the most
/// experience. Empty when it knows none. The names are separated by commas. See LoginProof.
std::string Prove(Books& books, const std::string& names, const std::string& random);
/// Ends the devices that logged in with a password, except this one.
void EndPasswordDevices(Books& books, int player, const std::string& except);

bool IsSocial(const std::string& network);
/// The player that the request's accounts at social networks belong to.
std::optional<int> FindSocial(Books& books, const Form& form);
/// Whether the request names a device or a social account of this player. Its session alone may have been stolen.
bool IsOwner(Books& books, const Form& form, int player);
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
