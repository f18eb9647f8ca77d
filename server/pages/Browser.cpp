/*
 * Picks a player's cookie out of the request's header. The session and the form key both derive
 * from its value, a page key.
 */
#include "server/pages/Browser.h"

#include "engine/base/text/Digest.h"
#include "engine/base/text/Text.h"

using namespace engine;

namespace server
{

std::optional<Session> Browser::Find(int player) const
{
    std::optional<Session> session = Session::FindByPageKey(m_books, Cookie(player));
    // A cookie that holds the page key of another player's session gives none.
    return session && session->Player() == player ? std::move(session) : std::nullopt;
}

std::string Browser::FormKey(int player) const { return HmacSha512(Cookie(player), "form"); }

std::string Browser::NewCookie(int player, const std::string& pageKey) const
{
    // Browsers don't return a Secure cookie over plain HTTP.
    const bool isEncrypted = m_books.Url.starts_with("https://");
    return NameOfCookie(player) + "=" + pageKey + "; Path=/public; HttpOnly; SameSite=Strict" +
        (isEncrypted ? "; Secure" : "");
}

std::string Browser::NameOfCookie(int player) const
{
    return "dustline-" + m_books.Mark + "-" + std::to_string(player);
}

std::string Browser::Cookie(int player) const
{
    // With the "=", player 1 doesn't get the cookie of player 12.
    const std::string start = NameOfCookie(player) + "=";
    for (const std::string& cookie : Split(m_cookies, ";"))
        if (Trimmed(cookie).starts_with(start))
            return std::string(Trimmed(cookie).substr(start.size()));
    return "";
}

}
