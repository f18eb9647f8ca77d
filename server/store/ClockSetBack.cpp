/*
 * Adjusts stored times after the clock has gone back from one time to an earlier one. Times in the
 * listed columns that would lie in the future become the present, while battles, chat bans and
 * clan buffs move by the whole jump. The weekly scores follow last.
 */
#include "server/store/ClockSetBack.h"

#include "engine/base/Format.h"
#include "server/books/Time.h"

namespace server
{

namespace
{

constexpr std::pair<const char*, const char*> Beginnings[]{{"players", "last_active"}, {"players", "changed_at"},
    {"sessions", "last_used"}, {"sessions", "ends"}, {"clans", "changed_at"}, {"clan_members", "joined_at"},
    {"clan_requests", "time"}, {"clan_refusals", "time"}, {"clan_gifts", "time"}, {"chat", "time"},
    {"feedback", "time"}};

/// The week's scores go on counting. Those of weeks that the clock has ended were paid, and are shown as last week's.
void BringBackWeek(Database& store, int64_t end)
{
    const int64_t before = store.Number("SELECT week FROM this_week");
    if (before <= end)
        return;
    // Must run before the next update, or it would also catch the current scores. If the clock
    // falls back two weeks, from week 28 to 14 in days, weeks 14 and 21 become 7, then 28 becomes
    // 14.
    store.Run("UPDATE OR REPLACE scores SET week = ? WHERE week BETWEEN ? AND ?", end - Week, end, before - Week);
    store.Run("UPDATE scores SET week = ? WHERE week = ?", end, before);
    store.Run("UPDATE marks SET value = ? WHERE name = 'week_end'", end);
}

}

void BringBackTimes(Database& store, int64_t before, int64_t now)
{
    for (const auto& [table, column] : Beginnings)
        store.RunScript(engine::Format("UPDATE {0} SET {1} = {2} WHERE {1} > {2}", table, column, now).c_str());
    const int64_t jump = before - now;
    store.Run("UPDATE battles SET started = started - ?", jump);
    // A ban keeps its remaining length: when 1000 becomes 400, an end at 1300 becomes 700.
    store.Run("UPDATE players SET chat_ban_until = chat_ban_until - ? WHERE chat_ban_until > ?", jump, before);
    store.Run("UPDATE clans SET state = json_set(state, '$.buffSwitchFrom', (state ->> 'buffSwitchFrom') - ?1) "
              "WHERE json_valid(state) AND state ->> 'buffSwitchFrom' > ?2",
        jump, before);
    BringBackWeek(store, EndOfWeek(now));
}

}
