/*
 * Tests how the server's time behaves when the machine's clock is wrong, leaps or stands still,
 * and what that does to timers, clans, premium time and weekly prizes. Two tests drive
 * server::ServerTime directly with made-up clocks. The others run a whole server: now is the true
 * time, clockError the clock's deviation from it, and Restart() and RestartMachine() tell a new
 * server process from a new run of the machine. The server follows a leap ahead only after it has
 * lasted for Patience, so SetClock() lets that much time pass.
 */
#include "server/ServerTime.h"
#include "server/books/Time.h"
#include "server/store/Database.h"
#include "tests/server/ServerPlayerTest.h"

using engine::Json;
using KV::DataKey;
using server::Day, server::Hour;

namespace
{

constexpr int64_t Patience = Hour / 6;   // of a machine that hasn't just started

// Counts on requests costing no time, so that only changes of now move the timers.
class ServerTimeTest : public ServerPlayerTest
{
protected:
    ServerTimeTest() { options.ReadyPlayers = true; }

    const TestClient::Fields workshop{{"id", "1"}, {"tankId", "2"}};   // half an hour
    const std::string kill = R"({"battleResult":2,"events":[{"type":7,"parameterId":6,"unitId":2}]})";

    std::string Upgrade() { return Do(DataKey::UpgradeModule, {{"unitId", "2"}, {"module", "Cannon"}}); }   // a minute
    int Level() { return client.Profile()["Tavro"]["2"]["moduleLevels"]["Cannon"].Int(); }
    int64_t Fight()
    {
        // The battle lasts a minute, and the result is the first award's value, which is 0 or less
        // if it wasn't paid.
        const int battle = client.StartBattle();
        now += 60;
        return client.EndBattle(battle, kill)["result"]["award"].Items().at(0)["value"].Whole();
    }
    void FoundClan() { client.SendForm("/public/clan", "name=Foxes&slogan=&image=clan_1"); }   // paid for 15 days
    bool HasClan() { return client.Enter()["ClanInfo"]["name"].Text() == "Foxes"; }

    /// The clock leaps and stays there until the server has decided whether to follow it.
    void SetClock(int64_t error)
    {
        clockError = error;
        // One request shows the server the leap, and the other, ten minutes later, finds the wait
        // over. These ten minutes count in the tests that add up times.
        ServersTime();
        now += Patience;
        ServersTime();
    }
    int64_t ServersTime() { return client.Ask("/data/GetScore")["time"].Whole(); }

    void Restart()
    {
        Start();
        // The new server has another free port, but the client keeps its session.
        client.Connect(gameServer->Url());
    }
    /// The machine was off for so long, and its clock is wrong now.
    void RestartMachine(int64_t pause, int64_t error = 0)
    {
        // Stopped before the time moves, so that the server sees nothing of the pause.
        gameServer.reset();
        now += pause;
        clockError = error;
        // Another text than before tells the server that the machine has started anew and that
        // Elapsed has begun again. After a mere Restart() both go on.
        options.MachineRun = "begun at " + std::to_string(now);
        // The machine has been up for a minute, which is less than Patience, so it counts as just
        // started.
        options.Elapsed = [this, start = now - 60] { return double(now - start); };
        Restart();
    }
};

}

