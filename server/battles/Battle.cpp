/*
 * Keeps a player's battles in the store from registration to the answered report. Begin inserts
 * the row, Find loads it with the time the battle can have lasted, Add counts events in memory,
 * and Save writes them back. End stores the answer, after which IsOn no longer counts the battle
 * as running.
 */
#include "server/battles/Battle.h"

#include "engine/base/text/Digest.h"

using namespace engine;

namespace server
{

namespace
{

constexpr int KeptBattles = 20;   // of a player
constexpr size_t MostEventsAtOnce = 4000;
constexpr int64_t LongestLobby = 180;   // seconds between a battle's registration and its start

std::string DigestOf(std::span<const Json> events)
{
    std::string text;
    for (const Json& event : events)
        text += event.Write();
    return Md5(text);
}

/// Seconds from a battle's registration to its end.
int64_t LongestBattle(const Books& books)
{
    return books.Content.Options["GameData"]["battleDuration"].Whole() + LongestLobby;
}

}

int Battle::Begin(Books& books, const Player& player, const std::string& room, int clanFee)
{
    // Leaves the newest 19, so that the new row makes 20. In SQLite, LIMIT -1 means no limit; it
    // is there because OFFSET needs one.
    books.Store.Run(
        "DELETE FROM battles WHERE id IN (SELECT id FROM battles WHERE player = ? ORDER BY id DESC LIMIT -1 OFFSET ?)",
        player.Id(), KeptBattles - 1);
    // Premium state and clan fee are stored as they are now, so later changes don't affect this
    // battle's report.
    books.Store.Run("INSERT INTO battles (player, room, started, is_premium, clan_fee) VALUES (?, ?, ?, ?, ?)",
        player.Id(), room, books.Now, int(player.IsPremium(books.Now)), clanFee);
    return int(books.Store.LastId());
}

bool Battle::IsOn(Books& books, const Player& player)
{
    // Only the latest battle matters. One that was never reported stops counting when its longest
    // time is over.
    Rows last = books.Store.Query(
        "SELECT answer IS NULL AND started > ? FROM battles WHERE player = ? ORDER BY id DESC LIMIT 1",
        books.Now - LongestBattle(books), player.Id());
    return last.Next() && last.Int(0) != 0;
}

std::optional<Battle> Battle::Find(Books& books, const Player& player, int id)
{
    Rows row = books.Store.Query(
        "SELECT events, last_batch, answer, is_premium, started, (SELECT min(started) FROM battles AS later "
        "WHERE later.player = battles.player AND later.id > battles.id), clan_fee FROM battles WHERE id = ? AND player "
        "= ?",
        id, player.Id());
    if (!row.Next())
        return std::nullopt;
    // A player is in one battle at a time, so reports that come late or together earn nothing twice.
    const int64_t begin = row.Long(4), next = row.IsNull(5) ? books.Now : row.Long(5);
    // If the longest battle is 780 s, one begun at 1000 and followed by another at 1400 gets 400
    // s, however late its report. With no later battle it gets at most 780.
    const int64_t seconds = std::clamp<int64_t>(next - begin, 0, LongestBattle(books));
    Battle battle(id, BattleTotals(Json::Parse(row.Text(0)).value(), player, books.Content.Goods, double(seconds)));
    battle.m_endTime = begin + seconds;
    battle.m_isPremium = row.Int(3) != 0;
    battle.m_clanFee = row.Int(6);
    battle.m_lastBatch = Json::Parse(row.Text(1)).value();
    battle.m_answer = row.Text(2);
    return battle;
}

void Battle::Add(std::span<const Json> events)
{
    // Cut before the digest is made, so a resent batch is cut at the same place and still matches.
    events = events.first(std::min(events.size(), MostEventsAtOnce));
    const size_t lastCount = size_t(m_lastBatch["count"].Whole());
    const bool isRepeated =
        events.size() >= lastCount && DigestOf(events.first(lastCount)) == m_lastBatch["digest"].Text();
    // If the last batch had 3 events and this one has 5 that begin with the same 3, only the last
    // 2 are added.
    for (const Json& event : events.subspan(isRepeated ? lastCount : 0))
        m_totals.Add(event);
    // An empty batch leaves the last one in place, so that a resend after it is still recognized.
    if (!events.empty())
        m_lastBatch = Json::Object({{"count", int(events.size())}, {"digest", DigestOf(events)}});
}

void Battle::Save(Books& books) const
{
    // Totals and last batch go into one statement: saved apart, a resent batch could be counted
    // twice or lost.
    books.Store.Run("UPDATE battles SET events = ?, last_batch = ? WHERE id = ?", m_totals.ToStore().Write(),
        m_lastBatch.Write(), m_id);
}

void Battle::End(Books& books, const std::string& answer)
{
    books.Store.Run("UPDATE battles SET answer = ? WHERE id = ?", answer, m_id);
}

}
