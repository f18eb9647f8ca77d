/*
 * Plays battles against a running test server and checks what a report of events pays, costs and
 * offers. The fixture's constructor starts the server, enters a player and begins one battle; a
 * test then sends events, in batches or with the final report, and compares the answer with the
 * profile that the server returns afterwards. The helpers share the client, the current battle's
 * number and the offers of the last final report, so a test that begins another battle stores its
 * number first. Waiting is simulated by moving the clock, and a test that edits a table starts the
 * server again before it goes on.
 */
#include "game/interfaces/data/link/Error.h"
#include "server/store/Database.h"
#include "tests/server/ServerTest.h"

using engine::Json;

namespace
{

const std::string Shot = R"({"type":1,"parameterId":4,"unitId":1,"consumableId":1,"damage":18,"odometr":40})";
const std::string GoldenShot = R"({"type":1,"parameterId":4,"unitId":2,"consumableId":2,"odometr":40})";
const std::string Hit = R"({"type":2,"parameterId":0,"unitId":1,"consumableId":1,"damage":50,"odometr":40})";
// The damage in this event earns nothing by itself. Alone in a defeat it pays 200 silver on a
// doubled day, which is 200 for the kill × 2, halved by the currency's ratio, and 100 once the
// double reward is gone.
const std::string Kill = R"({"type":7,"parameterId":6,"unitId":1,"victimId":901,"damage":50,"odometr":50})";

class ServerBattleTest : public ServerTest
{
protected:
    ServerBattleTest()
    {
        // Set ahead of Start, so that the server runs with it. The client can be made only
        // afterwards, and the profile is kept before the first battle so that tests can compare
        // balances with it.
        options.ReadyPlayers = true;
        Start();
        client = NewClient();
        before = client.Enter();
        battle = Begin();
    }

    /// Registers a battle and lets it last for some minutes.
    int Begin()
    {
        const int id = client.StartBattle();
        // Three minutes pass before the number is returned, so the battle has lasted a while when
        // its report arrives.
        now += 180;
        return id;
    }

    // Takes JSON objects joined by commas and adds the brackets itself. The battle stays open:
    // what is reported here is settled when End follows.
    Json Report(const std::string& events)
    {
        return client.Ask("/data/BattleEvents", {{"battleId", std::to_string(battle)}, {"json", "[" + events + "]"}});
    }

    // Result 2 is the victory, which multiplies the award by 1.5, and 3 is the defeat, which
    // leaves it as it is.
    Json End(const std::string& events, int result = 2)
    {
        Json answer = client.EndBattle(battle,
            R"({"battleResult":)" + std::to_string(result) +
                R"(,"isProperBattleEnd":1,"isEnoughPlayers":true,"events":[)" + events + "]}");
        // Each End replaces the offers, so Watch and Take mean the latest battle unless a test
        // puts an older list back.
        offers = answer["adsData"]["rewardsData"];
        return answer;
    }

    /// Watches the video of a reward that the last End has offered; -1 is a forced one.
    void Watch(int reward, int seconds = 5, bool isComplete = true)
    {
        client.Ask("/data/AdsWatchingStart", {{"rewardId", IdOf(reward)}});
        // The requests carry no duration; the server can judge the length only by its clock, which
        // therefore has to move between the two. Five seconds are just enough, four are refused.
        now += seconds;
        client.Ask("/data/AdsWatchingEnd", {{"rewardId", IdOf(reward)}, {"isComplete", isComplete ? "1" : "0"}});
    }

    Json Take(int reward, const std::string& vehicle = "1")
    {
        return client.Ask("/data/AdsGetReward", {{"rewardId", IdOf(reward)}, {"tankId", vehicle}});
    }

