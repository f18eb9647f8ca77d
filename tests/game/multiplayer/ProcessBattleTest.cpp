// Whole games in processes of their own, over TCP and in real time.
#include "engine/roomservice/TcpRoomServer.h"
#include "game/core/values/Setting.h"
#include "game/devtools/trials/BattleFigures.h"
#include "tests/game/multiplayer/ClientProcess.h"
#include "tests/game/multiplayer/SlowLine.h"
#include "tests/game/road/BattleTest.h"

using namespace engine;
using namespace std::chrono_literals;
using WallClock = std::chrono::steady_clock;

namespace
{
constexpr int toughness = 20'000;   // hit points
constexpr int powerBuff = 10001;
constexpr const char *allyParks = "park -12 0", *enemyParks = "park 12 0";
using StateTest = std::function<bool(const Json& state)>;

class ProcessBattleTest : public BattleTest
{
protected:
    /// Starts the servers and leads so many clients into their hangars.
    void Gather(int count, int roomsPort)
    {
        // Pings differ by chance, and would move the master role.
        SetOption("GameData", "selectionOfMaster",
            *Json::Parse(R"([{ "factor": "deviceType", "isActive": true, "type": "SingleValue" }])"));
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
            EXPECT_TRUE(KV::Trials::IsRoutineBotError(error.Text())) << error.Text();
    }

    TcpRoomServer rooms{"127.0.0.1:0"};
    std::deque<ClientProcess> clients;
};

bool IsRoomOpen(const Json& state) { return state["room"]["isOpen"].Bool(); }
bool HasStarted(const Json& state) { return state["hasStarted"].Bool(); }
const Json& VehicleOf(const Json& state, const char* id) { return state["players"][id]["vehicle"]; }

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

/// One battle in several acts, since each battle costs more than a minute. The master and the ally are team 0 with bot
/// 901; the enemy has the id 2, and is team 1 with the bots 900 and 902.
class SlowBattleTest : public ProcessBattleTest
{
protected:
    void SetUp() override;

    void CopiesMoveSmoothly();
    void ChatReachesTheOwnTeam();
    void TheMasterIsKilledDuringACapture();
    void BotsDriveAndFireOn();
    void ABonusThatBothTouchIsGivenOnce();
    void BothAgreeOnKillsAndHitPoints();
    void TheBattleEndsAndPays();

