// Meeting, agreement and the change of master.
#include "tests/game/multiplayer/ProcessBattleTest.h"
#include "tests/server/ServerProcess.h"

using namespace engine;

namespace
{
constexpr int powerBuff = 10001;
constexpr const char *allyParks = "park -12 0", *enemyParks = "park 12 0";

// A sample of a track has its time at index 0, so its place is read from index 1. A list that is
// too short throws.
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
    // The track must hold at least one sample.
    const Json* last = &track.Items().front();
    for (const Json& sample : track.Items())
    {
        // Samples closer than 0.05 s to the last one used are passed over: of 0, 0.02, 0.04 and
        // 0.06 s, only the step from 0 to 0.06 gives a velocity. This also skips the first sample,
        // which is compared with itself and would divide by zero.
        auto seconds = float(sample.Items()[0].Number() - last->Items()[0].Number());
        if (seconds < 0.05f)
            continue;
        Vec3 velocity = (PlaceOf(sample, 1) - PlaceOf(*last, 1)) / seconds;
        // The first velocity has nothing before it, so a short track yields no changes at all, and
        // the caller must expect an empty list.
        if (lastVelocity)
            changes.push_back(Distance(velocity, *lastVelocity));
        lastVelocity = velocity;
        last = &sample;
    }
    std::ranges::sort(changes);
    return changes;
}

/// One battle in several acts, since each battle costs most of a minute. The master and the ally are team 0 with bot
/// 901; the enemy has the id 2, and is team 1 with the bots 900 and 902.
class SlowBattleTest : public ProcessBattleTest
{
protected:
    void SetUp() override;

    void CopiesMoveSmoothly();
    void ChatReachesTheOwnTeam();
    void TheMasterIsKilledDuringACapture();
    void BotsDriveAndFireOn();
    void AMasterWhoHangsComesBackAsAMember();
    void ABonusThatBothTouchIsGivenOnce();
    void BothAgreeOnKillsAndHitPoints();
    void TheBattleEndsAndPays();

    // These point into the clients of the fixture, a deque that Gather fills before they are set.
    // The process behind master is dead after TheMasterIsKilledDuringACapture.
    ClientProcess* master = nullptr;
    ClientProcess* enemy = nullptr;
    ClientProcess* ally = nullptr;
    // The state at the start, whose silver TheBattleEndsAndPays compares with the pay.
    Json start;
    // Set by TheMasterIsKilledDuringACapture and read by BotsDriveAndFireOn, which therefore has
    // to come later.
    Json afterHandOver;
};

// All settings come before Gather, which starts the server and the clients with them. The clients
// then enter the room one by one, so that their ids are certain: master 1, enemy 2, ally 3.
void SlowBattleTest::SetUp()
{
    SetBots(3);
    LetOnlyTheTestKill();
    KeepRoomsOpen();
    SetOption(
        "Awards", "currencyRatios", *Json::Parse(R"([{ "currency": "Silver", "value": 10 }])"));   // beyond all costs
    EditTable("rules", [](Json& rules) {
        for (Json& point : rules.At("bonusPoints").Items())
        {
            // With a single buff to draw, whoever takes a bonus holds powerBuff, and one id is
            // enough to find the holder.
            point.Set("refresh", 2);
            point.At("buffs") = Json::List({Json::Object({{"buffId", powerBuff}, {"weight", 1}})});
        }
    });
    Gather(3, 0.15, 0.03);
    master = &clients[0];
    enemy = &clients[1];
    ally = &clients[2];

    ClickBattle(*master);
    AwaitState(*master, "an open room", IsRoomOpen);
    ClickBattle(*enemy);
    // The ally may click only when the enemy is in the room, or the two could swap ids and teams.
    AwaitState(*master, "the enemy", [](const Json& state) { return state["players"]["2"]["team"].Int() == 1; });
    ClickBattle(*ally);
    CloseRoomAt(*master, 3);
    start = AwaitState(*master, "the start", HasStarted);
    ASSERT_EQ(start["room"]["members"].Int(), 3);
    // Three people and three bots.
    ASSERT_EQ(start["players"].Count(), 6u);
    master->Tell({"autopilot"});
    ally->Tell({allyParks});
    enemy->Tell({enemyParks});
}

