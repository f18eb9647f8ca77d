#include "engine/base/Log.h"
#include "server/Exchange.h"
#include "server/Refusal.h"
#include "server/Text.h"
#include "server/players/Logins.h"
#include "server/requests/Routes.h"

using namespace engine;
using Http::Error;
using KV::DataKey;

namespace server
{

namespace
{

/// The session moves to the account, and the device finds it at the next start.
void LogIn(Exchange& exchange)
{
    Books& books = exchange.Books;
    exchange.Player();
    int player = Logins::CheckPassword(books, exchange.Text("email"), exchange.Text("password"));
    exchange.SwitchTo(player);
    exchange.KeepChangesBack();
    exchange.Answer.Set("device", Logins::AddDevice(books, player));
}

bool IsAddress(const std::string& email)
{
    constexpr size_t longest = 254;
    size_t at = email.find('@');
    return at != 0 && at != std::string::npos && at + 1 < email.size() && email.size() <= longest &&
        email.find('@', at + 1) == std::string::npos &&
        std::ranges::none_of(email, [](unsigned char c) { return c <= ' ' || c == 127; });
}

/// No mail is sent, so the address counts as confirmed at once.
void Register(Exchange& exchange)
{
    constexpr int shortest = 4, longest = 128;
    Player& player = exchange.Player();
    const std::string& email = exchange.Text("email");
    const std::string& password = exchange.Text("password");
    Require(IsAddress(email), Error::INTERNAL_INVALID_EMAIL);
    Require(Length(password) >= shortest && Length(password) <= longest, Error::INTERNAL_INVALID_PASSWORD);
    Logins::SetPassword(exchange.Books, email, password, player.Id());
    player.Change("Email") = email;
    player.Change("EmailConfirmed") = true;
}

/// Answers every address alike, so that nobody learns which ones exist.
void RecoverPassword(Exchange& exchange)
{
    Log::Info("Player " + std::to_string(exchange.Player().Id()) + " has forgotten a password; no mail is sent");
}

}

void AddAccountRequests(Routes& routes)
{
    routes.Add(DataKey::Login, LogIn);
    routes.Add(DataKey::Register, Register);
    routes.Add(DataKey::RecoverPassForEmail, RecoverPassword);
}

}