    // A placeholder, since a usable client needs the server that the constructor's body starts.
    TestClient client{"", ""};
    Json offers;
    Json before;
    int battle = 0;

private:
    std::string IdOf(int reward) const
    {
        // The index is checked by at, so a reward that was not offered throws and fails the test
        // instead of reading past the end of the list.
        return reward < 0 ? "-1" : std::to_string(offers.Items().at(size_t(reward))["id"].Int());
    }
};

// A currency that is not listed gives 0. An expected 0 therefore holds both for an entry of 0 and
// for a list without that currency.
int64_t ValueOf(const Json& amounts, const std::string& currency)
{
    for (const Json& amount : amounts.Items())
        if (amount["currency"].Text() == currency)
            return amount["value"].Whole();
    return 0;
}

// A slot without an entry counts as empty, so 0 does not tell whether the entry is there.
int CountIn(const Json& profile, const std::string& vehicle, int slot)
{
    for (const Json& item : profile["Tavro"][vehicle]["consumables"].Items())
        if (item["slotId"].Int() == slot)
            return item["count"].Int();
    return 0;
}

}

TEST_F(ServerBattleTest, TheStartNamesBonusesAndBots)
{
    Json answer = client.Ask("/battle/start", {{"roomName", "r"}, {"json", "{}"}});
    EXPECT_GT(answer["battleId"].Int(), battle);
    EXPECT_EQ(answer["options"]["BonusDispatcher"]["bonusPoints"].Count(), 3u);
    // A set drops duplicates, so the 20 below are different names and not just 20 bots.
    std::set<std::string> names;
    for (const Json& bot : answer["bots"]["names"].Items())
        names.insert(bot["name"].Text());
    EXPECT_GE(names.size(), 20u);
}

TEST_F(ServerBattleTest, AVictoryPaysByTheTables)
{
    // The shot and the hit arrive ahead of the kill, so the award shows that a batch and the final
    // report are added up.
    Report(Shot + "," + Hit);
    Json answer = End(Kill);

    // (50 damage × 0.8 + 200 for the kill) × 2 for the first battle of the day × 1.5 for the victory, halved by the
    // currency's ratio
    const Json& result = answer["result"];
    EXPECT_EQ(ValueOf(result["award"], "Silver"), 360);
    EXPECT_EQ(ValueOf(result["award"], "Exp"), 36);
    EXPECT_EQ(result["rating"].Int(), 36);
    EXPECT_EQ(result["doubled"].Write(), "[1]");
    EXPECT_EQ(ValueOf(result["spend"]["ammo"], "Silver"), 1);
    EXPECT_TRUE(result["spend"]["consumables"].IsList());

    Json after = client.Profile();
    EXPECT_EQ(after["Silver"].Whole(), before["Silver"].Whole() + 360 - 1);
    EXPECT_EQ(after["Experience"].Whole(), before["Experience"].Whole() + 36);
    EXPECT_EQ(after["ExperiencePoints"].Whole(), before["ExperiencePoints"].Whole() + 36);
    EXPECT_EQ(after["DoubleExpTavro"].Write(), "[2,3]");
    EXPECT_EQ(after["Tavro"]["1"]["battlesCount"].Int(), before["Tavro"]["1"]["battlesCount"].Int() + 1);
    // The shell that was fired has been replaced: the silver it cost is the 1 that the balance
    // lacks, and the count is as before.
    EXPECT_EQ(CountIn(after, "1", 8), CountIn(before, "1", 8));
    // The changes sent with the answer must agree with a profile that is asked for separately, or
    // the client would show old values until its next full load.
    for (const char* key : {"Silver", "Experience", "ExperiencePoints", "Tavro", "DoubleExpTavro", "DailyTasks"})
        EXPECT_EQ(answer["profileChanges"][key], after[key]) << key;
    EXPECT_FALSE(answer["profileChanges"].Find("Gold")) << "nothing was paid in gold";
}

