/*
 * Posts saves to /player/save and compares the profile that the server keeps afterwards. The
 * fixture starts a server, enters one player and moves the clock on by ten seconds before each
 * test. Save() wraps the JSON in the form that a client with the current time would send, and
 * client.Profile() shows what was kept. The tests cover which values are taken and merged, when a
 * save is ignored, and when the answer carries a profile.
 */
#include "tests/server/ServerTest.h"

using engine::Json;

namespace
{

// Times in a save count from 365 days after the Unix epoch, so the server's seconds are less by
// 31536000.
constexpr int64_t GameClockStart = 365 * 86400;

class ServerSaveTest : public ServerTest
{
protected:
    ServerSaveTest()
    {
        Start();
        client = NewClient();
        client.Enter();
        now += 10;
    }

    // Sends the present as lastTimestamp, since a save with 0 there leaves the record as it is.
    Json Save(const std::string& data)
    {
        return client.Ask("/player/save",
            {{"data", data}, {"timestamp", "0"}, {"lastTimestamp", std::to_string(now - GameClockStart)}});
    }

    // Only a placeholder: the address and the key of a real client are known after Start(), so the
    // constructor's body replaces it.
    TestClient client{"", ""};
};

}

TEST_F(ServerSaveTest, TakesOnlyWhatTheClientKeepsItself)
{
    // The rows run in order on one player, and later rows build on earlier ones. For example [0,2]
    // is stored first, so sending [3] gives [0,2,3], and LaunchesCount stays at 7 when 6 follows.
    // In the statistics a negative count becomes 0, the unknown Time is dropped, and lower numbers
    // don't replace higher ones. The key that is checked can differ from the one sent, as in the
    // last row.
    const struct
    {
        const char* sent;
        const char* key;
        const char* stored;
    } cases[]{
        {R"({"CompletedTutorials": [0, "x", 2, 0]})", "CompletedTutorials", "[0,2]"},
        {R"({"CompletedTutorials": [3]})", "CompletedTutorials", "[0,2,3]"},
        {R"({"TutorialIndex": 9})", "TutorialIndex", "2"},
        {R"({"TutorialIndex": 1})", "TutorialIndex", "2"},
        {R"({"ClanTutorial3": 1})", "ClanTutorial3", "1"},
        {R"({"ClanTutorial3": 0})", "ClanTutorial3", "1"},
        {R"({"LaunchesCount": 7})", "LaunchesCount", "7"},
        {R"({"LaunchesCount": 6})", "LaunchesCount", "7"},
        {R"({"GameMode": 1})", "GameMode", "1"},
        {R"({"GameMode": 0})", "GameMode", "1"},
        {R"({"GameMode": 3})", "GameMode", "1"},
        {R"({"LanguageIndex": 10})", "LanguageIndex", "10"},
        {R"({"Achievements": {"first": 1}})", "Achievements", R"({"first":1})"},
        {R"({"Achievements": null})", "Achievements", R"({"first":1})"},
        {R"({"OverallBattleStatisticsJson": "{\"Kills\": 3, \"BattlesCount\": -1, \"Time\": 1.5}"})",
            "OverallBattleStatistics", R"({"BattlesCount":0,"MaxKillsInARow":0,"Kills":3})"},
        {R"({"OverallBattleStatisticsJson": "[["})", "OverallBattleStatistics",
            R"({"BattlesCount":0,"MaxKillsInARow":0,"Kills":3})"},
        {R"({"OverallBattleStatisticsJson": "{\"Kills\": 8, \"BattlesCount\": 2}"})", "OverallBattleStatistics",
            R"({"BattlesCount":2,"MaxKillsInARow":0,"Kills":8})"},
        {R"({"OverallBattleStatisticsJson": "{\"Kills\": 5, \"BattlesCount\": 1}"})", "OverallBattleStatistics",
            R"({"BattlesCount":2,"MaxKillsInARow":0,"Kills":8})"},   // from a device that doesn't know the last battle
        {R"({"Gold": 1000000, "Silver": 1000000})", "Gold", "100"},
        {R"({"DoubleExpTavro": [1, 2, 3]})", "DoubleExpTavro", "[2]"},
        {R"({"Tavro": {}})", "CurrentTank", "2"},
    };
    for (const auto& [sent, key, stored] : cases)
    {
        // The save is answered with status 1 even when nothing in it was taken.
        EXPECT_EQ(Save(sent)["status"].Int(), 1) << sent;
        EXPECT_EQ(client.Profile()[key].Write(), stored) << sent;
    }
}

TEST_F(ServerSaveTest, EmptyStartValuesDoNotTouchTheRecord)
{
    Json before = client.Profile();
    // Goes around Save() to send 0 as lastTimestamp.
    client.Ask("/player/save", {{"data", R"({"LaunchesCount": 9, "GameMode": 1})"}, {"lastTimestamp", "0"}});
    EXPECT_EQ(client.Profile(), before);
}

TEST_F(ServerSaveTest, TheProfileComesOnlyWithNews)
{
    EXPECT_FALSE(Save("{}").Find("profile"));
    EXPECT_FALSE(Save(R"({"LaunchesCount": 9})").Find("profile"));
    EXPECT_FALSE(Save("{}").Find("profile")) << "the client knows its own changes";

    now += 86400;   // a new day brings new tasks
    Json news = Save("{}")["profile"];
    // The profile's timestamp is on the game's clock too, hence the subtraction.
    EXPECT_EQ(news["timestamp"].Whole(), now - GameClockStart);
    EXPECT_EQ(news["data"]["DaysInARow"].Int(), 2);
    // The news was delivered with the answer before, so a second later there is none left.
    now += 1;
    EXPECT_FALSE(Save("{}").Find("profile"));
}