void SlowBattleTest::ChatReachesTheOwnTeam()
{
    auto hasRead = [](ClientProcess& client) {
        return client.Ask("texts BattleChatMessage").Write().find("Attack") != std::string::npos;
    };
    AwaitState(*ally, "the start", HasStarted);
    ally->Tell({"wait BattleChat", "sleep 0.5"});
    // A default time point is the epoch of the clock, normally more than 10 s ago, so the first
    // poll sends the line at once.
    auto sent = WallClock::time_point();
    AwaitState(*master, "the line", [&](const Json&) {
        if (WallClock::now() > sent + std::chrono::seconds(10))   // again, since a line is seen for a few seconds only
        {
            ally->Tell({"press Enter", "sleep 0.5", "click BattleChat Attack"});
            sent = WallClock::now();
        }
        return hasRead(*master);
    });
    // The line gets a moment more to arrive, since a check that something is absent would pass too
    // early.
    enemy->Tell({"sleep 0.3"});
    EXPECT_FALSE(hasRead(*enemy));
}

void SlowBattleTest::CopiesMoveSmoothly()
{
    constexpr float smooth = 3;   // m/s
    constexpr int tries = 5;   // a copy that jumps fails all
    int quietTries = 0;
    for (int i = 0; i < tries; ++i)
    {
        // The answer doesn't matter here. Asking starts a new period, so that the second call
        // covers just the time of the track.
        WasQuiet({master, ally});
        const Json track = ally->Ask("track 1 2");
        const std::vector<float> changes = VelocityChanges(track);
        if (!WasQuiet({master, ally}) || changes.empty())
            continue;
        ++quietTries;
        // The median passes over a few late states, while a copy that jumps all the time raises
        // it.
        const float median = changes[changes.size() / 2];
        std::cout << "velocity changes in m/s: median " << median << ", largest " << changes.back() << "\n";
        // A copy that stands still has no velocity changes either, so it must also have come more
        // than 5 m along.
        if (median < smooth && Distance(PlaceOf(track.Items().front(), 1), PlaceOf(track.Items().back(), 1)) > 5)
            return;
    }
    // Only reached when no try has passed. With fewer than 3 quiet tries out of 5, the machine was
    // too busy to judge the copy, and the test goes on.
    EXPECT_LT(quietTries, 3)
        << "the copy must drive, and one that jumps from state to state changes by its whole speed";
}

void SlowBattleTest::TheMasterIsKilledDuringACapture()
{
    auto captured = [](const Json& state) { return state["captured"]["0"].Number(); };
    enemy->Tell({"pushBase"});
    const Json before = AwaitState(*ally, "a capture", [&](const Json& state) { return captured(state) > 0.1; });
    // Starts the quiet period that the limit on the noticed time depends on.
    WasQuiet({enemy, ally});
    const auto killedAt = WallClock::now();
    master->Kill();
    // Both who remain must name the same new master, the enemy with the id 2.
    for (ClientProcess* client : {enemy, ally})
        AwaitState(*client, "a new master", [](const Json& state) { return state["room"]["master"].Int() == 2; });
    const std::chrono::duration<double> noticed = WallClock::now() - killedAt;
    std::cout << "noticed after " << noticed.count() << " s\n";
    if (WasQuiet({enemy, ally}))
    {
        EXPECT_LT(noticed.count(), 1) << "mere silence would take 10 s";
    }

    afterHandOver = AwaitState(*ally, "its word", [](const Json& state) { return state["room"]["lm"].Int() == 2; });
    EXPECT_EQ(afterHandOver["room"]["pm"].Int(), 1);
    // Who has left stays in the list of players, but without a vehicle.
    EXPECT_TRUE(afterHandOver["players"]["1"]["hasLeft"].Bool());
    EXPECT_TRUE(VehicleOf(afterHandOver, "1").IsNull());
    // The capture must be handed over and not begin again: if it stood at 0.12 before the kill, it
    // has to be above 0.07 now. After that it must still grow by another 0.05.
    EXPECT_GT(captured(afterHandOver), captured(before) - 0.05);
    AwaitState(*ally, "the capture to go on",
        [&](const Json& state) { return captured(state) > captured(afterHandOver) + 0.05; });
}

