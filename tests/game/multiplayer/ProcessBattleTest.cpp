// Whole games in processes of their own, over TCP and in real time.
#include "engine/roomservice/TcpRoomServer.h"
#include "game/interfaces/ui/KELGUI.h"
#include "tests/game/multiplayer/ClientProcess.h"
#include "tests/game/multiplayer/SlowLine.h"
#include "tests/game/road/BattleTest.h"

using namespace engine;
using namespace std::chrono_literals;
using WallClock = std::chrono::steady_clock;

namespace
{
using StateTest = std::function<bool(const Json& state)>;

class ProcessBattleTest : public BattleTest
{
protected:
    /// Starts the servers and leads so many clients into their hangars.
    void Gather(int count, int roomsPort)
    {
        serverOptions.Clock = {};
        StartServer();
        std::ifstream serverSettings(serverOptions.Settings);
        Json settings = *Json::Parse(std::string(std::istreambuf_iterator(serverSettings), {}));
        settings.At("rooms").Set("address", "127.0.0.1:" + std::to_string(roomsPort));
        std::ofstream(folder / "clients.json") << settings.Write();

        for (int number = 1; number <= count; ++number)
            clients.emplace_back(folder / std::to_string(number), content, folder / "clients.json");
        for (ClientProcess& client : clients)
            client.Tell({"start", "sleep 1"});
        for (ClientProcess& client : clients)
            client.Wait();
    }

    static void ClickBattle(ClientProcess& client) { client.Tell({"click PanelBot Battle"}); }

    /// Returns the first state that passes the test. Throws when none comes.
    static Json AwaitState(ClientProcess& client, const std::string& what, const StateTest& test)
    {
        for (auto end = WallClock::now() + 60s;; std::this_thread::sleep_for(30ms))
        {
            Json state = client.Ask("state");
            if (test(state))
                return state;
            if (WallClock::now() > end)
                throw std::runtime_error("waited in vain for " + what + ": " + state.Write());
        }
    }

    /// News takes its time, so two clients agree on a value when they hold the same one at some moment.
    static void AwaitAgreement(ClientProcess& one, ClientProcess& other, const std::function<Json(const Json&)>& value)
    {
        AwaitState(one, "agreement on " + value(other.Ask("state")).Write(),
            [&](const Json& state) { return value(state) == value(other.Ask("state")); });
    }

    static void ExpectNoErrors(ClientProcess& client)
    {
        Json state = client.Ask("state");
        for (const Json& error : state["errors"].Items())
            EXPECT_TRUE(error.Text().starts_with("default "))
                << error.Text();   // a bot was asked for a state that it lacks
    }

    TcpRoomServer rooms{"127.0.0.1:0"};
    std::deque<ClientProcess> clients;
};

bool IsRoomOpen(const Json& state) { return state["room"]["isOpen"].Bool(); }
bool HasStarted(const Json& state) { return state["hasStarted"].Bool(); }
const Json& MeIn(const Json& state) { return state["players"][state["room"]["me"].Write()]; }

Vec3 PlaceOf(const Json& list, size_t first = 0)
{
    auto number = [&](size_t index) { return float(list.Items().at(first + index).Number()); };
    return {number(0), number(1), number(2)};
}

/// How much a tracked vehicle's velocity changes from one twentieth of a second to the next, in m/s, sorted.
std::vector<float> VelocityChanges(const Json& track)
{
    std::vector<float> changes;
    std::optional<Vec3> lastVelocity;
    const Json* last = &track.Items().front();
    for (const Json& sample : track.Items())
    {
        auto seconds = float(sample.Items()[0].Number() - last->Items()[0].Number());
        if (seconds < 0.05f)
            continue;
        Vec3 velocity = (PlaceOf(sample, 1) - PlaceOf(*last, 1)) / seconds;
        if (lastVelocity)
            changes.push_back(Distance(velocity, *lastVelocity));
        lastVelocity = velocity;
        last = &sample;
    }
    std::ranges::sort(changes);
    return changes;
}
}

