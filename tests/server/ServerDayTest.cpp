/*
 * Checks when a game day or week ends for servers in different time zones, and that moving a
 * server between zones neither breaks a player's row of days nor pays him twice. A test sets the
 * zone through TZ and the time through now, then lets the same client come back and looks at its
 * counters. The zone has to be set before the server starts, which Begin() does for a fresh
 * database and Move() for the existing one.
 */
#include "tests/server/ServerPlayerTest.h"

#include <random>

using engine::Json;
using KV::DataKey;
using server::Calendar, server::Day, server::Hour;

namespace
{

// These are POSIX rules, whose sign is the reverse of the usual one: "<-03>3" is three hours
// behind UTC and "<+14>-14" fourteen hours ahead.
constexpr const char *NewYork = "EST5EDT,M3.2.0,M11.1.0", *SaoPaulo = "<-03>3", *Berlin = "CET-1CEST,M3.5.0,M10.5.0/3",
                     *Tokyo = "JST-9", *Kiritimati = "<+14>-14", *Baker = "<-12>12";

class ServerDayTest : public ServerPlayerTest
{
protected:
    // The old server goes first, then its database, so that the next player starts with day 1.
    void Begin(const char* zone)
    {
        gameServer.reset();
        std::filesystem::remove(options.Database);
        setenv("TZ", zone, 1);
        Enter();
    }
    void Move(const char* zone)
    {
        setenv("TZ", zone, 1);
        Start();
        client.Connect(gameServer->Url());
    }

    /// Between 18:00 and 21:30 in the zone, on a day after the 30th of September 2026.
    int64_t Evening(const char* zone, int day)
    {
        setenv("TZ", zone, 1);
        // The hour stays 0 and mktime() turns the minutes into hours, so 1290 becomes 21:30. It
        // also carries days over: day 60 of October is the 29th of November, after the end of
        // summer time in New York and Berlin.
        std::tm date{.tm_min = std::uniform_int_distribution(18 * 60, 21 * 60 + 30)(m_random),
            .tm_mday = day,
            .tm_mon = 9,
            .tm_year = 126,
            .tm_isdst = -1};
        return std::mktime(&date);
    }

    Json Fight()
    {
        const int battle = client.StartBattle();
        now += 120;
        return client.EndBattle(
            battle, R"({"battleResult":2,"events":[{"type":7,"parameterId":6,"unitId":2}]})")["result"];
    }

private:
    std::mt19937 m_random;
};

}

TEST_F(ServerDayTest, EachEveningHasItsBonusTasksAndDoubleRewards)
{
    for (const char* zone : {NewYork, SaoPaulo, Berlin})
    {
        SCOPED_TRACE(zone);
        for (int day = 1; day <= 60; ++day)
        {
            now = Evening(zone, day);
            day == 1 ? Begin(zone) : void(profile = client.Enter());
            ASSERT_EQ(profile["DaysInARow"].Int(), day);
            EXPECT_EQ(profile["DailyTasks"]["freeReplaces"].Int(), 1);
            Do(DataKey::TaskUpdate, {{"slot", "0"}});
            EXPECT_EQ(Do(DataKey::GetDaily).starts_with("DailyBonusIsObtained"), true);
            EXPECT_EQ(Fight()["doubled"].Count(), 1u);
        }
    }
}

/// The players live in the new zone. In the old one the days ended at midnight, UTC, as in older versions.
TEST_F(ServerDayTest, NoRowBreaksWhenTheServerGetsItsPlayersZone)
{
    for (const char* zone : {NewYork, SaoPaulo, Berlin, Tokyo})
        for (int attempt = 0; attempt < 5; ++attempt)
        {
            SCOPED_TRACE(zone);
            now = Evening(zone, 1);
            Begin(MidnightZone);
            now = Evening(zone, 2);
            Move(zone);
            // In October a New York evening lies between 22:00 and 1:30 UTC, on both sides of the
            // old midnight. One day may therefore be lost in the move, but the row must not start
            // again.
            for (int day = 2; day <= 5; now = Evening(zone, ++day))
                EXPECT_GE(client.Enter()["DaysInARow"].Int(), day - 1);
        }
}

