#include "server/Throttle.h"
#include "server/books/Time.h"
#include "tests/server/ServerPlayerTest.h"

using engine::Json;
using KV::DataKey;
using server::Day, server::Hour;

namespace
{

class ServerTimeTest : public ServerPlayerTest
{
protected:
    ServerTimeTest() { options.ReadyPlayers = true; }

    std::string Upgrade() { return Do(DataKey::UpgradeModule, {{"unitId", "2"}, {"module", "Cannon"}}); }
    void Win()
    {
        const int battle = client.StartBattle();
        now += 60;
        client.EndBattle(battle, R"({"battleResult":2,"events":[{"type":7,"parameterId":6,"unitId":2}]})");
    }
    int WeeksBest()
    {
        return client.Ask("/data/GetScore")["stats"]["week"]["world"]["leaderBoard"].Items().at(0)["score"].Int();
    }
    int Level() { return client.Profile()["Tavro"]["2"]["moduleLevels"]["Cannon"].Int(); }

    void Restart()
    {
        Start();
        client.Connect(gameServer->Url());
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
    clockError = 30 * Day;
    EXPECT_TRUE(isPaid());
    clockError = 0;
    EXPECT_FALSE(isPaid());
    now += Hour / 6;
    EXPECT_FALSE(isPaid());
    now = server::EndOfWeek(now);
    EXPECT_FALSE(isPaid());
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
