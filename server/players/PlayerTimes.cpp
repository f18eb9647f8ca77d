/*
 * Shifts the players' stored times after the server's clock has leapt. MovePlayersTimes() moves
 * the chat bans in one statement, then loads, moves and saves the changed records one by one;
 * BringBackTimes() corrects a single player who is already loaded. Both hand the record to
 * RecordTimes, which asks the TimeLeap for new values and edits an entry where they differ, so an
 * unaffected record isn't written again.
 */
#include "server/players/PlayerTimes.h"

#include "engine/base/Log.h"
#include "game/interfaces/economy/GlobalMapTypeProduct.h"
#include "server/players/Players.h"

using namespace engine;
using KV::GlobalMapTypeProduct;

namespace server
{

namespace
{

class RecordTimes
{
public:
    RecordTimes(const Books& books, Player& player, const TimeLeap& leap)
        : m_books(books),
          m_player(player),
          m_leap(leap)
    {
    }

    void Move()
    {
        for (const auto& [key, duration] : {std::pair("SalesAnnounced", int64_t{0}), {"EndBanTimeForJoinClan", Day}})
            if (const int64_t time = m_player[key].Whole(), moved = m_leap.Moved(time, duration); moved != time)
                m_player.Edit(key) = moved;
        m_player.MovePremium(m_leap);
        MoveDay();
        for (const auto& [id, record] : m_player["Tavro"].Members())
            if (Json moved = Moved(record); moved != record)
                m_player.Edit("Tavro").At(id) = std::move(moved);
        MoveProductions();
    }

private:
    /// The day lasts until the next midnight. If a leap ahead has left one out, another day in a row has begun.
    void MoveDay()
    {
        // The end itself belongs to the next day, so the day's last second is moved instead, and
        // EndOfDay() leads from there to a midnight.
        const int64_t end = m_player["NextDayServerTime"].Whole(), lastMoment = end - 1;
        const int64_t moved = m_leap.Moved(lastMoment);
        if (moved == lastMoment)
            return;
        // Counted in days: an end of 10 moves ahead by 3 when it is 12.5 now. The last second goes
        // to 12.99 and is cut to 12.5, whose day ends at 13. As 10 is past and 13 is not, 12 is
        // stored: a day that is over.
        const int64_t newEnd = EndOfDay(std::min(moved, m_leap.Now));
        const bool hasNextBegun = end <= m_leap.Now && newEnd > m_leap.Now;
        m_player.Edit("NextDayServerTime") = hasNextBegun ? newEnd - Day : newEnd;
    }

    Json Moved(Json vehicle) const
    {
        const Catalogue& goods = m_books.Content.Goods;
        const std::vector<int64_t>& durations = goods.ResearchSeconds();
        const auto level = size_t(vehicle["moduleLevels"][vehicle["awaitedModule"].Text()].Int());
        // moduleReadyTime is in game time and the leap in Unix time, hence the conversion both
        // ways. A level beyond the table has no duration, so its time stays.
        if (Vehicle::IsUpgrading(vehicle) && level < durations.size())
            vehicle.Set("moduleReadyTime",
                GameTime(m_leap.Moved(UnixTime(vehicle["moduleReadyTime"].Whole()), durations[level])));
        for (Json& thing : vehicle.At("consumables").Items())
            if (const Item* item = goods.FindItem(thing["id"].Int()); item && item->Lifetime > 0)
                thing.Set("deathTime", m_leap.Moved(thing["deathTime"].Whole(), item->Lifetime));
        return vehicle;
    }

    /// The times in a production's record, and how long they lie ahead of its beginning.
    static std::vector<std::pair<const char*, int64_t>> TimesOf(const Json& production)
    {
        const int64_t duration = production["duration"].Whole();
        switch (GlobalMapTypeProduct(production["type"].Int()))
        {
        case GlobalMapTypeProduct::buyingConsumable:
            return {{"startTimeReceipt", duration}};
        case GlobalMapTypeProduct::buyingBuff:
            // With a duration of 60 and a timeout of 30, cooldown lies 60 and deathTime 90 after
            // the beginning.
            return {{"cooldown", duration}, {"deathTime", duration + production["timeout"].Whole()}};
        default:
            return {{"deathTime", duration}, {"lastGetTime", 0}};
        }
    }

    void MoveProductions()
    {
        Json own = m_player["IndividualProductions"];
        for (Json& progress : own.Items())
            for (const Json& production : m_books.Content.Options["IndividualProduction"]["productions"].Items())
                if (production["id"] == progress["id"])
                    for (const auto& [key, duration] : TimesOf(production))
                        if (const Json* time = std::as_const(progress).Find(key))
                            progress.Set(key, m_leap.Moved(time->Whole(), duration));
        if (own != m_player["IndividualProductions"])
            m_player.Edit("IndividualProductions") = std::move(own);
    }

    const Books& m_books;
    Player& m_player;
    const TimeLeap& m_leap;
};

/// A broken record keeps nobody else's time from moving.
void MoveTimesOf(Books& books, int id, const TimeLeap& leap)
try
{
    Player player = Players::Load(books, id);
    RecordTimes(books, player, leap).Move();
    // Edit() counts as news, so Save() sets changed_at to the present.
    if (player.IsEdited())
        Players::Save(books, player);
}
catch (const std::exception&)
{
    Log::Exception("The times of player " + std::to_string(id) + " can't be moved");
}

}

void BringBackTimes(const Books& books, Player& player)
{
    const int64_t ahead = player["NextDayServerTime"].Whole() - EndOfDay(books.Now);
    // If today ends at day 10 and the record says 13, its times go back by 3 days. A difference of
    // one day is left alone. The caller has to save the player.
    if (ahead > Day)
        RecordTimes(books, player, {.First = books.Now, .Seconds = -ahead, .Now = books.Now}).Move();
}

void MovePlayersTimes(Books& books, const TimeLeap& leap)
{
    // A ban moves if it began at First or later, which its end shows: with First at 1000 and a ban
    // of 600, ends from 1600 on are moved.
    const int64_t ban = books.Content.Options["Chat"]["moderatorAvailableBanTime"].Whole();
    books.Store.Run("UPDATE players SET chat_ban_until = chat_ban_until + ? WHERE chat_ban_until > 0 AND "
                    "chat_ban_until >= ?",
        leap.Seconds, leap.First + ban);

    // Whatever has begun in a record has also changed it.
    std::vector<int> changed;
    // Compared with the moved start of the leap, unlike the bans above. The ids are collected
    // first because Save() writes the column that this query filters by.
    for (Rows rows = books.Store.Query("SELECT id FROM players WHERE changed_at >= ?", leap.First + leap.Seconds);
         rows.Next();)
        changed.push_back(rows.Int(0));
    for (int id : changed)
        MoveTimesOf(books, id, leap);
}

}
