/*
 * Ranks the clans of each league by score and works out what a place is worth. The table
 * "standings" holds the running week's score beside the last_ columns, which keep the result of
 * the week before. Places of the running week are computed on request, while last week's are read
 * as stored. LeagueOf and LastPrizeOf grant a prize only for a score above 0 in a week in which
 * more than one clan scored.
 */
#include "server/clans/Leagues.h"

#include "server/books/Time.h"

using namespace engine;

namespace server
{

namespace
{

constexpr int ShownClans = 50;   // of a league
constexpr int LastPlace = 10'000;   // shared by all behind it, since counting takes time

/// Builds a league's standings from rows of clan, place, score and state. Full clan details are requested separately.
/// A clan's prize is what its members get if the week ends like this.
Json LeagueOf(const Books& books, int league, bool isContested, Rows rows)
{
    Json clans = Json::List();
    while (rows.Next())
    {
        const Leagues::Place place{rows.Int(0), rows.Int(1), rows.Int(2)};
        // A state that can't be parsed becomes an empty value, so the clan still keeps its row in
        // the list.
        const Json state = Json::Parse(rows.Text(3)).value_or(Json());
        const int paidPlace = isContested && place.Score > 0 ? place.Number : 0;   // nobody wins anything for place 0
        Json clan = Json::Object({{"id", place.Clan}, {"league", league}, {"place", place.Number},
            {"score", place.Score}, {"prize", Leagues::PrizeOf(books, league, paidPlace).ToJson()}});
        for (const char* key : {"name", "slogan", "image", "level"})
            clan.Set(key, state[key]);
        clans.Add(std::move(clan));
    }
    return Json::Object({{"leagueId", league}, {"result", std::move(clans)}});
}

}

void Leagues::Enter(Books& books, int clan)
{
    books.Store.Run("INSERT INTO standings (clan, league) VALUES (?, ?)", clan, Lowest);
}

void Leagues::AddScore(Books& books, int clan, int64_t score)
{
    books.Store.Run("UPDATE standings SET score = score + ? WHERE clan = ?", score, clan);
}

// Counts the clans ahead in the same league; of equal scores the lower clan number is ahead, as in
// Standings. With scores 50, 30 and 30 for clans 7, 4 and 9, two are ahead of clan 9, which gives
// place 3. The count stops at 9,999, so no place exceeds LastPlace.
Leagues::Place Leagues::PlaceOf(Books& books, int clan)
{
    Rows row = books.Store.Query("SELECT score, (SELECT count(*) FROM (SELECT 1 FROM standings better WHERE "
                                 "better.league = own.league AND better.score >= own.score AND "
                                 "(better.score > own.score OR better.clan < own.clan) LIMIT ?)) "
                                 "FROM standings own WHERE clan = ?",
        LastPlace - 1, clan);
    return row.Next() ? Place{clan, row.Int(1) + 1, row.Int(0)} : Place();
}

// Places count from 1 and the list from 0, so place 1 reads item 0. Place 0, a place behind the
// end of the list and a league without a rule all give 0 silver.
Amount Leagues::PrizeOf(const Books& books, int league, int place)
{
    for (const auto& [key, rule] : books.Content.Options["ClanTournamentAwards"].Members())
        if (rule["id"].Int() == league && place >= 1 && place <= int(rule["places"].Count()))
            return Amount(rule["places"].Items()[place - 1]["price"]);
    return {KV::CurrencyType::Silver, 0};
}

bool Leagues::WereContested(Books& books)
{
    return books.Store.Number("SELECT value FROM marks WHERE name = 'last_week_contested'") != 0;
}

// Uses the stored league and place, since the clan may have changed its league when the week
// ended.
Amount Leagues::LastPrizeOf(Books& books, int clan)
{
    Rows row =
        books.Store.Query("SELECT last_league, last_place FROM standings WHERE clan = ? AND last_score > 0", clan);
    return row.Next() && WereContested(books) ? PrizeOf(books, row.Int(0), row.Int(1))
                                              : Amount(KV::CurrencyType::Silver, 0);
}

Json Leagues::Standings(Books& books)
{
    Json current = Json::List(), previous = Json::List();
    // The inner LIMIT ends the search at the second clan that has scored; more isn't needed to
    // know.
    const bool isContested =
        books.Store.Number("SELECT count(*) FROM (SELECT 1 FROM standings WHERE score > 0 LIMIT 2)") > 1;
    for (int league = Highest; league <= Lowest; ++league)
    {
        // The limit applies before the join, so only the shown clans' states are fetched.
        current.Add(LeagueOf(books, league, isContested,
            books.Store.Query("SELECT clan, row_number() OVER (ORDER BY score DESC, clan) AS place, score, state FROM "
                              "(SELECT clan, score FROM standings WHERE league = ? ORDER BY score DESC, clan LIMIT ?) "
                              "JOIN clans ON id = clan ORDER BY place",
                league, ShownClans)));
        previous.Add(LeagueOf(books, league, WereContested(books),
            books.Store.Query("SELECT clan, last_place, last_score, state FROM standings JOIN clans ON id = clan "
                              "WHERE last_league = ? AND last_place <= ? ORDER BY last_place",
                league, ShownClans)));
    }
    return Json::Object(
        {{"current", std::move(current)}, {"previous", std::move(previous)}, {"endTime", books.WeekEnd}});
}

}
