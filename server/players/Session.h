#pragma once

#include <optional>
#include <string>

#include "server/Books.h"

namespace server
{

/// A logged-in client. Sessions are kept in the database, so a restarted server knows them.
class Session
{
public:
    /// A new session and the token that names it.
    static std::pair<Session, std::string> Open(Books& books, int player);
    /// None when the token is unknown, or was not used for a week.
    static std::optional<Session> Find(Books& books, const std::string& token);
    /// By the key in a browser's cookie: the token's digest, which opens pages only.
    static std::optional<Session> FindByPageKey(Books& books, const std::string& key);

    int Player() const { return m_player; }
    /// Whether the client has yet to receive this player's profile. Until then it holds no data, or another player's.
    bool NeedsProfile() const { return m_needsProfile; }

    void MoveTo(Books& books, int player);
    /// Ends all sessions of the player and returns the token of a new one for this client, which carries on with it.
    std::string Renew(Books& books);
    void ProfileSent(Books& books);
    /// Whether the client has loaded the present options. A running game may still have those of before a restart.
    bool KnowsPrices(Books& books) const;

private:
    void Write(Books& books);

    std::string m_key;   // digest of the page key
    int m_player = 0;
    bool m_needsProfile = false;
};

}
