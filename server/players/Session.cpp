/*
 * Keeps logins in the sessions table and finds them again. A token is digested once for the page
 * key and a second time for the stored key, so Find() hashes once and leaves the rest to
 * FindByPageKey(). A Session holds values from its row; Write() stores them and also marks the
 * player as active.
 */
#include "server/players/Session.h"

#include "engine/base/text/Digest.h"
#include "engine/base/text/Secret.h"
#include "server/books/Time.h"

namespace server
{

namespace
{

/// The stored form of a token: neither the database nor a browser's cookie tells the token.
std::string StoredKey(const std::string& token) { return engine::Sha512(engine::Sha512(token)); }

}

std::pair<Session, std::string> Session::Open(Books& books, int player)
{
    // The limit keeps a login short even when many sessions have expired; later logins remove the
    // rest.
    constexpr int expiredAtOnce = 20, mostOfPlayer = 10;
    books.Store.Run("DELETE FROM sessions WHERE token IN (SELECT token FROM sessions WHERE last_used < ? LIMIT ?)",
        books.Now - Week, expiredAtOnce);
    // Keeps the 9 sessions used last, so that the new one is the tenth. In SQLite an OFFSET needs
    // a LIMIT, and -1 means none.
    books.Store.Run("DELETE FROM sessions WHERE token IN "
                    "(SELECT token FROM sessions WHERE player = ? ORDER BY last_used DESC LIMIT -1 OFFSET ?)",
        player, mostOfPlayer - 1);

    std::string token = engine::Secret(16);
    Session session;
    session.m_key = StoredKey(token);
    session.m_player = player;
    books.Store.Run("INSERT INTO sessions (token, player, last_used, price_list) VALUES (?, ?, ?, ?)", session.m_key,
        player, books.Now, books.Content.PriceList);
    return {std::move(session), std::move(token)};
}

std::optional<Session> Session::Find(Books& books, const std::string& token)
{
    return FindByPageKey(books, engine::Sha512(token));
}

std::optional<Session> Session::FindByPageKey(Books& books, const std::string& key)
{
    Session session;
    session.m_key = engine::Sha512(key);
    int64_t lastUsed = 0;
    {
        // The inner block ends this query before Write() changes the same row.
        Rows rows = books.Store.Query("SELECT player, send_profile, last_used FROM sessions WHERE token = ? AND "
                                      "(ends IS NULL OR ends > ?)",
            session.m_key, books.Now);
        if (!rows.Next())
            return std::nullopt;
        session.m_player = rows.Int(0);
        session.m_needsProfile = rows.Int(1);
        lastUsed = rows.Long(2);
    }
    // A row can outlive its week until a login clears it away, so the age is checked here too.
    if (lastUsed < books.Now - Week)
        return std::nullopt;

    // Most requests need no write. Others see a player as online for 30 seconds after the stored time.
    constexpr int64_t storedEvery = 10;
    // With 100 stored, a request at 109 writes nothing and one at 110 does.
    if (lastUsed <= books.Now - storedEvery)
        session.Write(books);
    return session;
}

void Session::MoveTo(Books& books, int player)
{
    m_player = player;
    m_needsProfile = true;
    Write(books);
}

std::string Session::Renew(Books& books)
{
    constexpr int64_t longestUnderWay = 10;   // seconds; a client whose token is unknown would quit
    std::string token = engine::Secret(16);
    const std::string key = StoredKey(token);
    // The order matters: the new row copies price_list from the old one, and m_key has to name the
    // old row until the last statement has run. The old token works for 10 more seconds, for
    // requests that are under way.
    books.Store.Run("DELETE FROM sessions WHERE player = ? AND token <> ?", m_player, m_key);
    books.Store.Run("INSERT INTO sessions (token, player, send_profile, last_used, price_list) "
                    "SELECT ?, ?, ?, ?, price_list FROM sessions WHERE token = ?",
        key, m_player, int(m_needsProfile), books.Now, m_key);
    books.Store.Run("UPDATE sessions SET ends = ? WHERE token = ?", books.Now + longestUnderWay, m_key);
    m_key = key;
    return token;
}

void Session::ProfileSent(Books& books)
{
    // Does nothing when no profile was due.
    if (std::exchange(m_needsProfile, false))
        Write(books);
}

bool Session::KnowsPrices(Books& books) const
{
    return books.Store
        .Query("SELECT 1 FROM sessions WHERE token = ? AND price_list = ?", m_key, books.Content.PriceList)
        .Next();
}

void Session::Write(Books& books)
{
    books.Store.Run("UPDATE sessions SET player = ?, send_profile = ?, last_used = ? WHERE token = ?", m_player,
        int(m_needsProfile), books.Now, m_key);
    books.Store.Run("UPDATE players SET last_active = ? WHERE id = ?", books.Now, m_player);
}

}
