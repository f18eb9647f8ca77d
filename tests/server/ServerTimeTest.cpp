#include "server/ServerTime.h"
#include "server/Throttle.h"
#include "server/books/Time.h"
#include "server/store/Database.h"
#include "tests/server/ServerPlayerTest.h"

using engine::Json;
using KV::DataKey;
using server::Day, server::Hour;

namespace
{

constexpr int64_t Patience = Hour / 6;

class ServerTimeTest : public ServerPlayerTest
{
protected:
    ServerTimeTest() { options.ReadyPlayers = true; }

    const TestClient::Fields workshop{{"id", "1"}, {"tankId", "2"}};   // half an hour
    const std::string kill = R"({"battleResult":2,"events":[{"type":7,"parameterId":6,"unitId":2}]})";

    std::string Upgrade() { return Do(DataKey::UpgradeModule, {{"unitId", "2"}, {"module", "Cannon"}}); }
    void Win()
    {
        const int battle = client.StartBattle();
        now += 60;
        client.EndBattle(battle, kill);
    }
    int WeeksBest()
    {
        return client.Ask("/data/GetScore")["stats"]["week"]["world"]["leaderBoard"].Items().at(0)["score"].Int();
    }
    /// The clock leaps and stays there until the server follows it.
    void SetClock(int64_t error)
    {
        clockError = error;
        ServersTime();
        now += Patience;
        ServersTime();
    }
    int64_t ServersTime() { return client.Ask("/data/GetScore")["time"].Whole(); }
    int Level() { return client.Profile()["Tavro"]["2"]["moduleLevels"]["Cannon"].Int(); }

    void Restart()
    {
        Start();
        client.Connect(gameServer->Url());
    }
    void RestartMachine()
    {
        options.MachineRun = "begun at " + std::to_string(now);
        options.Elapsed = [this, start = now.load()] { return double(now - start); };
        now += 60;
        Restart();
    }
};

}

TEST_F(ServerTimeTest, AnUpgradeTakesNoLongerThoughTheClockIsSetBack)
{
    Enter();
    Upgrade();   // one minute
    clockError = -Hour;
    now += 30;
    Do(DataKey::GetScore);
    EXPECT_EQ(Level(), 0);
    Restart();
    now += 30;
    Do(DataKey::GetScore);
    EXPECT_EQ(Level(), 1);
}

TEST(ThrottleTest, ALimitHoldsNoLongerThanItsSpanThoughTheTimeGoesBack)
{
    server::Throttle throttle(1, Hour);
    for (int64_t now : {4000 * Day, 3000 * Day})
    {
        EXPECT_TRUE(throttle.Allows("bob", now));
        EXPECT_FALSE(throttle.Allows("bob", now));
    }
}

/// Many machines start with an old time, until they have asked a time server.
TEST_F(ServerTimeTest, AClockThatIsWrongForAMomentChangesNothing)
{
    Enter();
    Win();
    clockError = -4000 * Day;
    Restart();
    Do(DataKey::GetScore);
    now += 60;
    clockError = 0;
    EXPECT_GT(WeeksBest(), 0);
}

TEST_F(ServerTimeTest, AWeekThatTheClockHasEndedTooEarlyPaysNoSecondTime)
{
    Enter();
    Win();
    const auto isPaid = [this] { return client.Enter()["weeklyAwards"].IsObject(); };   // tells each prize once
    SetClock(30 * Day);
    EXPECT_TRUE(isPaid());
    SetClock(0);
    EXPECT_FALSE(isPaid());
    now = server::EndOfWeek(now);
    EXPECT_FALSE(isPaid());
}