TEST_F(ProcessBattleTest, DISABLED_ThreeClientsFightOverASlowLineAndTheMasterIsKilledDuringACapture)
{
    SetBots(3);
    SetOption("GameData", "battleDuration", 58);
    SetOption("GameData", "baseCaptureTime", 100);
    for (const char* limit : {"maxPing", "maxMasterPing"})
        SetOption("GameData", limit, 2000);   // a loaded machine adds to the line's delay
    SlowLine line(rooms.Port(), 0.15, 0.03);
    Gather(3, line.Port());
    ClientProcess& master = clients[0];
    ClickBattle(master);
    AwaitState(master, "an open room", IsRoomOpen);
    ClickBattle(clients[1]);
    ClickBattle(clients[2]);
    const Json start = AwaitState(master, "the start", HasStarted);
    ASSERT_EQ(start["room"]["members"].Int(), 3);
    ASSERT_EQ(start["players"].Count(), 6u);
    const bool isSecondEnemy = MeIn(clients[1].Ask("state"))["team"].Int() == 1;
    ClientProcess& enemy = clients[isSecondEnemy ? 1 : 2];   // came second, so it has the id 2
    ClientProcess& ally = clients[isSecondEnemy ? 2 : 1];
    const int64_t silverBefore = ally.Ask("state")["silver"].Whole();

    // Copies move smoothly.
    master.Tell({"autopilot"});
    ally.Tell({"autopilot", "hold Fire"});
    enemy.Tell({"hold Fire"});
    const Json track = ally.Ask("track 1 3");
    const std::vector<float> changes = VelocityChanges(track);
    std::cout << "velocity changes: median " << changes[changes.size() / 2] << ", 90 % "
              << changes[changes.size() * 9 / 10] << ", most " << changes.back() << " m/s; round trip "
              << ally.Ask("state")["room"]["roundTrip"].Int() << " ms\n";
    EXPECT_GT(Distance(PlaceOf(track.Items().front(), 1), PlaceOf(track.Items().back(), 1)), 8);
    EXPECT_LT(changes[changes.size() / 2], 3) << "a copy that jumps from state to state changes by its whole speed";

    // The master is killed during a capture.
    enemy.Tell({"pushBase"});
    auto captured = [](const Json& state) { return state["captured"]["0"].Number(); };
    const Json before = AwaitState(ally, "a capture", [&](const Json& state) { return captured(state) > 0.2; });
    const auto killedAt = WallClock::now();
    master.Kill();
    for (ClientProcess* client : {&enemy, &ally})
        AwaitState(*client, "a new master", [](const Json& state) { return state["room"]["master"].Int() == 2; });
    std::cout << "noticed after " << std::chrono::duration<double>(WallClock::now() - killedAt).count() << " s\n";
    EXPECT_LT(WallClock::now() - killedAt, 1s);

    const Json after =
        AwaitState(ally, "the new master's word", [](const Json& state) { return state["room"]["lm"].Int() == 2; });
    EXPECT_EQ(after["room"]["pm"].Int(), 1);
    EXPECT_TRUE(after["players"]["1"]["hasLeft"].Bool());
    EXPECT_TRUE(after["players"]["1"]["vehicle"].IsNull());
    EXPECT_GE(captured(after), captured(before) - 0.05);
    AwaitState(
        ally, "the capture to go on", [&](const Json& state) { return captured(state) > captured(after) + 0.1; });
    for (const char* bot : {"900", "901", "902"})
        AwaitState(ally, "a bot to drive on", [&](const Json& state) {
            const Json& now = state["players"][bot]["vehicle"]["position"];
            const Json& then = after["players"][bot]["vehicle"]["position"];
            return now.IsNull() || then.IsNull() || Distance(PlaceOf(now), PlaceOf(then)) > 5;
        });
    auto botDamage = [](const Json& state) {
        const Json& players = state["players"];
        return players["900"]["Damage"].Int() + players["901"]["Damage"].Int() + players["902"]["Damage"].Int();
    };
    AwaitState(ally, "bots' hits, the score and the clock to go on", [&](const Json& state) {
        return botDamage(state) > botDamage(after) + 50 && state["score"] != after["score"] &&
            state["clock"].Number() > after["clock"].Number() + 2;
    });

    // Both agree while they fight, and at the end.
    for (const char* id : {"2", "3", "900", "901", "902"})
        AwaitAgreement(ally, enemy, [&](const Json& state) {
            const Json& player = state["players"][id];
            return Json::List({player["vehicle"]["hitPoints"], player["Kills"], player["Deaths"], player["Damage"]});
        });
    AwaitAgreement(ally, enemy, [](const Json& state) { return state["score"]; });
    for (ClientProcess* client : {&enemy, &ally})
        AwaitState(*client, "the end", [](const Json& state) { return state["hasEnded"].Bool(); });
    std::set<std::string> verdicts;
    for (ClientProcess* client : {&enemy, &ally})
        client->Tell({"release Fire", "wait EndBattle", "sleep 6", "texts EndBattle"});
    for (ClientProcess* client : {&enemy, &ally})
    {
        const Json texts = client->Wait();
        for (const Json& text : texts.Items())
            verdicts.insert(text.Text());
        client->Tell({"click EndBattle Content/Hangar", "wait PanelBot"});
    }
    EXPECT_TRUE(verdicts.contains("Victory") && verdicts.contains("Defeat"));
    AwaitState(enemy, "the pay", [&](const Json& state) { return state["silver"].Whole() > silverBefore; });
    ExpectNoErrors(enemy);
    ExpectNoErrors(ally);
}

TEST_F(ProcessBattleTest, WhoClicksTenSecondsLaterStillMeetsAndTakesOverBeforeTheStart)
{
    SetBots(4);
    Gather(3, rooms.Port());
    auto [first, second, late] = std::tie(clients[0], clients[1], clients[2]);
    ClickBattle(first);
    second.Tell({"sleep 10"});
    ClickBattle(second);
    const Json closed = AwaitState(first, "bots", [](const Json& state) { return state["players"].Count() >= 4; });
    ASSERT_EQ(closed["room"]["members"].Int(), 2);
    EXPECT_NE(closed["players"]["1"]["team"], closed["players"]["2"]["team"]);
    ASSERT_FALSE(HasStarted(closed));

    first.Kill();
    ClickBattle(late);
    const Json started = AwaitState(second, "the start", HasStarted);
    EXPECT_EQ(started["room"]["name"], closed["room"]["name"]);
    EXPECT_EQ(started["room"]["master"].Int(), 2);
    EXPECT_FALSE(started["players"].Find("1"));
    int teamDifference = 0;
    for (const auto& [id, player] : started["players"].Members())
    {
        EXPECT_FALSE(player["vehicle"].IsNull()) << id;
        teamDifference += player["team"].Int() == 0 ? 1 : -1;
    }
    EXPECT_EQ(teamDifference, 0) << started.Write();
    EXPECT_NE(AwaitState(late, "a room", IsRoomOpen)["room"]["name"], closed["room"]["name"]);
    ExpectNoErrors(second);
}