    std::optional<SlowLine> line;
    ClientProcess* master = nullptr;
    ClientProcess* enemy = nullptr;
    ClientProcess* ally = nullptr;
    Json start;
    Json afterHandOver;
};

void SlowBattleTest::SetUp()
{
    SetBots(3);
    SetOption("GameData", "battleDuration", 65);
    for (const char* limit : {"maxPing", "maxMasterPing"})
        SetOption("GameData", limit, 2000);   // a loaded machine adds to the line's delay
    EditTable("options", [](Json& options) {   // so that only the test kills
        for (Json& car : options.At("TavroData").At("tavro").Items())
            for (Json& parameter : car.At("settings").Items())
                if (parameter["setting"].Int() == int(KV::Setting::HP))
                    parameter.Set("value", Json::Object({{"min", 0}, {"current", toughness}, {"max", toughness}}));
    });
    EditTable("rules", [](Json& rules) {
        for (Json& point : rules.At("bonusPoints").Items())
        {
            point.Set("refresh", 2);
            point.At("buffs") = Json::List({Json::Object({{"buffId", powerBuff}, {"weight", 1}})});
        }
    });
    Gather(3, line.emplace(rooms.Port(), 0.15, 0.03).Port());
    master = &clients[0];
    enemy = &clients[1];
    ally = &clients[2];

    ClickBattle(*master);
    AwaitState(*master, "an open room", IsRoomOpen);
    ClickBattle(*enemy);
    ClickBattle(*ally);
    start = AwaitState(*master, "the start", HasStarted);
    ASSERT_EQ(start["room"]["members"].Int(), 3);
    ASSERT_EQ(start["players"].Count(), 6u);
    if (ally->Ask("state")["room"]["me"].Int() == 2)
        std::swap(enemy, ally);
    master->Tell({"autopilot"});
    ally->Tell({allyParks});
    enemy->Tell({enemyParks});
}

void SlowBattleTest::ChatReachesTheOwnTeam()
{
    auto hasRead = [](ClientProcess& client) {
        return client.Ask("texts BattleChatMessage").Write().find("Attack") != std::string::npos;
    };
    ally->Tell({"sleep 0.5", "press Enter", "sleep 0.5", "click BattleChat Attack"});
    AwaitState(*ally, "the line", [&](const Json&) { return hasRead(*master); });
    enemy->Tell({"sleep 0.3"});
    EXPECT_FALSE(hasRead(*enemy));
}

void SlowBattleTest::CopiesMoveSmoothly()
{
    constexpr float smooth = 3;   // m/s
    constexpr int tries = 3;   // a busy machine can spoil one measurement; a copy that jumps fails all
    float median = smooth;
    for (int i = 0; i < tries && median >= smooth; ++i)
    {
        const Json track = ally->Ask("track 1 2");
        const std::vector<float> changes = VelocityChanges(track);
        std::cout << "velocity changes in m/s: median " << changes.at(changes.size() / 2) << ", largest "
                  << changes.back() << "\n";
        if (Distance(PlaceOf(track.Items().front(), 1), PlaceOf(track.Items().back(), 1)) > 5)
            median = changes.at(changes.size() / 2);
    }
    EXPECT_LT(median, smooth)
        << "the copy must drive, and one that jumps from state to state changes by its whole speed";
}

void SlowBattleTest::TheMasterIsKilledDuringACapture()
{
    auto captured = [](const Json& state) { return state["captured"]["0"].Number(); };
    enemy->Tell({"pushBase"});
    const Json before = AwaitState(*ally, "a capture", [&](const Json& state) { return captured(state) > 0.1; });
    const auto killedAt = WallClock::now();
    master->Kill();
    for (ClientProcess* client : {enemy, ally})
        AwaitState(*client, "a new master", [](const Json& state) { return state["room"]["master"].Int() == 2; });
    const std::chrono::duration<double> noticed = WallClock::now() - killedAt;
    std::cout << "noticed after " << noticed.count() << " s\n";
    EXPECT_LT(noticed.count(), 1);

    afterHandOver = AwaitState(*ally, "its word", [](const Json& state) { return state["room"]["lm"].Int() == 2; });
    EXPECT_EQ(afterHandOver["room"]["pm"].Int(), 1);
    EXPECT_TRUE(afterHandOver["players"]["1"]["hasLeft"].Bool());
    EXPECT_TRUE(VehicleOf(afterHandOver, "1").IsNull());
    EXPECT_GT(captured(afterHandOver), captured(before) - 0.05);
    AwaitState(*ally, "the capture to go on",
        [&](const Json& state) { return captured(state) > captured(afterHandOver) + 0.05; });
}

void SlowBattleTest::ABonusThatBothTouchIsGivenOnce()
{
    auto holders = [](const Json& state) {
        Json ids = Json::List();
        for (const char* id : {"2", "3"})
            if (std::ranges::count(VehicleOf(state, id)["buffs"].Items(), Json(powerBuff)) > 0)
                ids.Add(id);
        return ids;
    };
    Json bonus;
    for (int tries = 0; tries < 3 && holders(ally->Ask("state")).Count() == 0; ++tries)   // a bot may be faster
    {
        bonus =
            AwaitState(*ally, "a bonus", [](const Json& state) { return state.Find("bonuses"); })["bonuses"].Items()[0];
        const std::string there = "park " + bonus.Items()[1].Write() + " " + bonus.Items()[2].Write();
        ally->Tell({there, "sleep 1", allyParks, "hold Fire"});
        enemy->Tell({there, "sleep 1", enemyParks, "hold Fire"});
    }
    EXPECT_EQ(holders(ally->Ask("state")).Count(), 1u);
    EXPECT_EQ(holders(ally->Ask("state")).Write(), holders(enemy->Ask("state")).Write());
    AwaitState(
        *ally, "its return", [&](const Json& state) { return std::ranges::count(state["bonuses"].Items(), bonus); });
    for (ClientProcess* client : {enemy, ally})
        AwaitState(*client, "the buff's end", [&](const Json& state) { return holders(state).Count() == 0; });
}

void SlowBattleTest::BotsDriveAndFireOn()
{
    auto damageOfBots = [](const Json& state) {
        const Json& players = state["players"];
        return players["900"]["Damage"].Int() + players["901"]["Damage"].Int() + players["902"]["Damage"].Int();
    };
    AwaitState(*ally, "the bots' hits, the score and the clock", [&](const Json& state) {
        return damageOfBots(state) > damageOfBots(afterHandOver) && state["score"] != afterHandOver["score"] &&
            state["clock"].Number() > afterHandOver["clock"].Number() + 5;
    });
    for (const char* bot : {"900", "901", "902"})
    {
        const Vec3 then = PlaceOf(VehicleOf(afterHandOver, bot)["position"]);
        const Json now = AwaitState(*enemy, "a bot to drive",
            [&](const Json& state) { return Distance(PlaceOf(VehicleOf(state, bot)["position"]), then) > 3; });
        EXPECT_GT(std::ranges::count(VehicleOf(now, bot)["supplies"].Items(), Json(999)), 0) << now.Write();
    }
}

void SlowBattleTest::BothAgreeOnKillsAndHitPoints()
{
    ally->Tell({"release Fire", "hit 900 " + std::to_string(2 * toughness), "hit 2 " + std::to_string(2 * toughness)});
    for (ClientProcess* client : {enemy, ally})
    {
        const Json state = AwaitState(*client, "two kills, and the bot's return", [](const Json& state) {
            return state["players"]["3"]["Kills"].Int() == 2 && VehicleOf(state, "900")["hitPoints"].Int() > 0;
        });
        EXPECT_EQ(state["players"]["2"]["Deaths"].Int(), 1);
        EXPECT_EQ(state["players"]["900"]["Deaths"].Int(), 1);
    }
    for (const char* id : {"3", "900", "901", "902"})
        AwaitAgreement(*ally, *enemy, [&](const Json& state) {
            return Json::List({VehicleOf(state, id)["hitPoints"], state["players"][id]["Damage"]});
        });
    AwaitAgreement(*ally, *enemy, [](const Json& state) { return state["score"]; });
}

/// The ally's two hits have decided the score.
void SlowBattleTest::TheBattleEndsAndPays()
{
    for (ClientProcess* client : {enemy, ally})
        client->Tell({"release Fire", "wait EndBattle", "sleep 6", "texts EndBattle"});
    for (auto [client, verdict] : {std::pair(ally, "Victory"), {enemy, "Defeat"}})
    {
        const Json texts = client->Wait();
        EXPECT_EQ(std::ranges::count(texts.Items(), Json(verdict)), 1) << texts.Write();
        client->Tell({"click EndBattle Hangar"});
    }
    for (ClientProcess* client : {enemy, ally})
    {
        AwaitState(*client, "the hangar and the pay", [&](const Json& state) {
            return !state.Find("players") && state["silver"].Whole() > start["silver"].Whole();
        });
        ExpectNoErrors(*client);
    }
}
}

TEST_F(SlowBattleTest, ThreeClientsFightAndGoOnWhenTheMasterIsKilledDuringACapture)
{
    ChatReachesTheOwnTeam();
    CopiesMoveSmoothly();
    TheMasterIsKilledDuringACapture();
    ABonusThatBothTouchIsGivenOnce();
    BotsDriveAndFireOn();
    BothAgreeOnKillsAndHitPoints();
    TheBattleEndsAndPays();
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
