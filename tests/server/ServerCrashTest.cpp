#include <csignal>
#include <random>
#include <sys/wait.h>
#include <unistd.h>

#include "server/Settings.h"
#include "tests/server/ServerTest.h"

using engine::Json;

namespace
{

/// A server in a process of its own, that can be killed.
class ServerProcess
{
public:
    explicit ServerProcess(const server::ServerOptions& options)
    {
        int pipes[2];
        EXPECT_EQ(pipe(pipes), 0);
        m_process = fork();
        if (m_process == 0)
        {
            server::GameServer gameServer(options);
            gameServer.Start();
            std::string url = gameServer.Url() + "\n";
            if (write(pipes[1], url.data(), url.size()) > 0)
                pause();
            _exit(1);
        }
        close(pipes[1]);
        char text[100] = {};
        ssize_t length = read(pipes[0], text, sizeof text - 1);
        close(pipes[0]);
        m_url.assign(text, length > 0 ? length - 1 : 0);
    }

    ~ServerProcess() { Kill(); }

    const std::string& Url() const { return m_url; }

    void Kill()
    {
        if (m_process <= 0)
            return;
        kill(m_process, SIGKILL);
        waitpid(std::exchange(m_process, 0), nullptr, 0);
    }

private:
    pid_t m_process = 0;
    std::string m_url;
};

/// Fights one battle after the other until the server is gone. Each pays 20 experience points.
struct Fighter
{
    TestClient client;
    int won = 0;   // battles whose end was answered

    void Fight()
    {
        const std::string report = R"({"events":[{"type":7,"parameterId":6,"unitId":1}]})";
        while (true)
        {
            int battle = client.Ask("/battle/start", {{"roomName", "r"}, {"json", "{}"}})["battleId"].Int();
            Json answer = client.Ask("/battle/end", {{"battleId", std::to_string(battle)}, {"json", report}});
            if (!answer["result"].IsObject())
                return;
            ++won;
        }
    }

    /// Every answered battle is there, perhaps one more that was not answered in time, and none by half.
    void Check()
    {
        Json profile = client.Profile();
        int fought = profile["Tavro"]["1"]["battlesCount"].Int();
        EXPECT_GE(fought, won);
        EXPECT_LE(fought, won + 1);
        int payments = fought > 0 ? fought + 1 : 0;   // the first battle pays double
        EXPECT_EQ(profile["Experience"].Int(), 20 * payments);
        EXPECT_EQ(profile["ExperiencePoints"].Int(), profile["Experience"].Int());
        won = fought;
    }
};

}

TEST_F(ServerTest, KeepsEveryAnsweredChangeWhenItIsKilled)
{
    const std::string key = server::ReadSettings(options.Settings)["signingKey"].Text();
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

        std::vector<std::jthread> threads;
        for (Fighter& fighter : fighters)
            threads.emplace_back([&fighter] { fighter.Fight(); });
        std::this_thread::sleep_for(std::chrono::milliseconds(random() % 200 + 50));
        process.Kill();
        threads.clear();
    }
    for (const Fighter& fighter : fighters)
        answered += fighter.won;
    EXPECT_GT(answered, 4);
}