TEST(ServerTimeClockTest, TheTimeFollowsAClockThatStaysWhereItHasLeaptTo)
{
    const struct
    {
        const char* what;
        std::vector<std::pair<int64_t, int64_t>> leaps;   // when, and how far the clock is off from then on
        std::vector<std::pair<int64_t, int64_t>> expected;   // when, and how far the server's time is
    } cases[]{
        {"ahead, and it stays", {{100, 30 * Day}}, {{699, 0}, {700, 30 * Day}, {5000, 30 * Day}}},
        {"ahead, and back soon", {{100, 30 * Day}, {600, 0}}, {{300, 0}, {700, 0}, {5000, 0}}},
        {"by an hour only", {{100, Hour}, {600, 0}, {1000, Hour}}, {{700, 0}, {1599, 0}, {1600, Hour}}},
        {"back", {{100, -4000 * Day}}, {{699, 0}, {700, -4000 * Day}}},
        {"again and again", {{100, Day}, {500, 2 * Day}, {900, 3 * Day}}, {{1499, 0}, {1500, 3 * Day}}},
        {"ahead for long, then back", {{100, Day}, {2000, 0}}, {{1999, Day}, {2599, Day}, {2600, 0}}},
        {"slightly, which is made up for", {{100, 50}}, {{101, 0}, {200, 10}, {700, 50}}},
        {"slightly back", {{100, -50}}, {{200, -10}, {700, -50}}},
    };
    for (const auto& [what, leaps, expected] : cases)
    {
        SCOPED_TRACE(what);
        double elapsed = 0, error = 0;
        constexpr int64_t begin = 20000 * Day;
        server::ServerTime time([&] { return double(begin) + elapsed + error; }, [&] { return elapsed; });
        std::map<int64_t, int64_t> errorAt(leaps.begin(), leaps.end()), expectedAt(expected.begin(), expected.end());
        int64_t before = 0;
        for (int64_t second = 1; second <= 5000; ++second)
        {
            elapsed = double(second);
            if (const auto leap = errorAt.find(second); leap != errorAt.end())
                error = double(leap->second);
            const int64_t now = time.Now();
            EXPECT_GE(now, before) << "at " << second;
            const std::optional<server::TimeLeap> leap = time.LeapToFollow();
            if (leap)
                time.Follow(*leap);
            before = leap ? 0 : now;
            if (const auto off = expectedAt.find(second); off != expectedAt.end())
                EXPECT_NEAR(time.Now() - begin - second, off->second, 1) << "at " << second;
        }
    }
}

TEST(ServerTimeClockTest, AStallWhileTheClockIsReadCountsOnce)
{
    double now = 4000 * Day, stall = 5;
    server::ServerTime time([&] { return now += std::exchange(stall, 0); }, [&] { return now; });
    time.Now();
    EXPECT_EQ(time.Now(), now);
}

/// Somebody has played while the clock was years ahead.
TEST_F(ServerTimeTest, NothingLastsForYearsOnceTheClockIsRight)
{
    for (bool isWhileItRuns : {true, false})
    {
        SCOPED_TRACE(isWhileItRuns);
        gameServer.reset();
        std::filesystem::remove(options.Database);
        clockError = 4000 * Day;
        Enter();
        Win();
        Upgrade();
        Do(DataKey::BuyingConsumGet, {{"id", "1"}});
        now += 1;
        const TestClient::Fields save{
            {"data", "{}"}, {"lastTimestamp", std::to_string(server::GameTime(now + clockError))}};
        EXPECT_FALSE(client.Ask("/player/save", save).Find("profile")) << "the client has it";

        clockError = 0;
        if (!isWhileItRuns)
            Restart();
        Do(DataKey::GetScore);
        now += Hour / 6;   // the clock is trusted by then
        EXPECT_GT(WeeksBest(), 0);
        profile = client.Ask("/player/save", save)["profile"]["data"];
        EXPECT_EQ(profile["NextDayServerTime"].Whole(), server::EndOfDay(now));
        now += 1800;
        EXPECT_EQ(Do(DataKey::BuyingConsumApply, {{"id", "1"}, {"tankId", "2"}}), "IndividualProductions Tavro");
        EXPECT_EQ(Level(), 1);

        now = server::EndOfWeek(now);
        Do(DataKey::GetScore);
        EXPECT_EQ(profile["weeklyAwards"]["world"]["place"].Int(), 1);
    }
}

TEST_F(ServerTimeTest, WhatHasBegunKeepsItsRemainingTimeThoughTheClockLeaps)
{
    enum class Meanwhile
    {
        Nothing,
        Restart,
        TakenBack
    };
    for (const int64_t leap : {5 * Hour, 30 * Day, 4000 * Day, -30 * Day})
        for (const Meanwhile meanwhile : {Meanwhile::Nothing, Meanwhile::Restart, Meanwhile::TakenBack})
        {
            SCOPED_TRACE(std::to_string(leap) + " seconds, " + std::to_string(int(meanwhile)));
            gameServer.reset();
            std::filesystem::remove(options.Database);
            clockError = 0;
            Enter();
            const int64_t begin = now;
            Do(DataKey::BuyVip, {{"productCode", "vip_day"}});
            Upgrade();   // one minute
            ASSERT_NE(Do(DataKey::BuyingConsumGet, workshop), BadRequest);
            const int battle = client.StartBattle();

            clockError = leap;
            EXPECT_NEAR(ServersTime(), now, 1) << "it has patience";
            now += 50;
            if (meanwhile == Meanwhile::Restart)
                Restart();
            Do(DataKey::GetScore);
            EXPECT_EQ(Level(), 0);
            SetClock(leap);
            EXPECT_NEAR(ServersTime(), now + leap, 1);
            if (meanwhile == Meanwhile::TakenBack)
                SetClock(0);

            Do(DataKey::GetScore);
            EXPECT_EQ(Level(), 1);
            EXPECT_NEAR(profile["VipExpiration"].Whole() - ServersTime(), begin + Day - now, 2);
            EXPECT_EQ(client.EndBattle(battle, kill)["result"]["award"].Items().at(0)["value"].Int(), 300);
            EXPECT_EQ(Do(DataKey::BuyingConsumApply, workshop), "INDIVIDUAL_PRODUCTION_RECEIVING_NOT_ALLOWED");
            now = begin + Hour / 2 + 1;
            EXPECT_EQ(Do(DataKey::BuyingConsumApply, workshop), "IndividualProductions Tavro");
        }
}

