#include "server/clans/Tournament.h"

#include "server/books/Time.h"
#include "server/clans/Clan.h"
#include "server/clans/Leagues.h"
#include "server/players/Players.h"

using namespace engine;

namespace server
{

namespace
{

int64_t PresentWeekEnd(Books& books)
{
    Rows row = books.Store.Query("SELECT value FROM marks WHERE name = 'week_end'");
    return row.Next() ? row.Long(0) : 0;
}

std::vector<int> BestPlayers(Books& books, int count)
{
    std::vector<int> players;
    Rows rows =
        books.Store.Query("SELECT id FROM players WHERE week_score > 0 ORDER BY week_score DESC, id LIMIT ?", count);
    while (rows.Next())
        players.push_back(rows.Int(0));
    return players;
}

/// All players of one server come from one country, so the areas have the same order.
void PayPlayers(Books& books)
{
    const Json& awards = books.Content.Options["TournamentAwards"];
    for (const char* area : {"world", "country", "region"})
        for (const Json& award : awards[area].Items())
        {
            size_t place = award["place"].Int();
            std::vector<int> best = BestPlayers(books, int(place));
            if (place == 0 || best.size() < place)
                continue;
            Player player = Players::Load(books, best.back());
            player.Earn(Amount(award["price"]));
            player.Edit("weeklyAwards")
                .Set(area, Json::Object({{"name", books.Country}, {"place", int(place)}, {"price", award["price"]}}));
            Players::Save(books, player);
        }
}

/// The clan's members find the notice in their next profile.
void Notify(Books& books, const Clan& clan, Json notice, const Amount& prize)
{
    notice.Set("award", prize.ToJson());
    for (const ClanMember& member : clan.Members())
    {
        Player player = Players::Load(books, member.Player);
        player.Earn(prize);
        player.Edit("ClanNotification").Add(notice);
        Players::Save(books, player);
    }
}

int64_t SilverContributed(Books& books, int clan)
{
    Rows row = books.Store.Query(
        "SELECT coalesce(sum(value), 0) FROM clan_transfers WHERE clan = ? AND currency = 'Silver' AND time >= ?", clan,
        books.Now - Week);
    row.Next();
    return row.Long(0);
}

/// The first clan rises, the last of three or more falls.
int NextLeague(int league, int place, size_t clans)
{
    if (place == 1)
        return std::max(league - 1, Leagues::Highest);
    return clans >= 3 && place == int(clans) ? std::min(league + 1, Leagues::Lowest) : league;
}

void PayClans(Books& books, const std::string& week)
{
    std::map<int, std::vector<Leagues::Place>> leagues;
    for (int league = Leagues::Highest; league <= Leagues::Lowest; ++league)
        leagues[league] = Leagues::PlacesOf(books, league);

    for (const auto& [league, places] : leagues)
        for (const Leagues::Place& place : places)
        {
            std::optional<Clan> clan = Clan::Load(books, place.Clan);
            if (!clan)
                continue;
            int next = NextLeague(league, place.Number, places.size());
            Json notice = Json::Object({{"Event", "league"}, {"id", week + "-prize"}, {"victory", true},
                {"league", next}, {"prevLeague", league}, {"place", place.Number},
                {"investment", SilverContributed(books, place.Clan)}});
            Amount prize = Leagues::PrizeOf(books, league, place.Number);
            if (place.Score > 0 && prize.Value > 0)
                Notify(books, *clan, notice, prize);
            if (next != league)
            {
                notice.Set("id", week + "-league");
                notice.Set("victory", false);
                Notify(books, *clan, notice, {prize.Currency, 0});
            }
            clan->Set("league", next);
            clan->Set("lastWeek", Json::Object({{"league", league}, {"place", place.Number}, {"score", place.Score}}));
            clan->Save();
        }
}

}

void EndWeekWhenOver(Books& books)
{
    int64_t end = PresentWeekEnd(books);
    if (books.Now < end)
        return;
    if (end != 0)
    {
        PayPlayers(books);
        PayClans(books, std::to_string(end));
        books.Store.Run("UPDATE players SET last_week_score = week_score, week_score = 0");
        books.Store.Run("UPDATE clan_members SET last_week_score = week_score, week_score = 0");
    }
    books.Store.Run("INSERT OR REPLACE INTO marks (name, value) VALUES ('week_end', ?)", EndOfWeek(books.Now));
}

}