TEST_F(ServerBattleTest, ADefeatAndAnUnfinishedBattlePayLess)
{
    // Without the victory's factor the kill brings 200 × 2 / 2 = 200 silver, and 200 / 2 = 100 in
    // the next battle of the same day.
    EXPECT_EQ(ValueOf(End(Kill, 3)["result"]["award"], "Silver"), 200);
    battle = Begin();
    EXPECT_EQ(ValueOf(End(Kill, 3)["result"]["award"], "Silver"), 100) << "the double reward is used up";
    battle = Begin();
    EXPECT_EQ(End("")["result"]["award"].Count(), 0u);
}

TEST_F(ServerBattleTest, TheDaysDoubleRewardWaitsForABattleThatEarnsExperience)
{
    // A lone shot earns no experience, so car 1 keeps its double reward for the next battle.
    End(Shot, 3);
    EXPECT_EQ(client.Profile()["DoubleExpTavro"].Write(), "[1,2,3]");
    battle = Begin();
    // Car 2 takes part too but earns nothing, so only car 1 leaves the list of cars whose reward
    // is still doubled.
    const std::string shotBySecond = R"({"type":1,"parameterId":4,"unitId":2,"consumableId":1})";
    EXPECT_EQ(ValueOf(End(Kill + "," + shotBySecond, 3)["result"]["award"], "Silver"), 200);
    EXPECT_EQ(client.Profile()["DoubleExpTavro"].Write(), "[2,3]");
}

TEST_F(ServerBattleTest, OnePieceOfASupplyLastsABattle)
{
    EditTable("rules", [](Json& rules) {
        for (Json& task : rules.At("dailyTasks").Items())
        {
            task.Set("action", "UseConsumable");
            // Nine is more than the seven uses below, so the task is still open and its progress
            // can be read.
            task.Set("amount", 9);
        }
    });
    Start();
    client = NewClient();
    before = client.Enter();
    battle = Begin();
    // Each copy ends in a comma. The 0 after the last one closes the list as valid JSON and is an
    // entry that is no event.
    const std::string use = R"({"type":9,"parameterId":0,"unitId":1,"consumableId":11},)";
    EXPECT_EQ(
        ValueOf(End(use + use + use + use + use + use + use + "0")["result"]["spend"]["consumables"], "Silver"), 50);
    const Json after = client.Profile();
    // Seven uses cost one piece at 50 silver, and the slot is full again with 5 after the refill.
    EXPECT_EQ(CountIn(after, "1", 2), 5);
    EXPECT_EQ(after["DailyTasks"]["tasks"]["0"]["progress"].Int(), 7) << "each use counts";
}

TEST_F(ServerBattleTest, ARepeatedReportPaysOnce)
{
    Json first = End(Kill);
    Json after = client.Profile();
    // The whole answer is compared, not just the award: a client that missed the first one gets
    // the same again, and the profile must not move.
    EXPECT_EQ(End(Kill), first);
    EXPECT_EQ(client.Profile(), after);
}

TEST_F(ServerBattleTest, ABatchThatComesAgainCountsOnce)
{
    Report(Kill);
    // The second batch repeats the kill and adds a hit, as a client does that got no answer to its
    // first.
    Json answer = Report(Kill + "," + Hit);
    EXPECT_EQ(answer["status"].Int(), 1);
    EXPECT_FALSE(answer.Find("profileChanges"));
    // The kill counts once and the hit twice, because the final list itself holds two equal hits.
    // Each hit is worth 50 × 0.8 / 2 = 20 silver, the kill 100, and the first battle of the day
    // doubles the sum: 2 × (100 + 40) = 280.
    EXPECT_EQ(ValueOf(End(Kill + "," + Hit + "," + Hit, 3)["result"]["award"], "Silver"), 2 * (100 + 2 * 20));
}

