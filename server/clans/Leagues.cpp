#include "server/clans/Leagues.h"

using namespace engine;

namespace server
{

namespace
{

constexpr const char* Scores = "SELECT c.id, coalesce(sum(m.week_score), 0), state FROM clans c "
                               "LEFT JOIN clan_members m ON m.clan = c.id WHERE state ->> 'league' = ? "
                               "GROUP BY c.id ORDER BY 2 DESC, c.id";

/// What a line of the standings shows. The whole clan comes when somebody asks for it.
Json ShortForm(int id, const Json& state, int league, int place, int score)
{
    Json clan = Json::Object({{"id", id}, {"league", league}, {"place", place}, {"score", score}});
    for (const char* key : {"name", "slogan", "image", "level"})
        clan.Set(key, state[key]);
    return clan;
}

Json League(int league, Json clans) { return Json::Object({{"leagueId", league}, {"result", std::move(clans)}}); }

Json LastWeek(Books& books, int league)
{
    Json clans = Json::List();
    Rows rows = books.Store.Query("SELECT id, state FROM clans WHERE state ->> '$.lastWeek.league' = ? "
                                  "ORDER BY state ->> '$.lastWeek.place'",
        league);
    while (rows.Next())
    {
        const Json state = Json::Parse(rows.Text(1)).value();
        const Json& last = state["lastWeek"];
        clans.Add(ShortForm(rows.Int(0), state, league, last["place"].Int(), last["score"].Int()));
    }
    return clans;
}

}

std::vector<Leagues::Place> Leagues::PlacesOf(Books& books, int league)
{
    std::vector<Place> places;
    Rows rows = books.Store.Query(Scores, league);
    while (rows.Next())
        places.push_back({rows.Int(0), int(places.size()) + 1, rows.Int(1)});
    return places;
}

Amount Leagues::PrizeOf(const Books& books, int league, int place)
{
    for (const auto& [key, rule] : books.Content.Options["ClanTournamentAwards"].Members())
        if (rule["id"].Int() == league && place >= 1 && place <= int(rule["places"].Count()))
            return Amount(rule["places"].Items()[place - 1]["price"]);
    return {KV::CurrencyType::Silver, 0};
}

Json Leagues::Standings(Books& books)
{
    Json current = Json::List(), previous = Json::List();
    for (int league = Highest; league <= Lowest; ++league)
    {
        Json clans = Json::List();
        {
            Rows rows = books.Store.Query(Scores, league);
            while (rows.Next())
                clans.Add(ShortForm(
                    rows.Int(0), Json::Parse(rows.Text(2)).value(), league, int(clans.Count()) + 1, rows.Int(1)));
        }
        current.Add(League(league, std::move(clans)));
        previous.Add(League(league, LastWeek(books, league)));
    }
    return Json::Object({{"current", std::move(current)}, {"previous", std::move(previous)}});
}

}