/// A small computer has no battery for its clock, which goes on where it stopped until it has asked a time server.
TEST_F(ServerTimeTest, WhatHasBegunBeforeTheMachinesStartGoesByTheClock)
{
    Enter();
    Do(DataKey::BuyVip, {{"productCode", "vip_day"}});
    Do(DataKey::BuyingConsumGet, workshop);

    now += 60;
    gameServer.reset();
    clockError = -2 * Day;
    now += 2 * Day;
    RestartMachine();
    EXPECT_NEAR(ServersTime(), now - 2 * Day, 1);
    EXPECT_EQ(Do(DataKey::BuyingConsumApply, workshop), "INDIVIDUAL_PRODUCTION_RECEIVING_NOT_ALLOWED");
    Do(DataKey::BuyVip, {{"productCode", "vip_day"}});
    Upgrade();
    const int64_t bought = now;
    SetClock(0);

    Do(DataKey::GetScore);
    EXPECT_EQ(Level(), 1);
    EXPECT_NEAR(profile["VipExpiration"].Whole(), bought + Day, 2) << "the first day of premium time is over";
    EXPECT_EQ(Do(DataKey::BuyingConsumApply, workshop), "IndividualProductions Tavro");
}

TEST_F(ServerTimeTest, PremiumTimeThatAnOlderServerHasSoldKeepsItsEnd)
{
    Enter();
    Do(DataKey::BuyVip, {{"productCode", "vip_month"}});
    const int64_t end = profile["VipExpiration"].Whole();
    gameServer.reset();
    server::Database(options.Database).Run("UPDATE records SET record = json_remove(record, '$.PremiumPurchases')");
    Restart();
    Upgrade();
    SetClock(2 * Day);
    Do(DataKey::BuyVip, {{"productCode", "vip_day"}});
    EXPECT_EQ(profile["VipExpiration"].Whole(), end + Day);
}

TEST_F(ServerTimeTest, NoClanEndsByALeapOfTheClock)
{
    Enter();
    client.SendForm("/public/clan", "name=Foxes&slogan=&image=clan_1");
    for (const int64_t age : {Hour, 20 * Day})   // its upkeep lasts for 15 days
    {
        SCOPED_TRACE(age);
        now += age;
        RestartMachine();
        client.Enter();
        for (const int64_t leap : {100 * Day, int64_t(0)})
        {
            SetClock(leap);
            EXPECT_EQ(client.Profile()["ClanInfo"]["name"].Text(), "Foxes") << leap;
        }
    }
}

/// Its upkeep lasts for 15 days, and nobody has paid for more.
TEST_F(ServerTimeTest, AClanCanStillBePaidForAWeekAfterAPauseOfTheServer)
{
    for (const bool isNewMachineRun : {false, true})
        for (const int64_t before : {1, 14, 40})
        {
            SCOPED_TRACE(std::to_string(before) + " days before the pause, " + std::to_string(isNewMachineRun));
            gameServer.reset();
            std::filesystem::remove(options.Database);
            Enter();
            client.SendForm("/public/clan", "name=Foxes&slogan=&image=clan_1");
            const auto hasClan = [this] { return client.Enter()["ClanInfo"]["name"].Text() == "Foxes"; };
            now += before * Day;
            ASSERT_TRUE(hasClan());

            gameServer.reset();
            now += 100 * Day;
            isNewMachineRun ? RestartMachine() : Restart();
            EXPECT_TRUE(hasClan());
            Restart();
            now += server::Week - Hour;
            EXPECT_TRUE(hasClan());
            now += 2 * Hour;
            EXPECT_FALSE(hasClan());
        }
}