TEST_F(ServerBattleTest, WhatTheCatalogueNoLongerHasDoesNotCount)
{
    const auto withdraw = [](Json& entries, int id) {
        // Exactly one entry has to go. If the id were not in the table, the test would otherwise
        // pass without having withdrawn anything.
        EXPECT_EQ(std::erase_if(entries.Items(), [id](const Json& entry) { return entry["id"].Int() == id; }), 1u);
    };
    EditTable("options", [&](Json& options) {
        withdraw(options.At("TavroData").At("tavro"), 3);
        withdraw(options.At("TavroData").At("consumables"), 13);
    });
    Start();
    // The same player goes on with the restarted server, so the battle that was begun before the
    // restart has to be found again.
    client.Connect(gameServer->Url());

    const std::string killByOldCar = R"({"type":7,"parameterId":6,"unitId":3,"victimId":901,"damage":50})";
    const std::string useOfOldItem = R"({"type":9,"parameterId":0,"unitId":1,"consumableId":13})";
    const Json result = End(killByOldCar + "," + useOfOldItem + "," + Kill, 3)["result"];
    EXPECT_EQ(ValueOf(result["award"], "Silver"), 2 * 100) << "of the other kill";
}

TEST_F(ServerBattleTest, EventsThatContradictTheRecordDoNotCount)
{
    const std::string strangeVehicle = R"({"type":7,"parameterId":6,"unitId":5})";
    const std::string strangeItem = R"({"type":9,"parameterId":0,"unitId":1,"consumableId":2000})";
    const std::string endless = R"({"type":2,"parameterId":0,"unitId":1,"damage":1e300,"odometr":1e308})";
    const std::string negative = R"({"type":2,"parameterId":0,"unitId":1,"damage":-500})";
    // A valid use stands among the strange events, and its 50 silver show that the bad ones are
    // skipped one by one and do not void the report.
    std::string shots = R"({"type":9,"parameterId":0,"unitId":1,"consumableId":11})";
    for (int i = 0; i < 120; ++i)
        shots += R"(,{"type":1,"parameterId":4,"unitId":1,"consumableId":2})";

    // The bare 7 is valid JSON but no object, which the server has to pass over like the other
    // entries that do not count.
    Json answer = End(strangeVehicle + "," + strangeItem + "," + negative + "," + endless + ",7," + shots);
    EXPECT_EQ(ValueOf(answer["result"]["award"], "Silver"), 0);
    EXPECT_EQ(CountIn(client.Profile(), "1", 9), 0) << "there were only 100 golden shells";
    EXPECT_EQ(client.Profile()["Gold"], before["Gold"]) << "they are not bought again";
    EXPECT_EQ(ValueOf(answer["result"]["spend"]["consumables"], "Silver"), 50);
}

TEST_F(ServerBattleTest, ABattlePaysWhatItIsWorthThoughTheClockIsSetBack)
{
    constexpr int64_t day = 24 * 3600;
    End(Kill);   // uses up the day's double reward
    for (int64_t setBack : {day / 24, 3 * day, 4000 * day})
    {
        battle = Begin();
        // The clock goes back after the battle has begun, so its report seems to come from before
        // its start. The steps are one hour, three days and 4000 days, and they add up from round
        // to round.
        clockError = clockError - setBack;
        EXPECT_EQ(ValueOf(End(Kill, 3)["result"]["award"], "Silver"), 100) << setBack;
    }
}

TEST_F(ServerBattleTest, SuppliesAreBoughtAsFarAsTheMoneyReaches)
{
    // The ready player's record is what a new account gets, so the test needs a new client after
    // the restart and not the one from the constructor.
    EditTable("rules", [](Json& rules) { rules.At("readyPlayer").At("record").Set("Silver", 49); });
    Start();
    client = NewClient();
    before = client.Enter();
    battle = Begin();
    std::string shots = Shot;
    for (int i = 1; i < 100; ++i)   // 1 silver each
        shots += "," + Shot;
    End(shots);
    const Json after = client.Profile();
    EXPECT_EQ(after["Silver"].Int(), 0);
    // A hundred shells are used and 49 silver buy 49 of them back, which leaves the balance at 0
    // and not below.
    EXPECT_EQ(CountIn(after, "1", 8), CountIn(before, "1", 8) - 100 + 49);
}