TEST_F(ServerDayTest, ARunningDayGetsLongerAndTheGameShowsItsEnd)
{
    Begin(Berlin);
    const int64_t end = profile["NextDayServerTime"].Whole();
    Move(NewYork);
    now = end;
    const auto save = [this](int64_t knownEnd) {   // by a game that runs on
        const std::string data = Json::Object({{"NextDayServerTime", knownEnd}}).Write();
        return client.Ask("/player/save", {{"data", data}, {"lastTimestamp", std::to_string(server::GameTime(now))}});
    };
    profile = save(end)["profile"]["data"];
    EXPECT_EQ(profile["DaysInARow"].Int(), 1);
    // The day ends at 3:00 UTC in Berlin and at 9:00 UTC in New York, hence the 6 hours.
    EXPECT_EQ(profile["NextDayServerTime"].Whole(), end + 6 * Hour);
    EXPECT_FALSE(save(end + 6 * Hour).Find("profile")) << "it is sent once";
    now = end + 6 * Hour;
    EXPECT_EQ(client.Profile()["DaysInARow"].Int(), 2);
}

TEST_F(ServerDayTest, AServerThatMovesToAndFroHasADayEachDay)
{
    Begin(Berlin);
    for (int day = 1; day <= 14; ++day)
        for (const char* zone : {NewYork, Berlin})
        {
            // This comes before the move, so a failure names the zone that the server goes to
            // next.
            EXPECT_EQ(client.Enter()["DaysInARow"].Int(), day) << zone;
            now += Day / 2;
            Move(zone);
        }
}

TEST_F(ServerDayTest, AWeekIsPaidOnceWhereverTheServerIs)
{
    for (const auto& [from, to] : {std::pair(MidnightZone, NewYork), {MidnightZone, Tokyo}, {Kiritimati, Baker}})
    {
        SCOPED_TRACE(to);
        Begin(from);
        Fight();
        now = Calendar::OfMachine(now).EndOfWeek(now) - Hour;
        int prizes = 0;
        // The visits run from an hour before the week's end to about 44 hours after it, which
        // covers the 26 hours between Kiritimati and Baker.
        for (int visit = 0; visit < 16; ++visit)
        {
            Move(visit % 2 == 0 ? from : to);
            prizes += client.Enter()["weeklyAwards"].IsObject();
            Fight();
            now += 3 * Hour;
        }
        EXPECT_EQ(prizes, 1);
    }
}

TEST_F(ServerDayTest, WhatAClanGetsInTheEveningHasThatDaysDate)
{
    options.ReadyPlayers = true;
    now = 1'791'075'600;   // the 4th of October 2026, 1:00 UTC: still the 3rd in New York
    Begin(NewYork);
    client.SendForm("/public/clan", "name=Rust&slogan=&image=clan_2");
    Do(DataKey::ClanActionContribute, {{"prices", R"([{"currency":"Silver","value":"70"}])"}});
    EXPECT_EQ(profile["ClanInfo"]["contributionsLast"].Items().at(0)["time"].Whole(), 1'790'985'600)
        << "the 3rd, 0:00 UTC";
    EXPECT_NE(client.OpenPage("/public/profile/contribution").find("03.10.2026"), std::string::npos);
}

TEST(CalendarTest, DaysIgnoreDaylightSaving)
{
    // A day ends at 4:00 winter time: 4 + 5 = 9 UTC for New York, 4 - 1 = 3 for Berlin. The Irish
    // rule calls its winter time the daylight saving one, and an unknown zone counts as UTC.
    for (const auto& [zone, hour] : {std::pair(NewYork, 9), {Berlin, 3}, {"AEST-10AEDT,M10.1.0,M4.1.0/3", 18},
             {"IST-1GMT0,M10.5.0,M3.5.0/1", 4}, {"Nowhere/Invented", 4}})
        for (const int64_t now : {1'768'000'000, 1'784'000'000})   // January and July
        {
            setenv("TZ", zone, 1);
            EXPECT_EQ(Calendar::OfMachine(now).EndOfDay(now) % Day, hour * Hour) << zone;
        }
}
