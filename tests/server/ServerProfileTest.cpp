/*
 * Checks what the server does to a player's profile: names, daily bonuses, awards for levels,
 * daily tasks and the statistics that others see. Most tests send a request with Do(), which
 * returns the names of the changed values or the error and reloads the profile, and then compare
 * amounts in that profile. Rules and options have to be edited before Enter() or a new Start(),
 * which load them. Time passes only when a test moves now.
 */
#include "tests/server/ServerPlayerTest.h"

using engine::Json;
using KV::DataKey;

namespace
{

class ServerProfileTest : public ServerPlayerTest
{
protected:
    // Refers into the profile, so it is valid only until the next request replaces that. Copy it
    // to compare a task with a later one.
    const Json& Task(int slot) const { return profile["DailyTasks"]["tasks"][std::to_string(slot)]; }
};

const std::string BadName = "INTERNAL_INVALID_NICKNAME";

}

TEST_F(ServerProfileTest, TheFirstNameIsFree)
{
    Enter();
    // The cases build on each other, for one player with 100 gold. Too short, with a line break
    // and too long are refused. The first good name is free, and so is sending it again. A mere
    // change to capitals counts as a new name and takes all the gold, so the last case can't be
    // paid.
    const struct
    {
        std::string name, result;
        int gold;
    } cases[]{
        {"Bob", BadName, 100},
        {"Bobby\n", BadName, 100},
        {std::string(21, 'x'), BadName, 100},
        {"Рыжий", "NickEntered NickName", 100},
        {"Рыжий", "NickEntered NickName", 100},   // again, as after a lost answer
        {"РЫЖИЙ", "Gold NickEntered NickName", 0},
        {"Another", TooPoor, 0},
    };
    for (const auto& [name, result, gold] : cases)
    {
        EXPECT_EQ(Do(DataKey::ChangeNickName, {{"nick", name}}), result) << name;
        EXPECT_EQ(profile["Gold"].Int(), gold) << name;
    }
    EXPECT_EQ(profile["NickName"].Text(), "РЫЖИЙ");

    client = NewClient();
    client.Enter();
    // Names are compared without regard to case, also beyond ASCII.
    EXPECT_EQ(Do(DataKey::ChangeNickName, {{"nick", "рыжий"}}), BadName) << "taken";
    // The name that the next new player would get by himself.
    EXPECT_EQ(Do(DataKey::ChangeNickName, {{"nick", "player3"}}), "NickEntered NickName");
    // The third player would be called Player3, but "player3" is taken, so an underscore is added.
    EXPECT_EQ(NewClient().Enter()["NickName"].Text(), "Player3_");
}

TEST_F(ServerProfileTest, FirstAnswersAreKept)
{
    Enter();
    // The answer names no change, so the profile has to show that the consent was kept.
    EXPECT_EQ(Do(DataKey::Eula), "");
    EXPECT_TRUE(profile["eula"].Bool());
    EXPECT_EQ(Do(DataKey::SkipNickName), "NickRejected");
    EXPECT_EQ(Do(DataKey::PickParty, {{"blocId", "0"}}), "BlocId");
    // The party was chosen above and can't be exchanged for another.
    EXPECT_EQ(Do(DataKey::PickParty, {{"blocId", "1"}}), BadRequest);
    EXPECT_EQ(Do(DataKey::PickParty, {{"blocId", "x"}}), BadRequest);
}

TEST_F(ServerProfileTest, EachDayInARowPaysMore)
{
    Enter();
    EXPECT_EQ(Do(DataKey::GetDaily), "DailyBonusIsObtained Silver");
    EXPECT_EQ(Do(DataKey::GetDaily), "") << "paid already";
    // The 5000 of a new player and 500 for the first day.
    EXPECT_EQ(profile["Silver"].Int(), 5500);

    const int64_t midnight = profile["NextDayServerTime"].Whole();
    // One second before midnight is still the first day. Midnight begins the second, and the last
    // second of the day after that still counts as the third in a row. The next login skips a
    // whole day, so the count and the pay begin again at 1 and 500.
    const struct
    {
        int64_t time;
        int silver, daysInARow;
    } days[]{
        {midnight - 1, 0, 1}, {midnight, 1000, 2}, {midnight + 2 * 86400 - 1, 1500, 3},
        {midnight + 3 * 86400, 500, 1},   // a day was missed
    };
    for (const auto& [time, silver, daysInARow] : days)
    {
        now = time;
        int before = profile["Silver"].Int();
        Do(DataKey::GetDaily);
        EXPECT_EQ(profile["Silver"].Int() - before, silver) << time - midnight;
        EXPECT_EQ(profile["DaysInARow"].Int(), daysInARow) << time - midnight;
    }
}