/// A load that stays small leaves the car helpless, and no page sells lead shells.
TEST_F(ServerBattleTest, WhatAPlayerCouldNotPayForComesWithALaterBattle)
{
    EditTable("rules", [](Json& rules) { rules.At("readyPlayer").At("record").Set("Silver", 0); });
    Start();
    client = NewClient();
    before = client.Enter();
    const auto missing = [&] {
        const Json after = client.Profile();
        std::string counts;
        // Lists for each of the three cars how many lead shells it lacks compared with the start,
        // for example "70 0 0 ".
        for (const char* car : {"1", "2", "3"})
            counts += std::to_string(CountIn(before, car, 8) - CountIn(after, car, 8)) + " ";
        return counts;
    };
    const auto shots = [](int car, int count) {
        std::string events;
        for (int i = 0; i < count; ++i)
            events += R"({"type":1,"parameterId":4,"consumableId":1,"unitId":)" + std::to_string(car) + "},";
        return events;
    };
    const std::string killBySecond = R"({"type":7,"parameterId":6,"unitId":2})";

    battle = Begin();
    // Shots alone earn nothing and the balance is 0, so no shell can be bought and all 250 stay
    // open.
    End(shots(1, 250) + "0");
    EXPECT_EQ(missing(), "250 0 0 ") << "1 silver each";
    battle = Begin();
    // The kill is the first for car 2 and brings 200. Its own 20 shells come first, the other 180
    // go to car 1, and 250 - 180 = 70 are left.
    const Json result = End(shots(2, 20) + killBySecond, 3)["result"];
    EXPECT_EQ(missing(), "70 0 0 ") << "of the 200 that it brought, 20 went into its own car";
    EXPECT_EQ(ValueOf(result["spend"]["ammo"], "Silver"), 200);
    battle = Begin();
    End(killBySecond, 3);
    EXPECT_EQ(missing(), "0 0 0 ");
    // The last kill brings 100 without the doubling; 70 pay for the rest of the shells and 30
    // stay.
    EXPECT_EQ(client.Profile()["Silver"].Int(), 30);
}

/// The server keeps what the battle has used until its report ends.
TEST_F(ServerBattleTest, ASupplyThatWasSoldMeanwhileCostsNoPaint)
{
    const auto trade = [this](const std::string& request, const std::string& line) {
        return client.Ask("/data/" + request, {{"unitId", "1"}, {"json", "[" + line + "]"}})["status"].Int();
    };
    ASSERT_EQ(trade("BuyCamouflage", R"({"consumableId":20,"slotId":0,"count":1})"), 1);
    ASSERT_EQ(trade("BuyCamouflage", R"({"consumableId":21,"slotId":0,"count":1})"), 1);
    Report(R"({"type":9,"parameterId":0,"unitId":1,"consumableId":11})");
    // A negative count sells. The five pieces go after the use was reported but before the battle
    // is settled, so the refill meets a slot that has changed in between.
    ASSERT_EQ(trade("BuyConsumable", R"({"consumableId":11,"slotId":2,"count":-5})"), 1);
    const size_t owned = client.Profile()["Tavro"]["1"]["consumables"].Count();
    End("");
    EXPECT_EQ(client.Profile()["Tavro"]["1"]["consumables"].Count(), owned);
}

TEST_F(ServerBattleTest, OnlyAnOwnBattleCanEnd)
{
    TestClient other = NewClient();
    other.Enter();
    // Report and End use the client member, so swapping it sends the first player's battle number
    // under the other player's name.
    std::swap(client, other);
    EXPECT_EQ(End(Kill)["error"].Int(), int(Http::Error::BATTLE_NOT_FOUND));
    // Unlike the final report, a batch for a foreign battle gets an ordinary answer; the balance
    // below shows that it has no effect.
    EXPECT_EQ(Report(Kill)["status"].Int(), 1);
    std::swap(client, other);
    EXPECT_EQ(client.Profile()["Silver"], before["Silver"]);
}

