#include "server/battles/Battle.h"

using namespace engine;

namespace server
{

int Battle::Begin(Books& books, const Player& player, const std::string& room)
{
    books.Store.Run("UPDATE battles SET is_open = 0 WHERE player = ? AND is_open = 1", player.Id());
    books.Store.Run("INSERT INTO battles (player, room, started) VALUES (?, ?, ?)", player.Id(), room, books.Now);
    return int(books.Store.LastId());
}

std::optional<Battle> Battle::Find(Books& books, const Player& player, int id)
{
    Rows row = books.Store.Query(
        "SELECT events, last_batch, answer FROM battles WHERE id = ? AND player = ? AND (is_open OR answer NOT NULL)",
        id, player.Id());
    if (!row.Next())
        return std::nullopt;
    Battle battle(id, BattleTotals(Json::Parse(row.Text(0)).value(), player, books.Content.Goods));
    battle.m_lastBatch = Json::Parse(row.Text(1)).value();
    battle.m_answer = row.Text(2);
    return battle;
}

void Battle::Add(const std::vector<Json>& events)
{
    const std::vector<Json>& last = std::as_const(m_lastBatch).Items();
    bool isRepeated = events.size() >= last.size() && std::equal(last.begin(), last.end(), events.begin());
    for (size_t i = isRepeated ? last.size() : 0; i < events.size(); ++i)
        m_totals.Add(events[i]);
    if (!events.empty())
        m_lastBatch = Json::List(events);
}

void Battle::Save(Books& books) const
{
    books.Store.Run("UPDATE battles SET events = ?, last_batch = ? WHERE id = ?", m_totals.ToStore().Write(),
        m_lastBatch.Write(), m_id);
}

void Battle::End(Books& books, const std::string& answer)
{
    books.Store.Run("UPDATE battles SET is_open = 0, answer = ? WHERE id = ?", answer, m_id);
}

}