/// The chat asks for news all the time.
TEST_F(ServerProfileTest, ABonusThatWasOnTheScreenAtMidnightIsPaid)
{
    Enter();
    now = profile["NextDayServerTime"].Whole();
    // This request is the first of the new day, and it must not forfeit the bonus of the day
    // before.
    client.Ask("/data/GetChatMessages");
    // First yesterday's 500, then today's 1000 as the second day in a row, then nothing.
    for (const int silver : {500, 1000, 0})
    {
        const int before = profile["Silver"].Int();
        Do(DataKey::GetDaily);
        EXPECT_EQ(profile["Silver"].Int() - before, silver);
    }
}

TEST_F(ServerProfileTest, EachLevelPaysOnce)
{
    // Enough experience for three levels gained at once, each of which has to be collected by a
    // request of its own.
    EditTable("rules", [](Json& rules) { rules.At("newPlayer").At("record").Set("Experience", 1500); });
    Enter();
    for (int level : {1, 2, 3})
    {
        EXPECT_EQ(Do(DataKey::GetLevelUpAward), "Gold LastLevelUpAward Silver");
        EXPECT_EQ(profile["LastLevelUpAward"].Int(), level + 1);
    }
    // Each award is 500 silver and 1 gold times the level: 3000 silver and 6 gold for the three.
    EXPECT_EQ(profile["Silver"].Int(), 5000 + 500 * (1 + 2 + 3));
    EXPECT_EQ(profile["Gold"].Int(), 100 + 1 + 2 + 3);
    EXPECT_EQ(Do(DataKey::GetLevelUpAward), "");
}

TEST_F(ServerProfileTest, TasksAreReachedPaidAndReplaced)
{
    // Leaves one task for each difficulty, so that it is certain which one each slot gets: three
    // battles in slot 0, three kills in slot 1, a victory without a loss in slot 2.
    EditTable("rules", [](Json& rules) {
        Json tasks = Json::List();
        for (const auto& [difficulty, action, condition, amount] : {std::tuple("Easy", "Play", "AnyBattles", 3),
                 {"Normal", "Kill", "OneBattle", 3}, {"Hard", "WinNotDie", "OneBattle", 1}})
        {
            // A copy of an existing task keeps the fields that aren't set here, such as the
            // reward.
            Json task = std::as_const(rules)["dailyTasks"].Items().front();
            task.Set("difficulty", difficulty);
            task.Set("action", action);
            task.Set("condition", condition);
            task.Set("amount", amount);
            tasks.Add(std::move(task));
        }
        rules.Set("dailyTasks", std::move(tasks));
    });
    Enter();
    auto fight = [&](int result, const std::string& events) {
        const int battle = client.StartBattle();
        // Battles that end too soon don't count, so three minutes pass before the end is reported.
        now += 180;
        client.EndBattle(battle, R"({"battleResult":)" + std::to_string(result) + R"(,"events":[)" + events + "]}");
        profile = client.Profile();
    };
    auto progress = [&] {
        return Task(0)["progress"].Write() + " " + Task(1)["progress"].Write() + " " + Task(2)["progress"].Write();
    };
    const std::string kill = R"({"type":7,"parameterId":6,"unitId":2})",
                      death = R"({"type":8,"parameterId":14,"unitId":2})",
                      drive = R"({"type":5,"unitId":2,"odometr":900})";

    // Three battles; three kills in one of them; a victory without a loss.
    EXPECT_EQ(progress(), "0 0 0");
    fight(3, kill + "," + kill);
    // Two kills leave no trace in slot 1, as its three have to come from a single battle.
    EXPECT_EQ(progress(), "1 0 0");
    fight(2, kill + "," + kill + "," + death + "," + kill);
    // The three kills count in full, without the two from before. The battle was won, but the lost
    // car keeps slot 2 at 0.
    EXPECT_EQ(progress(), "2 3 0");
    fight(2, R"({"type":6,"setUnitId":2,"odometr":0})");
    EXPECT_EQ(progress(), "2 3 0") << "a car was chosen, but not driven";
    // Won and driven, but ended in the same second in which it began.
    client.EndBattle(client.StartBattle(), R"({"battleResult":2,"events":[)" + drive + "]}");
    profile = client.Profile();
    EXPECT_EQ(progress(), "2 3 0") << "no battle is that short";
    fight(2, drive);
    EXPECT_EQ(progress(), "3 3 1");

    int silver = profile["Silver"].Int();
    // The same request does what the state of the task calls for: it pays a finished one, and
    // replaces one that is paid or unfinished.
    EXPECT_EQ(Do(DataKey::TaskUpdate, {{"slot", "0"}}), "DailyTasks Silver");
    EXPECT_EQ(profile["Silver"].Int(), silver + 1000);
    EXPECT_TRUE(Task(0)["isRewardReceived"].Bool());
    EXPECT_EQ(Do(DataKey::TaskUpdate, {{"slot", "0"}}), "DailyTasks Gold") << "a new one for a finished one";
    EXPECT_EQ(profile["Gold"].Int(), 99);
    EXPECT_EQ(progress(), "0 3 1");
    // The task is now a new, unfinished one. Its first replacement costs nothing, the next one 1
    // gold.
    EXPECT_EQ(Do(DataKey::TaskUpdate, {{"slot", "0"}}), "DailyTasks") << "once a day for free";
    EXPECT_EQ(Do(DataKey::TaskUpdate, {{"slot", "0"}}), "DailyTasks Gold");
    EXPECT_EQ(profile["Gold"].Int(), 98);
    // There are only the slots 0 to 2.
    EXPECT_EQ(Do(DataKey::TaskUpdate, {{"slot", "3"}}), BadRequest);
}

