#include "server/store/TimeMoves.h"

#include "engine/base/Format.h"

namespace server
{

namespace
{

constexpr std::pair<const char*, const char*> Beginnings[]{{"players", "last_active"}, {"players", "changed_at"},
    {"sessions", "last_used"}, {"sessions", "ends"}, {"battles", "started"}, {"clans", "changed_at"},
    {"clan_members", "joined_at"}, {"clan_requests", "time"}, {"clan_refusals", "time"}, {"clan_gifts", "time"},
    {"chat", "time"}, {"feedback", "time"}, {"log", "time"}};

/// Their ends, in a clan's state. Each lasts for fifteen days.
constexpr const char* ClanPeriods[]{"maintenanceEnds", "premiumEnds", "buffSwitchFrom"};
constexpr int64_t ClanPeriod = 15 * Day;

/// The videos that players watch after their battles.
void MoveWatches(Database& store, const TimeLeap& leap)
{
    store.Run("UPDATE battles SET rewards = json_replace(rewards, '$.watches', (SELECT json_group_object(key, "
              "json_replace(value, '$.start', (value ->> 'start') + ?1, '$.end', (value ->> 'end') + ?1)) "
              "FROM json_each(rewards, '$.watches') WHERE type = 'object')) WHERE started >= ?2 AND "
              "json_valid(rewards) AND json_type(rewards, '$.watches') = 'object'",
        leap.Seconds, leap.First);
}

void MoveClanPeriods(Database& store, const TimeLeap& leap)
{
    // Nobody can pay a clan's upkeep in the time that the clock leaves out, and without it a clan ends for good.
    const bool isAhead = leap.Seconds > 0;
    for (const char* end : ClanPeriods)
        store.Run("UPDATE clans SET state = json_set(state, '$.' || ?1, (state ->> ?1) + ?2) "
                  "WHERE json_valid(state) AND state ->> ?1 > 0 AND state ->> ?1 >= ?3 AND changed_at >= ?4",
            end, leap.Seconds, isAhead ? 0 : leap.First + ClanPeriod, isAhead ? 0 : leap.First);
}

/// When the time has gone back, the week's scores go on counting. Those of weeks that the clock has ended were paid,
/// and are shown as last week's.
void BringBackWeek(Database& store, int64_t end)
{
    const int64_t before = store.Number("SELECT week FROM this_week");
    if (before <= end)
        return;
    store.Run("UPDATE OR REPLACE scores SET week = ? WHERE week BETWEEN ? AND ?", end - Week, end, before - Week);
    store.Run("UPDATE scores SET week = ? WHERE week = ?", end, before);
    store.Run("UPDATE marks SET value = ? WHERE name = 'week_end'", end);
}

}

void MoveTimes(Database& store, const TimeLeap& leap)
{
    MoveWatches(store, leap);
    MoveClanPeriods(store, leap);
    store.Run(
        "UPDATE marks SET value = value + ? WHERE name = 'end_of_pause' AND value >= ?", leap.Seconds, leap.First);
    for (const auto& [table, column] : Beginnings)
        store.RunScript(engine::Format(
            "UPDATE {0} SET {1} = {1} + {2} WHERE {1} > 0 AND {1} >= {3}", table, column, leap.Seconds, leap.First)
                            .c_str());
    BringBackWeek(store, EndOfWeek(leap.Now));
}

}
