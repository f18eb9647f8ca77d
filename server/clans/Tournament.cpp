/*
 * Closes a week that is over and opens the next. EndWeekWhenOver pays the players from the scores,
 * then PayClans freezes the clans' result in the last_ columns of "standings" and works from these
 * alone. Each payout runs through Guarded, also a member's inside that of his clan, so a failure
 * stays with the one it concerns. Prizes reach a player by loading, changing and saving his whole
 * record.
 */
#include "server/clans/Tournament.h"

#include "engine/base/Log.h"
#include "server/Refusal.h"
#include "server/books/Time.h"
#include "server/clans/Clan.h"
#include "server/clans/Leagues.h"
#include "server/players/Players.h"

using namespace engine;

namespace server
{

namespace
{

/// Runs one payout in isolation, so that a corrupt record only costs its owner the prize.
void Guarded(Books& books, const std::string& whom, const std::function<void()>& pay)
try
{
    // An exception in pay skips Keep and ends in the handler below, so the caller goes on with the
    // next payout.
    Savepoint savepoint(books.Store);
    pay();
    savepoint.Keep();
}
catch (...)
{
    Log::Exception("The week's end leaves out " + whom);
}

void ChangePlayer(Books& books, int id, const std::function<void(Player&)>& change)
{
    Guarded(books, "player " + std::to_string(id), [&] {
        Player player = Players::Load(books, id);
        change(player);
        Players::Save(books, player);
    });
}

/// All players of one server come from one country, so the areas have the same order.
void PayPlayers(Books& books)
{
    const Json& awards = books.Content.Options["TournamentAwards"];
    for (const char* area : {"world", "country", "region"})
        for (const Json& award : awards[area].Items())
        {
            const int place = award["place"].Int();
            // Place 3 skips two rows; of equal scores the lower player number wins.
            const int winner =
                int(books.Store.Number("SELECT player FROM scores WHERE week = (SELECT week FROM this_week) "
                                       "ORDER BY score DESC, player LIMIT 1 OFFSET ?",
                    place - 1));
            // SQLite takes a negative OFFSET as 0, so place 0 would find the best player. A winner
            // of 0 means that fewer players have scored than there are places.
            if (place <= 0 || winner == 0)
                continue;
            // One player can win in several areas. Each award loads him anew, after the previous
            // one has been saved.
            ChangePlayer(books, winner, [&](Player& player) {
                player.Earn(Amount(award["price"]));
                player.Edit("weeklyAwards")
                    .Set(area, Json::Object({{"name", books.Country}, {"place", place}, {"price", award["price"]}}));
            });
        }
}

/// The clan's members find the notice in their next profile. Those of earlier weeks are dropped: whoever was away for
/// long is told of the last one.
void Notify(Books& books, const Clan& clan, const std::string& week, Json notice, const Amount& prize)
{
    // Both notices of one week begin with the same number, so the "-league" notice doesn't remove
    // the "-prize" notice added just before it.
    const auto isOld = [&week](const Json& earlier) {
        return earlier["Event"].Text() == "league" && !earlier["id"].Text().starts_with(week);
    };
    notice.Set("award", prize.ToJson());
    for (const ClanMember& member : clan.Members())
        ChangePlayer(books, member.Player, [&](Player& player) {
            player.Earn(prize);
            std::vector<Json>& notices = player.Edit("ClanNotification").Items();
            std::erase_if(notices, isOld);
            notices.push_back(notice);
        });
}

int64_t SilverContributed(Books& books, int clan, int64_t weekEnd)
{
    return books.Store.Number(
        "SELECT sum(value + fee) FROM clan_gifts WHERE clan = ? AND currency = 'Silver' AND time >= ?", clan,
        weekEnd - Week);
}

/// The first clan is promoted if it has scored; the last of three or more is relegated.
int NextLeague(int league, const Leagues::Place& place, size_t clans)
{
    // League numbers fall towards the top: the winner of league 3 moves to 2, and the winner of
    // league 1 stays.
    if (place.Number == 1 && place.Score > 0)
        return std::max(league - 1, Leagues::Highest);
    // The last of five in league 2 moves to 3. Of two clans none is relegated, and in league 4 the
    // last stays.
    return clans >= 3 && place.Number == int(clans) ? std::min(league + 1, Leagues::Lowest) : league;
}

void PayClan(Books& books, int64_t weekEnd, int league, int next, const Leagues::Place& place)
{
    const std::string week = std::to_string(weekEnd);
    std::optional<Clan> clan = Clan::Load(books, place.Clan);
    if (!clan)
        return;
    Json notice = Json::Object(
        {{"Event", "league"}, {"id", week + "-prize"}, {"victory", true}, {"league", league}, {"prevLeague", league},
            {"place", place.Number}, {"investment", SilverContributed(books, place.Clan, weekEnd)}});
    Amount prize = Leagues::PrizeOf(books, league, place.Number);
    // Notify takes the notice by value, so its changes and those made below for the second notice
    // don't mix.
    if (place.Score > 0 && prize.Value > 0)
        Notify(books, *clan, week, notice, prize);
    if (next != league)
    {
        notice.Set("id", week + "-league");
        notice.Set("victory", false);
        notice.Set("league", next);
        // The prize was credited above, so this notice carries an amount of 0.
        Notify(books, *clan, week, notice, {prize.Currency, 0});
        books.Store.Run("UPDATE standings SET league = ? WHERE clan = ?", next, place.Clan);
    }
    clan->Set("league", next);
    clan->Save();
}

/// Only the few clans that win a prize or change their league are loaded.
void PayClans(Books& books, int64_t weekEnd)
{
    // The right-hand sides see the row as it was before the update, so last_score gets the old
    // score although the same statement sets score to 0.
    books.Store.Run(
        "UPDATE standings SET last_league = league, last_score = standings.score, last_place = place, score = 0 FROM "
        "(SELECT clan AS ranked, row_number() OVER (PARTITION BY league ORDER BY score DESC, clan) AS place "
        "FROM standings) WHERE ranked = clan");
    // Reads last_score, so it must follow the update above, and WereContested below reads the mark
    // it writes.
    books.Store.Run("INSERT OR REPLACE INTO marks "
                    "SELECT 'last_week_contested', count(*) > 1 FROM standings WHERE last_score > 0");
    if (!Leagues::WereContested(books))
        return;
    for (int league = Leagues::Highest; league <= Leagues::Lowest; ++league)
    {
        // The rows are collected first, because NextLeague needs the number of clans and PayClan
        // writes to the same table. Selecting by last_league keeps a clan just relegated from 1 to
        // 2 from being handled again in league 2.
        std::vector<Leagues::Place> places;
        for (Rows rows =
                 books.Store.Query("SELECT clan, last_place, last_score FROM standings WHERE last_league = ?", league);
             rows.Next();)
            places.push_back({rows.Int(0), rows.Int(1), rows.Int(2)});
        for (const Leagues::Place& place : places)
        {
            const int next = NextLeague(league, place, places.size());
            if (next != league || Leagues::PrizeOf(books, league, place.Number).Value > 0)
                Guarded(
                    books, "clan " + std::to_string(place.Clan), [&] { PayClan(books, weekEnd, league, next, place); });
        }
    }
}

}

int64_t EndWeekWhenOver(Books& books)
{
    const int64_t planned = books.Store.Number("SELECT week FROM this_week");
    if (const int64_t end = books.Calendar.ActualEnd(planned); books.Now < end)
        return end;
    // Without a stored week there is nothing to pay, and only the next one is set up.
    if (planned != 0)
    {
        Clan::EndAbandoned(books);
        PayPlayers(books);
        PayClans(books, planned);
        // The condition spares the rows in which both scores are 0 already.
        books.Store.Run("UPDATE clan_members SET last_week_score = week_score, week_score = 0 "
                        "WHERE week_score <> 0 OR last_week_score <> 0");
    }
    // In another zone the same Monday may only be about to begin.
    const int64_t next = books.Calendar.EndOfWeek(std::max(books.Now, planned + Week / 2));
    // Scores are filed under the end of their week. Normally that equals next - Week and nothing
    // changes; if the calendar now gives another time, they move along.
    books.Store.Run("UPDATE OR REPLACE scores SET week = ?1 WHERE week = ?2 AND ?1 <> ?2", next - Week, planned);
    books.Store.Run("INSERT OR REPLACE INTO marks (name, value) VALUES ('week_end', ?)", next);
    return next;
}

}
