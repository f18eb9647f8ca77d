#include "engine/base/text/Secret.h"
#include "server/Exchange.h"
#include "server/Refusal.h"
#include "server/Text.h"
#include "server/players/Logins.h"
#include "server/players/Password.h"
#include "server/requests/Routes.h"

using namespace engine;
using Http::Error;
using KV::DataKey;

namespace server
{

namespace
{

constexpr size_t LongestAddress = 254;

void CountAttempt(Exchange& exchange, Throttle& throttle, const std::string& key)
{
    constexpr int64_t minute = 60;
    const int64_t now = exchange.Books.Now;
    if (exchange.PasswordHash || throttle.Allows(key, now))
        return;
    const int64_t minutes = (throttle.TimeLeft(now) + minute - 1) / minute;
    throw Refusal{Error::INTERNAL_TOO_MANY_ATTEMPTS, Json::Object({{"minutes", minutes}})};
}

/// The hash of the request's password, with the salt of a stored hash or a new one.
const std::string& HashOf(Exchange& exchange, const std::string& stored = "")
{
    Require(IsWellFormedPassword(exchange.Text("password")), Error::INTERNAL_INVALID_PASSWORD);
    if (!exchange.PasswordHash)
        throw HashNeeded{exchange.Text("password"), stored};
    Require(!exchange.PasswordHash->empty(), Error::INTERNAL_SERVER_ERROR);
    return *exchange.PasswordHash;
}

/// Switches the session to the account, and links the device to it for the next start. The social ids follow: the next
/// request names them again, and would lead back to the player who had them.
void LogIn(Exchange& exchange)
{
    Books& books = exchange.Books;
    CountAttempt(exchange, books.PasswordsOfPlayer, std::to_string(exchange.Player().Id()));
    const std::string email = Lower(Characters(exchange.Text("email"), 0, LongestAddress));
    CountAttempt(exchange, books.PasswordsOfAccount, email);   // unknown addresses are locked like all others
    std::optional<Logins::Account> account = Logins::FindAccount(books, email);
    Require(account.has_value(), Error::INTERNAL_PLAYER_NOT_REGISTERED);
    Require(
        SameSecret(HashOf(exchange, account->PasswordHash), account->PasswordHash), Error::INTERNAL_INVALID_PASSWORD);
    books.PasswordsOfAccount.Forget(email);

    const int player = account->Player;
    const int64_t salesAnnounced = exchange.Player()["SalesAnnounced"].Whole();
    exchange.SwitchTo(player);
    Logins::MoveSocial(books, exchange.Fields, player);
    Json& announced = exchange.Player().Take("SalesAnnounced");
    announced = std::max(announced.Whole(), salesAnnounced);   // the client still shows the sales that it was told of
    exchange.KeepChangesBack();
    const std::string& device = exchange.Fields["device"];
    if (Logins::FindDevice(books, device) != player)
        exchange.Answer.Set("device", Logins::LinkDevice(books, device, player, Logins::DeviceOrigin::Password));
}

bool IsAddress(const std::string& email)
{
    size_t at = email.find('@');
    return at != 0 && at != std::string::npos && at + 1 < email.size() && email.size() <= LongestAddress &&
        email.find('@', at + 1) == std::string::npos &&
        std::ranges::none_of(email, [](unsigned char c) { return c <= ' ' || c == 127; });
}

/// Also changes the password. That shuts out whoever knew the old one: it ends the player's other sessions, and the
/// other devices that logged in with a password. No mail is sent, so the address counts as confirmed at once.
void Register(Exchange& exchange)
{
    Books& books = exchange.Books;
    Player& player = exchange.Player();
    Require(Logins::IsOwner(books, exchange.Fields, player.Id()));
    const std::string& email = exchange.Text("email");
    Require(IsAddress(email), Error::INTERNAL_INVALID_EMAIL);
    Require(IsWellFormedPassword(exchange.Text("password")), Error::INTERNAL_INVALID_PASSWORD);
    CountAttempt(exchange, books.PasswordsOfPlayer, std::to_string(player.Id()));
    std::optional<Logins::Account> known = Logins::FindAccount(books, email);
    Require(!known || known->Player == player.Id(), Error::INTERNAL_EMAIL_ALREADY_EXIST);
    Logins::SetAccount(books, email, {player.Id(), HashOf(exchange)});
    Logins::EndPasswordDevices(books, player.Id(), exchange.Fields["device"]);
    player.Change("Email") = email;
    player.Change("EmailConfirmed") = true;
    exchange.Answer.Set("token", exchange.Session().Renew(books));
}

/// Sends no mail, and answers every address alike, so that nobody learns which ones exist.
void RecoverPassword(Exchange& exchange) { exchange.Player(); }

}

void AddAccountRequests(Routes& routes)
{
    routes.Add(DataKey::Login, LogIn);
    routes.Add(DataKey::Register, Register);
    routes.Add(DataKey::RecoverPassForEmail, RecoverPassword);
}

}