TEST_F(ServerBattleTest, AReportThatComesAfterTheNextBattleIsPaidOnce)
{
    // Begin runs first and its number goes into battle, while exchange hands back the number that
    // the constructor had stored.
    const int first = std::exchange(battle, Begin());
    Start();
    client.Connect(gameServer->Url());
    const int second = std::exchange(battle, first);
    const Json late = End(Kill, 3);
    EXPECT_EQ(ValueOf(late["result"]["award"], "Silver"), 200);

    battle = second;
    EXPECT_EQ(ValueOf(End(Kill, 3)["result"]["award"], "Silver"), 100);
    battle = first;
    const Json repeated = End(Kill, 3);
    // The repeated report returns its old result, but the balance beside it is today's: 200 for
    // the first battle and 100 for the second.
    EXPECT_EQ(repeated["result"], late["result"]);
    const int64_t silver = before["Silver"].Whole() + 300;
    EXPECT_EQ(repeated["profileChanges"]["Silver"].Whole(), silver) << "the present balance";
    EXPECT_EQ(client.Profile()["Silver"].Whole(), silver);
}

TEST_F(ServerBattleTest, PremiumCountsAsItWasWhenTheBattleBegan)
{
    const auto silverOfKill = [this] { return ValueOf(End(Kill, 3)["result"]["award"], "Silver"); };
    client.Ask("/data/BuyVip", {{"productCode", "vip_day"}});
    EXPECT_EQ(silverOfKill(), 200) << "bought while the report was held back";
    battle = Begin();
    now += 2 * 24 * 3600;
    // This battle began with premium, so the kill is worth 150 rather than 100. The two days that
    // have passed bring a new double reward as well.
    EXPECT_EQ(silverOfKill(), 2 * 150) << "it has ended since";
}

TEST_F(ServerBattleTest, ALateReportCountsForTheWeekOfItsBattle)
{
    // Lets the time pass between the battle and its report, enters again and returns the score of
    // the first line in the world's weekly table.
    const auto scoreAfter = [this](int64_t wait) {
        now += wait;
        client.Enter();
        End(Kill, 3);
        return client.Ask("/data/GetScore")["stats"]["week"]["world"]["leaderBoard"].Items().at(0)["score"].Int();
    };
    EXPECT_EQ(scoreAfter(24 * 3600), 20);
    battle = Begin();
    EXPECT_EQ(scoreAfter(7 * 24 * 3600), 0) << "the prizes of that week are paid";
    battle = Begin();
    EXPECT_GT(scoreAfter(0), 0);
}

TEST_F(ServerBattleTest, AVideosRewardThatWasNotTakenIsPaidOnceAtTheNextStart)
{
    End(Kill);
    const int64_t silver = client.Profile()["Silver"].Whole();
    // A video that was broken off earns nothing, even though it ran for the five seconds.
    Watch(0, 5, /*isComplete*/ false);
    client.Enter();
    EXPECT_EQ(client.Profile()["Silver"].Whole(), silver) << "skipped";
    Watch(0);
    // The first start pays the 500 and the second must not pay them again.
    for (int start = 0; start < 2; ++start)
    {
        client.Enter();
        EXPECT_EQ(client.Profile()["Silver"].Whole(), silver + 500);
    }
    EXPECT_EQ(Take(0)["error"].Int(), 9000);
}

TEST_F(ServerBattleTest, AVideosRewardWhoseClaimGotLostIsPaidWithTheNextBattle)
{
    End(Kill);
    const int64_t silver = client.Profile()["Silver"].Whole();
    Watch(0);
    for (int battles = 0; battles < 2; ++battles)
    {
        Begin();
        EXPECT_EQ(client.Profile()["Silver"].Whole(), silver + 500);
    }
}