TEST(ServerTimeClockTest, TheTimeNeverGoesBackAndFollowsAClockThatStaysAhead)
{
    // A leap ahead is followed after 600 seconds: one at 100 counts from 700. Another leap or a
    // return begins the wait again, so leaps at 100, 500 and 900 are followed at 1500. 50 seconds
    // are taken at once. When the clock is behind, the server's time only runs slower, by one
    // second in 1000: set back at 100, it is off by 1 at 1100 and by 4 at 4100.
    const struct
    {
        const char* what;
        std::vector<std::pair<int64_t, int64_t>> leaps;   // when, and how far the clock is off from then on
        std::vector<std::pair<int64_t, int64_t>> expected;   // when, and how far the server's time is
    } cases[]{
        {"ahead, and it stays", {{100, 30 * Day}}, {{699, 0}, {700, 30 * Day}, {5000, 30 * Day}}},
        {"ahead, and back soon", {{100, 30 * Day}, {600, 0}}, {{300, 0}, {700, 0}, {5000, 0}}},
        {"by an hour only", {{100, Hour}, {600, 0}, {1000, Hour}}, {{700, 0}, {1599, 0}, {1600, Hour}}},
        {"again and again", {{100, Day}, {500, 2 * Day}, {900, 3 * Day}}, {{1499, 0}, {1500, 3 * Day}}},
        {"ahead for long, then back", {{100, Day}, {2000, 0}}, {{1999, Day}, {5000, Day - 3}}},
        {"slightly ahead", {{100, 50}}, {{101, 50}}},
        {"back, which is made up for", {{100, -3}}, {{1100, -1}, {4000, -3}}},
        {"back by years", {{100, -4000 * Day}}, {{700, 0}, {4100, -4}}},
        {"back by years, until it is set right", {{100, -4000 * Day}, {3100, 0}}, {{3099, -3}, {3101, 0}}},
    };
    for (const auto& [what, leaps, expected] : cases)
    {
        SCOPED_TRACE(what);
        // Starts at Patience, as on a machine that has been running for a while. The clock then
        // shows begin at second 0.
        double elapsed = Patience, error = 0;
        constexpr int64_t begin = 20000 * Day;
        server::ServerTime time([&] { return double(begin - Patience) + elapsed + error; }, [&] { return elapsed; });
        time.Begin(0);
        const std::map<int64_t, int64_t> errorAt(leaps.begin(), leaps.end());
        const std::map<int64_t, int64_t> expectedAt(expected.begin(), expected.end());
        int64_t before = 0;
        for (int64_t second = 1; second <= 5000; ++second)
        {
            elapsed = double(Patience + second);
            if (const auto leap = errorAt.find(second); leap != errorAt.end())
                error = double(leap->second);
            // Checked at each second, before and independent of the expected deviations: the time
            // may stand still but not go back.
            EXPECT_GE(time.Now(), before) << "at " << second;
            // Decides and follows in the same second, so the reading after it contains the leap
            // already.
            time.Follow(time.LeapToFollow());
            before = time.Now();
            if (const auto off = expectedAt.find(second); off != expectedAt.end())
                EXPECT_NEAR(before - begin - second, off->second, 1) << "at " << second;
        }
    }
}

TEST(ServerTimeClockTest, AStallWhileTheClockIsReadCountsOnce)
{
    double now = 4000 * Day, stall = 0;
    // The stall passes while the clock is read, so it moves the clock and the elapsed time alike.
    // std::exchange() uses it up in one reading. Were it counted twice, the time would be 5
    // seconds ahead below.
    server::ServerTime time([&] { return now += std::exchange(stall, 0); }, [&] { return now; });
    time.Begin(0);
    stall = 5;
    time.Now();
    EXPECT_EQ(time.Now(), now);
}

/// A machine whose battery is empty starts with an old clock, and may find no time server for an evening.
TEST_F(ServerTimeTest, AClockThatIsBehindCostsNothing)
{
    Enter();
    FoundClan();
    Do(DataKey::BuyVip, {{"productCode", "vip_month"}});
    // What was paid for must end at the same moment after all four rounds, so this is taken before
    // the first.
    const Json before = client.Profile();
    const int gold = before["Gold"].Int();
    Fight();
    // Three minutes, two days, a week and almost eleven years. Each round has to end with the
    // right time again, as the next one starts from there.
    for (const int64_t error : {-3 * Hour / 60, -2 * Day, -server::Week, -4000 * Day})
    {
        SCOPED_TRACE(error);
        RestartMachine(Hour, error);
        SetClock(error);
        EXPECT_GT(Fight(), 0);
        // The clock is set right within the same run of the machine, so the server must also cope
        // with a correction that it meets at its start.
        Restart();
        SetClock(0);
        EXPECT_NEAR(ServersTime(), now, 1);
    }
    const Json after = client.Enter();
    EXPECT_EQ(after["VipExpiration"], before["VipExpiration"]);
    EXPECT_EQ(after["ClanInfo"]["maintenanceEnds"], before["ClanInfo"]["maintenanceEnds"]);
    EXPECT_EQ(after["Gold"].Int(), gold) << "no week has ended";
}