void SlowBattleTest::ABonusThatBothTouchIsGivenOnce()
{
    // Only the two people are looked at. When a bot takes the bonus, the list stays empty and the
    // loop below tries the next one.
    auto holders = [](const Json& state) {
        Json ids = Json::List();
        for (const char* id : {"2", "3"})
            if (std::ranges::count(VehicleOf(state, id)["buffs"].Items(), Json(powerBuff)) > 0)
                ids.Add(id);
        return ids;
    };
    auto isHeld = [&](ClientProcess* client) { return holders(client->Ask("state")).Count() > 0; };
    Json bonus;
    for (int tries = 0; tries < 8 && !isHeld(ally) && !isHeld(enemy); ++tries)   // a bot may be faster
    {
        const Json state = AwaitState(*ally, "a bonus", [](const Json& now) { return now.Find("bonuses"); });
        bonus = state["bonuses"].Items().back();   // on the first one, a bot may fight the parked cars for minutes
        const std::string there = "park " + bonus.Items()[1].Write() + " " + bonus.Items()[2].Write();
        // Both are sent to the same spot and back to their own places a second later. They hold
        // their fire button until BothAgreeOnKillsAndHitPoints releases it.
        ally->Tell({there, "sleep 1", allyParks, "hold Fire", "sleep 0.5"});
        enemy->Tell({there, "sleep 1", enemyParks, "hold Fire", "sleep 0.5"});
    }
    // Both clients are asked in the same poll, and must name the same single holder.
    AwaitState(*ally, "one holder on both", [&](const Json& state) {
        return holders(state).Count() == 1 && holders(state) == holders(enemy->Ask("state"));
    });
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
        // Everything is compared with the state just after the change of master, so only what
        // happened under the new one counts.
        return damageOfBots(state) > damageOfBots(afterHandOver) && state["score"] != afterHandOver["score"] &&
            state["clock"].Number() > afterHandOver["clock"].Number() + 5;
    });
    for (const char* bot : {"900", "901", "902"})
    {
        const Vec3 then = PlaceOf(VehicleOf(afterHandOver, bot)["position"]);
        // Asked of the enemy, while the earlier place comes from the ally's state. A bot has to be
        // more than 3 m away from it.
        const Json now = AwaitState(*enemy, "a bot to drive",
            [&](const Json& state) { return Distance(PlaceOf(VehicleOf(state, bot)["position"]), then) > 3; });
        EXPECT_GT(std::ranges::count(VehicleOf(now, bot)["supplies"].Items(), Json(999)), 0) << now.Write();
    }
}

void SlowBattleTest::AMasterWhoHangsComesBackAsAMember()
{
    // Within this method the name means the id of the room's master and hides the pointer to the
    // first client.
    auto master = [](const Json& state) { return state["room"]["master"].Int(); };
    WasQuiet({ally});
    enemy->SetHanging(true);
    // Six seconds of silence are too short to lose the role, so the enemy must still have it. This
    // is checked only if the ally ran without stalls, since a stall would blur the time.
    std::this_thread::sleep_for(std::chrono::seconds(6));
    const int masterAfterSixSeconds = master(ally->Ask("state"));
    if (WasQuiet({ally}))
    {
        EXPECT_EQ(masterAfterSixSeconds, 2);
    }
    const Json before = AwaitState(*ally, "the role", [&](const Json& state) { return master(state) == 3; });
    // The clock has to run on under the ally, which has the id 3.
    AwaitState(
        *ally, "the clock", [&](const Json& state) { return state["clock"].Number() > before["clock"].Number() + 2; });
    enemy->SetHanging(false);
    // The enemy must learn that it lost the role while it hung, and still be one of two members in
    // a battle that goes on.
    const Json after = AwaitState(*enemy, "the new master", [&](const Json& state) { return master(state) == 3; });
    EXPECT_EQ(after["room"]["members"].Int(), 2);
    EXPECT_FALSE(after["hasEnded"].Bool());
}

void SlowBattleTest::BothAgreeOnKillsAndHitPoints()
{
    // 5000 is a quarter of the toughness, so this hit alone doesn't destroy a fresh car.
    enemy->Tell({"release Fire", "hit 901 5000"});   // to earn something
    AwaitState(*ally, "the hit", [](const Json& state) { return state["players"]["2"]["Damage"].Int() >= 5000; });
    // Each deadly hit is 20000 * 3 / 2 = 30000 points. Bot 900 and the enemy are both in team 1,
    // so the ally gets two kills.
    ally->Tell({"release Fire", DeadlyHit(900), DeadlyHit(2)});
    for (ClientProcess* client : {enemy, ally})
    {
        const Json state = AwaitState(*client, "two kills, and the bot's return", [](const Json& state) {
            // Hit points above zero after the kill show that the bot has come back with another
            // car.
            return state["players"]["3"]["Kills"].Int() == 2 && VehicleOf(state, "900")["hitPoints"].Int() > 0;
        });
        EXPECT_EQ(state["players"]["2"]["Deaths"].Int(), 1);
        EXPECT_EQ(state["players"]["900"]["Deaths"].Int(), 1);
    }
    for (const char* id : {"3", "900", "901", "902"})
        AwaitAgreement(*ally, *enemy, [&](const Json& state) {
            // Both values are compared as one list, so they have to match in the same poll.
            return Json::List({VehicleOf(state, id)["hitPoints"], state["players"][id]["Damage"]});
        });
    AwaitAgreement(*ally, *enemy, [](const Json& state) { return state["score"]; });
}