/// One address that starts battles all the time gets this far in 30 hours.
TEST_F(ServerBattleTest, VideosAreRewardedAfterAnyNumberOfBattles)
{
    // The largest 32-bit number divided by 100 is 21'474'836, and 2'147'483'640 is seven below
    // that number itself. Battles counted from there show whether numbers derived from theirs
    // still fit.
    for (int64_t battles : {21'474'836, 2'147'483'640})
    {
        gameServer.reset();
        // SQLite keeps the last number given to an AUTOINCREMENT table in sqlite_sequence, so the
        // next battle gets this value plus one. The server is shut down first and opens the
        // changed file anew.
        server::Database(options.Database).Run("UPDATE sqlite_sequence SET seq = ? WHERE name = 'battles'", battles);
        Start();
        client.Connect(gameServer->Url());
        battle = Begin();
        ASSERT_EQ(battle, battles + 1);
        End(Kill);
        Watch(0);
        EXPECT_EQ(Take(0)["status"].Int(), 1) << battles;
    }
}

TEST_F(ServerBattleTest, ARewardThatCannotBePaidKeepsNobodyOutOfTheGame)
{
    EditTable("rules", [](Json& rules) {
        rules.At("advertising").At("rewards").Items().at(0).Set("entity", "Slver");   // as an operator may mistype it
    });
    Start();
    client = NewClient();
    client.Enter();
    battle = Begin();
    End(Kill);
    Watch(0);
    EXPECT_EQ(client.Ask("/options/load", {{"SystemInfo", "{}"}})["status"].Int(), 1);
}

TEST_F(ServerBattleTest, AWatchedVideoPaysOnce)
{
    EditTable("options", [](Json& table) {
        table.Set("AdsVideoSettings", *Json::Parse(R"({"maxAdsWatches": 2, "adsVideoSetting": []})"));
    });
    Start();
    client = NewClient();
    client.Enter();
    battle = Begin();
    const Json ads = End(Kill + "," + GoldenShot, 3)["adsData"];
    EXPECT_EQ(ads["adsWatches"].Int(), 2);
    // The offer is half of what the battle has paid: 100 of 200 silver and 10 of 20 experience.
    EXPECT_EQ(ads["rewardsData"].Items().at(1)["calculated"].Write(), R"({"silver":100,"exp":10})");

    using enum Http::Error;

    EXPECT_EQ(Take(0)["error"].Int(), int(ADVERTISIGN_DATA_DONT_ACCESS));
    Watch(0, 4);
    EXPECT_EQ(Take(0)["error"].Int(), int(ADVERTISIGN_MIN_TIME_SCAN));
    Watch(0, 5);
    Json answer = Take(0);
    EXPECT_EQ(answer["adsWatches"].Int(), 1);
    EXPECT_EQ(answer["profileChanges"]["Silver"].Int(), 100200 + 500);
    EXPECT_EQ(Take(0)["error"].Int(), int(ADVERTISIGN_AWARD_RECEIVED_OR_INTERNET));
    // A forced video names no reward, so it can pay for whichever one is taken next. The failed
    // attempt with a car the player lacks does not use it up, and the following Take succeeds with
    // it.
    Watch(-1, 5);   // a forced video
    EXPECT_EQ(Take(2, "5")["error"].Int(), int(ADVERTISIGN_NEED_TANK));
    EXPECT_EQ(Take(1)["profileChanges"]["Experience"].Int(), 1500 + 20 + 10);
    EXPECT_EQ(Take(2)["error"].Int(), int(ADVERTISIGN_DATA_DONT_ACCESS)) << "none left today";
}

/// Another device's page may still show it.
TEST_F(ServerBattleTest, AnOlderOfferPaysWhatItHasPromised)
{
    End(Kill, 3);
    const Json first = offers;
    battle = Begin();
    End(Kill, 3);
    ASSERT_EQ(offers.Items().at(1)["calculated"]["silver"].Int(), 50);
    // IdOf now reads the ids of the first battle again, whose extra reward is half of 200; the
    // second battle would pay only 50.
    offers = first;
    const int64_t silver = client.Profile()["Silver"].Whole();
    Watch(1);
    EXPECT_EQ(Take(1)["profileChanges"]["Silver"].Whole(), silver + 100);
}

TEST_F(ServerBattleTest, OnlyWhatThePlayerCanUseIsOffered)
{
    EditTable("rules", [](Json& rules) {
        rules.At("advertising").Set("rewards", *Json::Parse(R"([{"type": "LastBattleExtraValue", "value": 50},
            {"type": "Delivery", "value": 600}, {"type": "Ammunition", "value": 25}, {"type": "Camouflage", "value": 60},
            {"type": "Vip", "value": 60}])"));
    });
    Start();
    client = NewClient();
    client.Enter();
    const auto offersAfter = [&](const std::string& events) {
        std::string types;
        End(events, 3);
        for (const Json& reward : offers.Items())
            types += reward["type"].Text() + " ";
        return types;
    };
    battle = Begin();
    EXPECT_EQ(offersAfter(""), "Vip ");
    battle = Begin();
    EXPECT_EQ(offersAfter(Kill), "LastBattleExtraValue Vip ");

    battle = Begin();
    client.Ask("/data/UpgradeModule", {{"unitId", "1"}, {"module", "Cannon"}});
    // The shot without a kill earns nothing, so no extra reward is offered. The running upgrade
    // brings the delivery and the used shell the ammunition.
    EXPECT_EQ(offersAfter(GoldenShot), "Delivery Ammunition Vip ");
    Watch(0);
    EXPECT_EQ(Take(0, "2")["status"].Int(), 0) << "nothing is being upgraded there";
    const Json car = Take(0)["profileChanges"]["Tavro"]["1"];
    EXPECT_EQ(car["awaitedModule"].Text(), "None") << "the upgrade took less than the ten minutes";
    EXPECT_EQ(car["moduleLevels"]["Cannon"].Int(), 1);
}

TEST_F(ServerBattleTest, EmptyBattlesBringNoFurtherRewards)
{
    const auto takeAll = [&] {
        int taken = 0;
        for (int fight = 0; fight < 25; ++fight)
        {
            battle = client.StartBattle();
            End("");
            // Once the day's rewards are used up, the answer offers nothing and there is no video
            // to watch.
            if (offers.Count() == 0)
                continue;
            Watch(0);
            taken += Take(0)["status"].Int();
        }
        return taken;
    };
    // Six of 25 empty battles are rewarded; the second round on the same day finds that limit
    // already reached, and the next day opens it again.
    EXPECT_EQ(takeAll(), 6);
    EXPECT_EQ(takeAll(), 0);
    now += 24 * 3600;
    EXPECT_EQ(takeAll(), 6);
}

TEST_F(ServerBattleTest, NotificationsComeUntilTheyAreAnswered)
{
    EditTable("rules", [](Json& rules) {
        rules.Set(
            "notifications", *Json::Parse(R"([{"id": 1, "header": "a"}, {"id": 2, "header": "b", "fromBattle": 2}])"));
    });
    Start();
    client = NewClient();
    client.Enter();
    auto shown = [&] {
        battle = Begin();
        return End("")["profileChanges"]["Notifications"].Count();
    };
    // This battle is begun but not reported, and it does not count towards fromBattle: the second
    // notification appears with the second report, not with the second start.
    Begin();   // and leaves while it waits for others
    EXPECT_EQ(shown(), 1u);
    EXPECT_EQ(shown(), 2u);
    client.Ask("/data/NotificationCallback", {{"id", "1"}, {"button", "OK"}});
    EXPECT_EQ(shown(), 1u);
    client.Ask("/data/NotificationCallback", {{"id", "2"}, {"button", "OK"}});
    EXPECT_EQ(shown(), 0u);
}