/// Somebody has set the clock ahead by years, and back again.
TEST_F(ServerTimeTest, TimersGoOnThoughTheClockIsBehindForYears)
{
    // Both timers begin under a time that is years ahead, and they must go by what elapses, not by
    // the clock.
    clockError = 4000 * Day;
    Enter();
    Upgrade();
    ASSERT_NE(Do(DataKey::BuyingConsumGet, workshop), BadRequest);
    clockError = 0;
    Restart();
    // The upgrade takes a minute, so it is unfinished after 50 seconds and done after 70.
    now += 50;
    EXPECT_EQ(Level(), 0);
    now += 20;
    EXPECT_EQ(Level(), 1);
    EXPECT_EQ(Do(DataKey::BuyingConsumApply, workshop), "INDIVIDUAL_PRODUCTION_RECEIVING_NOT_ALLOWED");
    gameServer.reset();
    // With the 70 seconds before, this makes 1810, just over the half hour of the workshop. The
    // time in which the server was off counts too.
    now += Hour / 2 - 60;
    Restart();
    EXPECT_EQ(Do(DataKey::BuyingConsumApply, workshop), "IndividualProductions Tavro");
    EXPECT_GT(Fight(), 0);
}

/// As on a virtual machine that was saved for the night: nothing has elapsed there.
TEST_F(ServerTimeTest, ALeapAheadThrowsNobodyOutAndEverythingElseKeepsItsEnd)
{
    for (const int64_t leap : {3 * Hour / 60, 20 * Hour, 10 * Day})
    {
        SCOPED_TRACE(leap);
        gameServer.reset();
        // Each leap begins with a new database, which can be removed only once the server has
        // stopped.
        std::filesystem::remove(options.Database);
        clockError = 0;
        Enter();
        Do(DataKey::BuyVip, {{"productCode", "vip_month"}});
        const int64_t end = profile["VipExpiration"].Whole();
        ASSERT_NE(Do(DataKey::BuyingConsumGet, workshop), BadRequest);
        const int battle = client.StartBattle();
        now += 60;
        const Json reward = client.EndBattle(battle, kill)["adsData"]["rewardsData"].Items().at(0);
        const TestClient::Fields watched{{"rewardId", reward["id"].Write()}, {"isComplete", "1"}, {"tankId", "1"}};
        // The advertisement and the second battle begin before the leap and end after it. Both
        // must still be rewarded, though by the clock they took up to ten days.
        client.Ask("/data/AdsWatchingStart", watched);
        const int next = client.StartBattle();

        clockError = leap;
        Restart();
        EXPECT_NEAR(ServersTime(), now, 1) << "it has patience";
        SetClock(leap);
        EXPECT_NEAR(ServersTime(), now + leap, 1);
        client.Ask("/data/AdsWatchingEnd", watched);
        EXPECT_EQ(client.Ask("/data/AdsGetReward", watched)["status"].Int(), 1);
        EXPECT_GT(client.EndBattle(next, kill)["result"]["award"].Items().at(0)["value"].Int(), 0);
        // The premium time keeps its end as a date, so a leap doesn't postpone it.
        EXPECT_EQ(client.Profile()["VipExpiration"].Whole(), end);
        // The workshop needs 1800 seconds. With the smallest leap only 60 + 600 + 180 = 840 have
        // passed, while the longer ones are far beyond it.
        const bool isReady = leap > Hour;
        EXPECT_EQ(Do(DataKey::BuyingConsumApply, workshop) == "IndividualProductions Tavro", isReady);
    }
}

TEST_F(ServerTimeTest, AWeekIsPaidOnceThoughTheClockHasEndedItTooEarly)
{
    Enter();
    Fight();
    const auto isPaid = [this] { return client.Enter()["weeklyAwards"].IsObject(); };   // tells each prize once
    SetClock(30 * Day);
    EXPECT_TRUE(isPaid());
    SetClock(0);
    // Nobody fights again, so any further prize would be for the same week. The checks reach 35
    // days, past the 30 of the leap, so the weeks that were ended too early also come by the true
    // clock.
    for (int week = 0; week < 6; ++week)
    {
        EXPECT_FALSE(isPaid());
        now += server::Week;
    }
}