TEST_F(ServerTimeTest, AMachineThatStartsWithItsClockAheadTakesNoPaidUpkeep)
{
    Enter();
    client.SendForm("/public/clan", "name=Foxes&slogan=&image=clan_1");
    for (const int64_t paid : {14 * Day, 59 * Day})
    {
        SCOPED_TRACE(paid / Day);
        gameServer.reset();
        server::Database(options.Database)
            .Run("UPDATE clans SET state = json_set(state, '$.maintenanceEnds', ?)", now + paid);
        const int64_t end = now + paid;
        now += Hour;
        clockError = 30 * Day;
        RestartMachine();
        client.Enter();
        SetClock(0);
        EXPECT_EQ(client.Enter()["ClanInfo"]["maintenanceEnds"].Whole(), end);
    }
}

TEST_F(ServerTimeTest, AWatchedVideoPaysThoughTheClockLeaps)
{
    Enter();
    for (const int64_t leap : {-30 * Day, 30 * Day})
    {
        SCOPED_TRACE(leap);
        const int battle = client.StartBattle();
        now += 60;
        const Json reward = client.EndBattle(battle, kill)["adsData"]["rewardsData"].Items().at(0);
        const TestClient::Fields watched{{"rewardId", reward["id"].Write()}, {"isComplete", "1"}, {"tankId", "1"}};
        client.Ask("/data/AdsWatchingStart", watched);
        SetClock(leap);
        client.Ask("/data/AdsWatchingEnd", watched);
        EXPECT_EQ(client.Ask("/data/AdsGetReward", watched)["status"].Int(), 1);
    }
}

TEST_F(ServerTimeTest, PremiumTimeOfManyPurchasesKeepsItsRemainingTime)
{
    Enter();
    constexpr int days = 7;
    for (int day = 0; day < days; ++day)
        Do(DataKey::BuyVip, {{"productCode", "vip_day"}});
    const int64_t end = now + days * Day;
    for (const int64_t leap : {30 * Day, int64_t(0)})
    {
        SetClock(leap);
        EXPECT_NEAR(client.Profile()["VipExpiration"].Whole(), end + leap, 2);
    }
}

/// A small computer is started each evening, and has asked a time server only when somebody plays already.
TEST_F(ServerTimeTest, EachDayHasItsBonusThoughTheClockIsLate)
{
    Enter();
    Do(DataKey::GetDaily);
    for (int day = 2; day < 5; ++day)
    {
        SCOPED_TRACE(day);
        clockError -= Day;
        now += Day - 60;
        RestartMachine();
        EXPECT_TRUE(client.Enter()["DailyBonusIsObtained"].Bool()) << "it is the same day";
        SetClock(0);
        profile = client.Profile();
        EXPECT_EQ(profile["DaysInARow"].Int(), day);
        EXPECT_FALSE(profile["DailyBonusIsObtained"].Bool());
        Do(DataKey::GetDaily);
    }
}

/// Some machines don't correct how fast their clock goes, but set it by a little each day.
TEST_F(ServerTimeTest, ARestartKeepsWhatTheClockWasCorrectedBy)
{
    Enter();
    for (const int64_t error : {50, 100, 150, 100, 50, 0, -50, -100})
    {
        SCOPED_TRACE(error);
        clockError = error;
        for (int minute = 0; minute < 10; ++minute)
        {
            now += 60;
            ServersTime();
        }
        Restart();
        EXPECT_NEAR(ServersTime(), now + error, 10);
    }
}

/// It corrected a player's record only when he came again.
TEST_F(ServerTimeTest, NobodyWaitsForYearsSinceTheClockOfAnOlderServerWasAhead)
{
    clockError = 4000 * Day;
    Enter();
    Upgrade();
    Do(DataKey::BuyingConsumGet, workshop);
    gameServer.reset();
    clockError = 0;
    server::Database(options.Database)
        .RunScript("UPDATE sessions SET last_used = last_used - 4000 * 86400;"
                   "UPDATE players SET changed_at = changed_at - 4000 * 86400;"
                   "UPDATE marks SET value = value - 3997 * 86400 WHERE name = 'week_end';"
                   "DELETE FROM marks WHERE name LIKE 'machine %'");
    Restart();
    now += Hour / 2;
    EXPECT_EQ(Level(), 1);
    EXPECT_EQ(client.Profile()["NextDayServerTime"].Whole(), server::EndOfDay(now));
    EXPECT_EQ(Do(DataKey::BuyingConsumApply, workshop), "IndividualProductions Tavro");
}