TEST_F(ServerProfileTest, TheDaysEndPaysFinishedTasksAlsoThoseOfABattleOverMidnight)
{
    EditTable("rules", [](Json& rules) {
        // The easy and normal tasks need just one battle, the hard one a victory by capture, which
        // the battle below doesn't bring.
        for (Json& task : rules.At("dailyTasks").Items())
        {
            task.Set("action", task["difficulty"].Text() == "Hard" ? "WinCapture" : "Play");
            task.Set("amount", 1);
            task.At("reward").Set("prices", *Json::Parse(R"({"0": {"currency": "Silver", "value": 700}})"));
        }
    });
    Enter();
    const int silver = profile["Silver"].Int();
    // The battle begins a minute before midnight and ends two minutes after it.
    now = profile["NextDayServerTime"].Whole() - 60;
    const int battle = client.StartBattle();
    now += 180;
    const Json tasks = profile["DailyTasks"];
    EXPECT_EQ(client.Profile()["DailyTasks"], tasks) << "the day lasts until the battle's end";
    client.EndBattle(battle, R"({"battleResult":3,"events":[{"type":5,"unitId":2,"odometr":900}]})");

    profile = client.Profile();
    // The battle counted for the old day's tasks; those of the new day begin at 0.
    EXPECT_EQ(Task(0)["progress"].Int(), 0);
    // Nobody collected the two finished tasks, so the end of the day pays 700 for each and tells
    // of both in one notice of 1400.
    EXPECT_EQ(profile["Silver"].Int(), silver + 2 * 700);
    const Json notice = profile["Notifications"].Items().at(0);
    EXPECT_EQ(notice["amounts"].Write(), R"([{"currency":"Silver","value":1400}])");
    Do(DataKey::NotificationCallback, {{"id", notice["id"].Write()}, {"button", "OK"}});
    EXPECT_EQ(profile["Notifications"].Count(), 0u);

    // The second midnight finds no finished task, so it brings neither silver nor a notice.
    now += 86400;
    profile = client.Profile();
    EXPECT_EQ(profile["Silver"].Int(), silver + 2 * 700) << "nothing was finished";
    EXPECT_EQ(profile["Notifications"].Count(), 0u);
}