/// Its upkeep lasts for 15 days, and nobody has paid for more.
TEST_F(ServerTimeTest, AClanCanStillBePaidForAWeekAfterAPauseOfTheServer)
{
    for (const bool hasOldClock : {false, true})
        for (const int64_t before : {1, 14, 40})
        {
            SCOPED_TRACE(std::to_string(before) + " days before the pause, " + std::to_string(hasOldClock));
            gameServer.reset();
            std::filesystem::remove(options.Database);
            Enter();
            FoundClan();
            now += before * Day;
            ASSERT_TRUE(HasClan());

            constexpr int64_t pause = 100 * Day;
            // An old clock shows the moment at which the machine was switched off, as if there had
            // been no pause.
            RestartMachine(pause, hasOldClock ? -pause : 0);
            SetClock(0);
            EXPECT_TRUE(HasClan());
            // The week may have begun while the server was still waiting, up to Patience before
            // now, hence the tolerance.
            EXPECT_NEAR(client.Profile()["ClanInfo"]["clanEnds"].Whole(), now + server::Week, Patience + 1);
            // Another start must not grant another week. The clan is there an hour before the end
            // and gone an hour after it.
            Restart();
            now += server::Week - Hour;
            EXPECT_TRUE(HasClan());
            now += 2 * Hour;
            EXPECT_FALSE(HasClan());
        }
}

/// A small computer runs for some hours each evening, and has asked a time server only when somebody plays already.
TEST_F(ServerTimeTest, EveningsOnALateComputerAreAsGoodAsOthers)
{
    Enter();
    FoundClan();
    Do(DataKey::GetDaily);
    const Json bonuses = client.Profile()["ClanInfo"]["buffs"];
    Do(DataKey::ClanActionBuffSelect, {{"id", bonuses.Items().at(1)["buffId"].Write()}});
    for (int day = 2; day < 18; ++day)
    {
        SCOPED_TRACE(day);
        // Off for 23 hours, with a clock that stood still meanwhile. Together with the ten minutes
        // in SetClock() and the 50 at the end of the loop, each round takes exactly a day.
        RestartMachine(Day - Hour, Hour - Day);
        EXPECT_TRUE(client.Enter()["DailyBonusIsObtained"].Bool()) << "it is the same day";
        SetClock(0);
        profile = client.Profile();
        EXPECT_EQ(profile["DaysInARow"].Int(), day);
        EXPECT_FALSE(profile["DailyBonusIsObtained"].Bool());
        // The bonus chosen on the first day can be changed on day 17, the last round, and not
        // before.
        EXPECT_EQ(profile["ClanInfo"]["isBuffSwitchAllowed"].Bool(), day > 16);
        Do(DataKey::GetDaily);
        now += Hour - Patience;
    }
}

/// The clock was a month ahead once. It is right again, but for one evening on which it has forgotten the year. Some
/// machines begin each evening with an old time.
TEST_F(ServerTimeTest, TimeGoesOnWhileTheMachineIsOffThoughTheClockIsBehind)
{
    // Going back by 20000 days puts the clock into the early 1970s.
    constexpr int64_t forgotten = -20000 * Day, pause = Day - Hour, evenings = 10;
    // At its start the clock is right, has stood still during the pause, or has lost the date.
    for (const int64_t errorAtStart : {int64_t{0}, -pause, forgotten})
    {
        SCOPED_TRACE(errorAtStart);
        gameServer.reset();
        std::filesystem::remove(options.Database);
        clockError = 0;
        Enter();
        SetClock(30 * Day);
        // The server's time stays almost 30 days ahead after this, so the true clock is behind it
        // on all the evenings.
        SetClock(0);
        const int64_t begin = ServersTime();
        for (int evening = 0; evening < evenings; ++evening)
        {
            RestartMachine(pause, errorAtStart);
            ServersTime();
            clockError = evening == 4 ? forgotten : 0;
            ServersTime();
            // Longer than Patience, so the server can make up its mind within each evening.
            now += Hour;
            ServersTime();
        }
        // Each evening adds 23 hours off and one on, ten days in all. The tolerance of a day
        // allows for one pause that the server couldn't measure.
        EXPECT_NEAR(ServersTime() - begin, evenings * Day, Day);
    }
}

/// A small computer without a battery has asked a time server in the minute after its start.
TEST_F(ServerTimeTest, PremiumTimeThatIsBoughtOnceTheTimeIsKnownLasts)
{
    Enter();
    // The clock stood still for the 20 hours, and the server's first request still sees this old
    // time.
    RestartMachine(20 * Hour, -20 * Hour);
    ServersTime();
    // Set right without waiting for Patience, so the purchase comes directly after the correction.
    clockError = 0;
    Do(DataKey::BuyVip, {{"productCode", "vip_day"}});
    const int64_t end = now + Day;
    SetClock(0);
    EXPECT_NEAR(ServersTime(), now, 1);
    // Counted from the old time, the day would end 20 hours too early and leave only four.
    EXPECT_NEAR(profile["VipExpiration"].Whole(), end, 1);
}
