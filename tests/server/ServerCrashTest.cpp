#include <atomic>
#include <random>

#include "server/Settings.h"
#include "tests/WaitFor.h"
#include "tests/server/ServerProcess.h"
#include "tests/server/ServerTest.h"

using engine::Json;

namespace
{

/// Fights one battle after the other until the server is gone. Each pays 10 experience points.
struct Fighter
{
    TestClient client;
    int won = 0;   // battles whose end was answered

    void Fight(std::atomic<int>& answers)
    {
        const std::string report = R"({"events":[{"type":7,"parameterId":6,"unitId":2}]})";
        while (true)
        {
            if (!client.EndBattle(client.StartBattle(), report)["result"].IsObject())
                return;
            ++won;
            ++answers;
        }
    }

    /// Every answered battle is there, perhaps one more that was not answered in time, and none by half.
    void Check()
    {
        Json profile = client.Profile();
        int fought = profile["Tavro"]["2"]["battlesCount"].Int();
        EXPECT_GE(fought, won);
        EXPECT_LE(fought, won + 1);
        int payments = fought > 0 ? fought + 1 : 0;   // the first battle pays double
        constexpr int startExperience = 475;
        EXPECT_EQ(profile["Experience"].Int(), startExperience + 10 * payments);
        EXPECT_EQ(profile["ExperiencePoints"].Int(), 10 * payments);
        won = fought;
    }
};

}

TEST_F(ServerTest, KeepsEveryAnsweredChangeWhenItIsKilled)
{
    const std::string key = server::ReadSettings(options.Settings)["signingKey"].Text();
    options.Clock = [this] { return now += 2; };   // a battle must last to pay
    std::vector<Fighter> fighters(4, Fighter{TestClient("", key)});
    std::mt19937 random(1);
    int answered = 0;

    for (int round = 0; round < 6; ++round)
    {
        ServerProcess process(options);
        for (Fighter& fighter : fighters)
        {
            fighter.client.Connect(process.Url());
            if (round == 0)
                fighter.client.Enter();
            else
                fighter.Check();
        }

        std::atomic<int> answers = 0;
        std::vector<std::jthread> threads;
        for (Fighter& fighter : fighters)
            threads.emplace_back([&] { fighter.Fight(answers); });
        EXPECT_TRUE(WaitFor([&] { return answers > 0; }, [] {}));
        std::this_thread::sleep_for(std::chrono::milliseconds(random() % 200 + 50));
        process.Kill();
        threads.clear();
    }
    for (const Fighter& fighter : fighters)
        answered += fighter.won;
    EXPECT_GT(answered, 4);
}
