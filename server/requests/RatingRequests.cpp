/*
 * Answers the requests for the weekly leader board and for the list of friends. Each handler runs
 * its query, counts the places while it reads the rows, and lets RowOf turn them into the form
 * that the client gets. TellScores builds one board and sends it under three area names, together
 * with the clan standings.
 */
#include "server/Exchange.h"
#include "server/clans/Leagues.h"
#include "server/players/Logins.h"
#include "server/requests/Routes.h"

using namespace engine;

namespace server
{

namespace
{

constexpr int Shown = 100;
constexpr int MostFriends = 300;
constexpr int LastPlace = 10'000;   // shared by all behind it, since counting takes time

// Reads the columns by position, so a query whose rows come here has to select id, name,
// experience, week_score and last_active in this order.
Json RowOf(const Books& books, Rows& row, int place)
{
    return Json::Object({
        {"id", row.Int(0)},
        {"nickName", row.Text(1)},
        {"experience", row.Int(2)},
        {"score", row.Long(3)},
        {"lastActiveTime", row.Long(4)},
        {"countryCode", books.Country},
        {"place", place},
    });
}

/// Returns this week's top players, plus the requesting player at any rank.
Json LeaderBoard(Books& books, int player)
{
    // The top scorers, padded with the first players when there are too few.
    Json board = Json::List();
    bool hasPlayer = false;
    Rows best = books.Store.Query(
        "SELECT id, name, experience, week_score, last_active "
        "FROM scored_players WHERE id IN (SELECT id FROM scored_players WHERE id IN "
        "(SELECT player FROM scores WHERE week = (SELECT week FROM this_week) ORDER BY score DESC, player LIMIT ?1) "
        "OR id IN (SELECT id FROM players ORDER BY id LIMIT ?1) ORDER BY week_score DESC, id LIMIT ?1) "
        "ORDER BY week_score DESC, id",
        Shown);
    for (int place = 1; best.Next(); ++place)
    {
        // Remembers whether the player is among the rows, since he must not be added a second time
        // below.
        hasPlayer |= best.Int(0) == player;
        board.Add(RowOf(books, best, place));
    }
    if (hasPlayer)
        return board;

    Rows own = books.Store.Query("SELECT id, name, experience, week_score, last_active "
                                 "FROM scored_players WHERE id = ?",
        player);
    own.Next();
    // Counts those ahead of the player: a higher score, or an equal one with a smaller id, which
    // matches the order of the board. The limit ends the count at 9,999, so that no place is
    // beyond 10,000.
    const int64_t better =
        books.Store.Number("SELECT count(*) FROM (SELECT 1 FROM scores WHERE week = (SELECT week FROM this_week) "
                           "AND score >= ?1 AND (score > ?1 OR player < ?2) LIMIT ?3)",
            own.Long(3), player, LastPlace - 1);
    // An unlisted player stands behind 100 rows, even when fewer have scored. With 3 scorers and
    // no points of his own, he gets max(3, 100) + 1 = 101, not 4. With 250 ahead of him he gets
    // 251.
    board.Add(RowOf(books, own, std::max(int(better), Shown) + 1));
    return board;
}

void TellScores(Exchange& exchange)
{
    // All players of one server come from one country.
    Books& books = exchange.Books;
    Json board = LeaderBoard(books, exchange.Player().Id());
    Json week = Json::Object();
    for (const char* area : {"world", "country", "region"})
        week.Set(area, Json::Object({{"name", books.Country}, {"leaderBoard", board}}));
    exchange.Answer.Set(
        "stats", Json::Object({{"week", std::move(week)}, {"clanTournament", Leagues::Standings(books)}}));
}

/// The player's friends, and those of his network who play too.
void TellFriends(Exchange& exchange)
{
    Books& books = exchange.Books;
    const std::string& network = exchange.Fields["social"];
    // Otherwise the account list is an empty array, for which json_each yields no rows, and just
    // the friends stored for this player remain.
    bool isKnown = books.SocialIds && Logins::IsSocial(network) && exchange.Fields.Has("friends");
    std::string accounts = isKnown ? exchange.Document("friends").Write() : "[]";

    Json friends = Json::List();
    Rows rows =
        books.Store.Query("SELECT id, name, experience, week_score, last_active "
                          "FROM scored_players WHERE id IN (SELECT other FROM friends WHERE player = ?1) OR id IN "
                          "(SELECT player FROM logins, json_each(?2) WHERE kind = ?3 AND login = value LIMIT ?4) "
                          "ORDER BY week_score DESC, id LIMIT ?4",
            exchange.Player().Id(), accounts, network, MostFriends);
    for (int place = 1; rows.Next(); ++place)
        friends.Add(RowOf(books, rows, place));
    exchange.Answer.Set("stats", std::move(friends));
}

}

void AddRatingRequests(Routes& routes)
{
    routes.Add(KV::DataKey::GetScore, TellScores);
    routes.Add("/statistics/friends", TellFriends);
}

}
