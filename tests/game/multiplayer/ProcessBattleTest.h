#pragma once

#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/roomservice/TcpRoomServer.h"
#include "game/core/values/Setting.h"
#include "game/devtools/trials/BattleFigures.h"
#include "tests/game/multiplayer/ClientProcess.h"
#include "tests/game/multiplayer/SlowLine.h"
#include "tests/game/road/BattleTest.h"

/// Whole games in processes of their own, over TCP and in real time.
///
/// The machine may be busy. So nothing here ends by the clock, tests wait for states instead of seconds, and a measured
/// time is held to its limit only when the clients ran without stalls meanwhile.
class ProcessBattleTest : public BattleTest
{
protected:
    using Json = engine::Json;
    using WallClock = std::chrono::steady_clock;
    using StateTest = std::function<bool(const Json& state)>;

    static constexpr int toughness = 20'000;   // hit points
    static constexpr int longestPing = 1500;   // milliseconds

    ProcessBattleTest()
    {
        // Pings differ by chance, and would move the master role.
        SetOption("GameData", "selectionOfMaster",
            *Json::Parse(R"([{ "factor": "deviceType", "isActive": true, "type": "SingleValue" }])"));
        SetOption("GameData", "battleDuration", 3000);
        for (const char* limit : {"maxPing", "maxMasterPing"})
            SetOption("GameData", limit, longestPing);
        serverOptions.Clock = serverOptions.Elapsed = {};
    }

    /// Rooms stay open until CloseRoomAt.
    void KeepRoomsOpen()
    {
        EditContent("resources/_ProjectContext/MainDataWithOthers.object.json",
            [](Json& data) { data.At("MainData").Set("timeToCloseRoom", 1000); });
    }

    void CloseRoomAt(ClientProcess& master, int members)
    {
        AwaitState(master, "the members", [&](const Json& state) { return int(state["players"].Count()) == members; });
        master.Tell({"closeRoom"});
    }

    void LetOnlyTheTestKill()
    {
        EditTable("options", [](Json& options) {
            for (Json& car : options.At("TavroData").At("tavro").Items())
                for (auto [name, value] : {std::pair("hp", toughness), {"damage", 3}, {"batteringDamage", 3}})
                    car.At("settings").Set(name, value);
        });
    }

    /// Starts the game server and leads so many clients into their hangars, each with its own line to the rooms.
    void Gather(int count, double roundTrip = 0, double jitter = 0)
    {
        StartServer();
        StartClients(count, roundTrip, jitter);
    }

    void StartClients(int count, double roundTrip = 0, double jitter = 0)
    {
        Json settings = Json::Parse(engine::ReadFile(serverOptions.Settings).value()).value();
        settings.At("dispatcher").Set("eventsToLog", "UnitKilled");
        for (int number = 1; number <= count; ++number)
        {
            const std::string name = std::to_string(number);
            const int port = lines.emplace_back(rooms.Port(), roundTrip, jitter).Port();
            settings.At("rooms").Set("address", "127.0.0.1:" + std::to_string(port));
            std::ofstream(folder / (name + ".json")) << settings.Write();
            clients.emplace_back(folder / name, content, folder / (name + ".json")).Tell({"start", "sleep 1"});
        }
        for (ClientProcess& client : clients)
            client.Wait();
    }

    static void ClickBattle(ClientProcess& client) { client.Tell({"click PanelBot Battle"}); }
    /// The others refuse more than twice the hit points, and shells that hit in the same moment are added.
    static std::string DeadlyHit(int playerId) { return engine::Format("hit {0} {1}", playerId, toughness * 3 / 2); }

    /// Returns the first state that passes the test. Throws when none comes.
    Json AwaitState(ClientProcess& client, const std::string& what, const StateTest& test)
    {
        using namespace std::chrono_literals;
        for (auto end = WallClock::now() + 5min;; std::this_thread::sleep_for(30ms))
        {
            WhileWaiting();
            Json state = client.Ask("state");
            if (test(state))
                return state;
            if (WallClock::now() > end)
                throw std::runtime_error("waited in vain for " + what + ": " + state.Write());
        }
    }

    virtual void WhileWaiting() {}

    void AwaitText(ClientProcess& client, const std::string& window, const std::string& text)
    {
        AwaitState(client, "the text " + text,
            [&](const Json&) { return std::ranges::count(client.Ask("texts " + window).Items(), Json(text)) > 0; });
    }

    /// News takes its time, so two clients agree on a value when they hold the same one at some moment.
    void AwaitAgreement(ClientProcess& one, ClientProcess& other, const std::function<Json(const Json&)>& value)
    {
        AwaitState(one, "agreement on " + value(other.Ask("state")).Write(),
            [&](const Json& state) { return value(state) == value(other.Ask("state")); });
    }

    /// Returns whether these clients have had no slow frame since they were last asked.
    static bool WasQuiet(std::initializer_list<ClientProcess*> asked)
    {
        constexpr double slowFrame = 0.05;   // seconds; they aim at 0.02
        double longest = 0;
        for (ClientProcess* client : asked)
            longest = std::max(longest, client->Ask("cost")["longestFrame"].Number());
        return longest < slowFrame;
    }

    static void ExpectNoErrors(ClientProcess& client)
    {
        Json state = client.Ask("state");
        for (const Json& error : state["errors"].Items())
            EXPECT_TRUE(KV::Trials::IsRoutineBotError(error.Text())) << error.Text();
    }

    static bool IsRoomOpen(const Json& state) { return state["room"]["isOpen"].Bool(); }
    static bool HasStarted(const Json& state) { return state["hasStarted"].Bool(); }
    static const Json& VehicleOf(const Json& state, const char* id) { return state["players"][id]["vehicle"]; }

    engine::TcpRoomServer rooms{"127.0.0.1:0"};
    std::deque<SlowLine> lines;
    std::deque<ClientProcess> clients;
};