void SlowBattleTest::TheBattleEndsAndPays()
{
    enemy->Tell({"autopilot"});   // chooses each next car at once
    AwaitState(*ally, "a team without any cars", [&](const Json& state) {
        // The hits are repeated with each poll, because the three players of team 1 return with
        // their next cars until none is left.
        ally->Tell({DeadlyHit(2), DeadlyHit(900), DeadlyHit(902), "sleep 0.5"});
        return state["hasEnded"].Bool();
    });
    for (ClientProcess* client : {enemy, ally})
        client->Tell({"release Fire", "wait EndBattle"});
    for (auto [client, verdict] : {std::pair(ally, "Victory"), {enemy, "Defeat"}})
    {
        AwaitText(*client, "EndBattle", verdict);
        client->Tell({"click EndBattle Hangar"});
    }
    for (ClientProcess* client : {enemy, ally})
    {
        AwaitState(*client, "the hangar and the pay", [&](const Json& state) {
            // The state has no players once the battle is left, so this waits for the hangar as
            // well as for the silver.
            return !state.Find("players") && state["silver"].Whole() > start["silver"].Whole();
        });
        ExpectNoErrors(*client);
    }
}
}

// The acts share one battle and build on each other, so their order matters. Those that need the
// first master come before its kill, and those that use afterHandOver or expect the enemy as
// master come after it.
TEST_F(SlowBattleTest, ThreeClientsFightAndGoOnWhenTheMasterIsKilledDuringACapture)
{
    ChatReachesTheOwnTeam();
    CopiesMoveSmoothly();
    TheMasterIsKilledDuringACapture();
    ABonusThatBothTouchIsGivenOnce();
    BotsDriveAndFireOn();
    BothAgreeOnKillsAndHitPoints();
    AMasterWhoHangsComesBackAsAMember();   // the hits of that moment are lost on one side
    TheBattleEndsAndPays();
}

TEST_F(ProcessBattleTest, WhoClicksLaterMeetsTheFirstAndTakesOverBeforeTheStart)
{
    SetBots(4);
    KeepRoomsOpen();
    Gather(3);
    auto [first, second, late] = std::tie(clients[0], clients[1], clients[2]);
    ClickBattle(first);
    AwaitState(first, "an open room", IsRoomOpen);
    ClickBattle(second);
    CloseRoomAt(first, 2);
    // The bots join after the room has closed, so this waits for more than the two people.
    const Json closed = AwaitState(first, "bots", [](const Json& state) { return state["players"].Count() >= 4; });
    ASSERT_EQ(closed["room"]["members"].Int(), 2);
    EXPECT_NE(closed["players"]["1"]["team"], closed["players"]["2"]["team"]);
    // The kill below has to fall between the closing of the room and the start of the battle.
    ASSERT_FALSE(HasStarted(closed));

    first.Kill();
    ClickBattle(late);
    const Json started = AwaitState(second, "the start with everybody's car", [](const Json& state) {
        // Each player in the list needs a vehicle, bots included.
        return HasStarted(state) && std::ranges::none_of(state["players"].Members(), [](const auto& player) {
            return player.second["vehicle"].IsNull();
        });
    });
    EXPECT_EQ(started["room"]["name"], closed["room"]["name"]);
    EXPECT_EQ(started["room"]["master"].Int(), 2);
    EXPECT_FALSE(started["players"].Find("1"));
    // Counts team 0 up and the other down, so 0 means equal teams: two against two gives 1 + 1 - 1
    // - 1. The first player's place must not leave a gap.
    int teamDifference = 0;
    for (const auto& [id, player] : started["players"].Members())
        teamDifference += player["team"].Int() == 0 ? 1 : -1;
    EXPECT_EQ(teamDifference, 0) << started.Write();
    // The room was closed before the third client clicked, so it has to land in another one.
    EXPECT_NE(AwaitState(late, "a room", IsRoomOpen)["room"]["name"], closed["room"]["name"]);
    ExpectNoErrors(second);
}