TEST_F(ServerProfileTest, TodaysTasksAreReplacedAtTheNewPriceOnceThatHasChanged)
{
    Enter();
    // The tasks were drawn at the old prices in Enter(). The restart has to bring 7, 8 and 9 into
    // those that the player already has, one price for each slot.
    EditTable("rules", [](Json& rules) { rules.Set("newTaskGold", Json::List({7, 8, 9})); });
    Start();
    client.Connect(gameServer->Url());
    profile = client.Profile();
    for (int slot : {0, 1, 2})
        EXPECT_EQ(Task(slot)["reward"]["replaceFinishedPrice"]["value"].Int(), 7 + slot);
}

TEST_F(ServerProfileTest, EveryDrawnTaskIsAnotherOneAndCanBeDone)
{
    // A victory by capture is impossible without bases, so the task added below must never be
    // drawn.
    options.Deathmatch = true;   // without bases
    // More than the 40 draws below, so that none of them fails for want of gold.
    EditTable("options", [](Json& table) { table.At("DailyTasks").Set("freeReplaces", 100); });
    EditTable("rules", [](Json& rules) {
        Json capture = std::as_const(rules)["dailyTasks"].Items().back();
        capture.Set("action", "WinCapture");
        rules.At("dailyTasks").Add(std::move(capture));
    });
    Enter();
    for (int draw = 0; draw < 40; ++draw)
    {
        // A copy, as Do() replaces the profile into which Task() refers.
        const Json before = Task(2);
        EXPECT_NE(before["action"].Text(), "WinCapture");
        Do(DataKey::TaskUpdate, {{"slot", "2"}});
        EXPECT_NE(Task(2), before);
    }
}

TEST_F(ServerProfileTest, TheFirstVictoryOfAReadyPlayerCounts)
{
    options.ReadyPlayers = true;
    Enter();
    // The client uploads totals and not additions, so one won battle is added to whatever a ready
    // player starts with.
    Json totals = profile["OverallBattleStatistics"];
    for (const char* name : {"BattlesCount", "Victories"})
        totals.Set(name, totals[name].Whole() + 1);
    client.Ask("/player/save",
        {{"data", Json::Object({{"OverallBattleStatisticsJson", totals.Write()}}).Write()},
            {"lastTimestamp", "9999999999"}});
    Do(DataKey::PlayerStat, {{"playerId", "1"}});
    // Others see just the victory that was added.
    EXPECT_EQ(answer["player"]["battleStats"]["Victories"].Int(), 1);
}

TEST_F(ServerProfileTest, OtherPlayersSeeStatisticsAndStandings)
{
    Enter();
    now += 15;
    client.Ask("/player/save",
        {{"data", R"({"OverallBattleStatisticsJson":"{\"BattlesCount\":12,\"Victories\":7,\"TotalFrags\":5}"})"},
            {"lastTimestamp", "9999999999"}});
    client = NewClient();
    client.Enter();
    Do(DataKey::PlayerStat, {{"playerId", "1"}});
    const Json& totals = answer["player"]["battleStats"];
    // One battle and one victory are taken off the uploaded 12 and 7, while the frags stay as they
    // are.
    EXPECT_EQ(totals["BattlesCount"].Int(), 11) << "without the lesson";
    EXPECT_EQ(totals["Victories"].Int(), 6);
    EXPECT_EQ(totals["TotalFrags"].Int(), 5);
    EXPECT_EQ(answer["player"]["nickName"].Text(), "Player1");
    EXPECT_EQ(answer["player"]["clan"]["id"].Int(), -1);
    // The save was the first player's last request, and the clock has stood still since.
    EXPECT_EQ(answer["player"]["lastActiveTime"].Whole(), now);
    EXPECT_EQ(Do(DataKey::PlayerStat, {{"playerId", "9"}}), BadRequest);

    Do(DataKey::GetScore);
    // Both players stand in every one of the three lists.
    for (const char* area : {"world", "country", "region"})
        EXPECT_EQ(answer["stats"]["week"][area]["leaderBoard"].Count(), 2u) << area;
    EXPECT_TRUE(client.Ask("/statistics/friends")["stats"].IsList());
}
