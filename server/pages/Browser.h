#pragma once

#include "server/players/Session.h"

namespace server
{

/// The browser that asks for a web page. It has a cookie for each player whose pages the game has opened in it. Players
/// share browsers, and browsers send a cookie to all servers of one machine, whatever their ports. So there is a cookie
/// for each server and player, and every address and form names the player.
class Browser
{
public:
    /// `cookies` is the request's header.
    Browser(Books& books, std::string cookies) : m_books(books), m_cookies(std::move(cookies)) {}

    /// None without the player's cookie.
    std::optional<Session> Find(int player) const;
    /// A field of the player's forms. Other sites don't know it, so they can't send a form in his name.
    std::string FormKey(int player) const;
    /// The header that gives the browser the player's cookie.
    std::string NewCookie(int player, const std::string& pageKey) const;

private:
    std::string NameOfCookie(int player) const;
    std::string Cookie(int player) const;

    Books& m_books;
    std::string m_cookies;
};

}