TEST_F(ProcessBattleTest, AWholeBattleFitsThroughALineOfOneMegabitWithLongDelay)
{
    SetBots(8);
    SetOption("GameData", "battleDuration", 1060);   // the room is open for 1000 of them
    KeepRoomsOpen();
    Gather(2, 0.2);
    // One megabit is 1e6 / 8 = 125000 bytes per second, set only now so that the clients reach
    // their hangars at full speed.
    for (SlowLine& line : lines)
        line.SetBytesPerSecond(1e6 / 8);
    ClickBattle(clients[0]);
    AwaitState(clients[0], "an open room", IsRoomOpen);
    ClickBattle(clients[1]);
    CloseRoomAt(clients[0], 2);
    for (ClientProcess& client : clients)
        client.Tell({"autopilot"});
    for (ClientProcess& client : clients)
    {
        const Json end = AwaitState(client, "the end", [](const Json& state) { return state["hasEnded"].Bool(); });
        EXPECT_FALSE(end["endedByLostConnection"].Bool());
        ExpectNoErrors(client);
    }
    for (const SlowLine& line : lines)
        std::cout << "busiest second: " << line.BusiestSecond() << " bytes\n";
    constexpr RoomLimits limits;
    // The first client opened the room and is its master, so its line may carry an extra share for
    // each of 10 places: 2 people and 8 bots.
    EXPECT_LT(lines[0].BusiestSecond(), limits.bytesPerSecond + 10 * limits.masterBytesPerPlace)
        << "the service would hold back the rest";
}

TEST_F(ProcessBattleTest, WhenTheRoomServiceDiesItsBoxLeadsToAHangarThatStartsTheNextBattle)
{
    SetBots(1);
    KeepRoomsOpen();
    StartServer();
    // A second server process with a database of its own. It can be killed while the game server
    // of the fixture lives on.
    server::ServerOptions other = serverOptions;   // of this process only the room service is used
    other.Port = 0;
    other.Database = folder / "other.db";
    ServerProcess service(other);
    StartClients(1);
    ClientProcess& client = clients[0];
    // The client knows only the address of its line, so the line can lead it to another service
    // without a new setting.
    lines[0].SetServicePort(service.RoomsPort());
    ClickBattle(client);
    CloseRoomAt(client, 1);
    client.Tell({"autopilot"});
    AwaitState(client, "the start", HasStarted);

    service.Kill();
    AwaitText(client, "MessageBox", "The connection to the battle was lost.");
    client.Tell({"sleep 0.5", "press Esc", "wait EndBattle"});
    EXPECT_TRUE(client.Ask("state")["endedByLostConnection"].Bool());
    client.Tell({"click EndBattle Hangar", "wait PanelBot", "sleep 1", "close BattleResult", "sleep 1"});
    EXPECT_FALSE(client.Ask("state").Find("players"));

    // Leads the same line to the fixture's own room service, which was running all the time.
    lines[0].SetServicePort(rooms.Port());
    ClickBattle(client);
    AwaitState(client, "a room of the new service", IsRoomOpen);
    ExpectNoErrors(client);
}

/// With the shipped countdown, which runs by the wall clock. So this is for a quiet machine and by hand.
struct MeetingTest : ProcessBattleTest, testing::WithParamInterface<int>
{
};

// GoogleTest skips names that begin with DISABLED_ unless it is told to run them too.
TEST_P(MeetingTest, DISABLED_TwoWhoClickSomeSecondsApartMeetAsEnemies)
{
    Gather(2);
    // A client works through its commands in order, so its click on Battle comes after this sleep.
    clients[1].Tell({"sleep " + std::to_string(GetParam())});
    for (ClientProcess& client : clients)
        ClickBattle(client);
    const Json state = AwaitState(clients[0], "the start", HasStarted);
    ASSERT_EQ(state["room"]["members"].Int(), 2);
    EXPECT_NE(state["players"]["1"]["team"], state["players"]["2"]["team"]);
    // SetBots isn't called here, so the shipped settings must fill the two people up to ten
    // players.
    EXPECT_EQ(state["players"].Count(), 10u);
}

INSTANTIATE_TEST_SUITE_P(Seconds, MeetingTest, testing::Values(0, 5, 20, 30));
