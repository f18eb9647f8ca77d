// Forgery and every kind of lost connection, between processes.
#include "engine/rooms/IStateSource.h"
#include "engine/rooms/RoomLinks.h"
#include "game/interfaces/data/IDevelopmentData.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/multiplayer/ChatMessage.h"
#include "game/interfaces/multiplayer/HistoryItem.h"
#include "game/interfaces/ui/KELGUI.h"
#include "tests/game/multiplayer/Peer.h"
#include "tests/game/multiplayer/ProcessBattleTest.h"
#include "tests/game/road/LossyLine.h"

using namespace engine;
using namespace KV;

namespace
{
// Keeps the states it is given in their order of arrival, so that a test can count them and look
// into their values. It has nothing to write, as it stands on the receiving side.
struct StateLog final : Object, virtual IStateSource
{
    void WriteState(ValueList&) override {}
    void ReadState(const ValueList& values) override { states.push_back(values); }
    std::vector<ValueList> states;
};

/// One Deathmatch of five games and a hostile member, in several acts. The test's own game stays in the hangar and only
/// lends its world to the hostile one.
class TroubledBattleTest : public ProcessBattleTest
{
protected:
    // The ids follow the order of joining. The client that opens the room is 1, the four that
    // follow share 2 to 5 in whatever order they arrive, and the hostile member enters last as 6.
    enum Role   // the player ids
    {
        Master = 1,
        Survivor,
        Crashing,
        Silenced,
        Lagging,
        Hostile
    };
    static constexpr int burning = 3;   // a buff

    void SetUp() override;
    void TearDown() override;
    void WhileWaiting() override;
    void MakeEveryShellBurnForGood();
    // Goes through the places, because the order of joining need not be the order of the
    // processes. Hostile has neither a process nor a line here, so at() throws for it, as it does
    // for an id that hasn't been placed yet.
    ClientProcess& Client(int id) { return clients[places.at(id)]; }
    SlowLine& Line(int id) { return lines[places.at(id)]; }
    // Reads the Survivor's car: the states key vehicles and players by the id as text, and his is
    // 2.
    static int HitPointsIn(const Json& state) { return VehicleOf(state, "2")["hitPoints"].Int(); }

    void StatesComeTwentyTimesASecond();
    int SendForgeries();
    void ForgeriesChangeNothing();
    void AKillCountsEverywhere();
    void WhoCrashesLosesCarAndBuffs();
    void BadLinesEndInTheirBoxesAndTheLastOneWins();
    void ARefusedStartEndsInItsBox();

    std::map<int, size_t> places;   // in the lists of clients and lines, by player id
    std::optional<LossyLine> serverLine;
    Ref<Peer> hostile;
    WallClock::time_point lastFrame;
};

void TroubledBattleTest::MakeEveryShellBurnForGood()
{
    // With a probability of 1 and a duration of 999, a burn that goes out early must have been
    // ended by something else. WhoCrashesLosesCarAndBuffs relies on that.
    EditTable("options", [](Json& options) {
        options.At("TavroData").At("consumables").Items().at(0).Set("buffs", Json::List({burning}));
        for (Json& buff : options.At("TavroData").At("buffs").Items())
            if (buff["id"].Int() == burning)
                buff.Set("settings", Json::Object({{"duration", 999}, {"burningDamage", 1}, {"burnProbability", 1}}));
    });
}

void TroubledBattleTest::SetUp()
{
    SetDeathmatch();
    SetBots(0);
    LetOnlyTheTestKill();
    MakeEveryShellBurnForGood();
    KeepRoomsOpen();
    EditTable("rules", [](Json& rules) { rules.At("bonusPoints") = Json::List(); });   // no barrels
    Write("resources/PeerView.object.json", R"({ "SharedView": {} })");
    StartInHangar();
    serverLine.emplace(NewClient());
    // Done before the clients start, so that they reach the server through the lossy line. That
    // lets the last act spoil one of their requests.
    EditContent("resources/_ProjectContext/ServerList.object.json",
        [&](Json& list) { list.At("ServerList").At("servers").Items().front().Set("URL", serverLine->Url()); });
    StartClients(Lagging);
    // Must be set before the waits below. WhileWaiting measures from it, and a default time point
    // would make the first frame last since the epoch of the clock.
    lastFrame = WallClock::now();

    // One client opens the room alone, and the others click when it is known to be open. If all
    // clicked at once, they could end up in several rooms.
    ClickBattle(clients[0]);
    const std::string room = AwaitState(clients[0], "an open room", IsRoomOpen)["room"]["name"].Text();
    std::for_each(clients.begin() + 1, clients.end(), ClickBattle);
    for (size_t place = 0; place < clients.size(); ++place)
    {
        const Json state =
            AwaitState(clients[place], "the room", [&](const Json& state) { return state["room"]["name"] == room; });
        const int id = state["room"]["me"].Int();
        places[id] = place;
        // Spreads the cars 12 apart along one line: 1 stands at -36, 3 at -12, 4 at 0 and 5 at 12.
        // The Survivor is left out, as he has to drive in the first act; after it he parks at -12
        // 8, right beside Crashing.
        if (id != Survivor)
            clients[place].Tell({Format("park {0} 0", id * 12 - 48)});
    }

    // Joins by the name of the room once the five clients are known to be in it, which gives this
    // peer the id 6. The room is closed after that, when the peer has a team and streams its
    // player.
    hostile = New<Peer>(MakeRoomLinks(Time(), "127.0.0.1:" + std::to_string(rooms.Port())), "hostile");
    hostile->Client().Connect(Services::Project().Get<IDevelopmentData>()->PhotonVersion());
    AwaitState(Client(Master), "the lobby", [&](const Json&) { return hostile->Client().IsConnected(); });
    hostile->Client().Join(room);
    AwaitState(Client(Master), "the entry", [&](const Json&) { return bool(hostile->Client().CurrentRoom()); });
    hostile->Introduce({.country = "us"});
    hostile->addressee = Survivor;
    AwaitState(Client(Master), "its team", [&](const Json&) { return hostile->Team() >= 0; });
    hostile->StreamPlayer();
    CloseRoomAt(Client(Master), Hostile);
    for (ClientProcess& client : clients)
        AwaitState(client, "the start", HasStarted);
}

void TroubledBattleTest::TearDown()
{
    // The order matters: the hostile peer leaves while the rest still exists, the clients end
    // before the line through which they reach the server, and the base class cleans up last.
    if (hostile)
        hostile->Leave();
    hostile = {};
    clients.clear();
    serverLine.reset();
    ProcessBattleTest::TearDown();
}

void TroubledBattleTest::WhileWaiting()
{
    // The hostile peer lives in this process, so its world has to go on while the test waits for
    // another process. The exchange returns the time of the last frame and stores the new one in a
    // single step, so no time is lost or counted twice between two calls.
    const auto now = WallClock::now();
    Frame(std::chrono::duration<double>(now - std::exchange(lastFrame, now)).count());
}

void TroubledBattleTest::StatesComeTwentyTimesASecond()
{
    constexpr double seconds = 3;
    Ref<StateLog> poses = New<StateLog>(), records = New<StateLog>();
    AwaitState(Client(Master), "a vehicle", [&](const Json&) { return hostile->vehicleViews.contains(Survivor); });
    // The view's two observed sources are replaced by logs, in the view's own order. The second
    // one receives the packed vehicle state, whose size is checked at the end.
    hostile->View(hostile->vehicleViews[Survivor]).observed = {poses, records};
    Client(Survivor).Tell({"hold A"});   // the state of a car that stands is not repeated
    WasQuiet({&Client(Survivor)});
    AwaitState(Client(Master), "a state", [&](const Json&) { return !records->states.empty(); });
    // The count starts afresh after a first state has come, so the time until the stream got going
    // doesn't lower the rate.
    records->states.clear();
    const double since = Time().RealTime();
    AwaitState(Client(Master), "states", [&](const Json&) { return Time().RealTime() > since + seconds; });

    // Divides by the time that really passed, because the wait can end a little late: 62 states in
    // 3.1 seconds are 20 a second, not 20.7.
    const double rate = double(records->states.size()) / (Time().RealTime() - since);
    std::cout << "states a second: " << rate << "\n";
    // The rate is judged only if the Survivor's process counts as quiet for the measurement;
    // otherwise it is merely printed. The size of a state doesn't depend on timing and is checked
    // either way.
    if (WasQuiet({&Client(Survivor)}))
    {
        EXPECT_NEAR(rate, 20, 2);
    }
    EXPECT_EQ(records->states.at(0).at(0).As<std::vector<uint8_t>>().size(), 19u);
    // Parks as the nearest to the one who will crash. The damage of a late collision arrives during the pause.
    Client(Survivor).Tell({"release A", "park -12 8", "sleep 2"});
}

/// Returns how many of them the survivor has to refuse.
int TroubledBattleTest::SendForgeries()
{
    constexpr int masterView = 100, basesView = 3;
    auto list = [](ValueList values) { return New<EventInfo_U>(std::move(values)); };
    // The two shell hits are wrong in different ways. The first names the Master as the shooter
    // although Hostile sends it, the second names the sender but takes away -10 hit points, which
    // would heal. The honest hit that ForgeriesChangeNothing sends later has the sender's own id
    // and a positive damage.
    const std::pair<EventId, Ref<EventInfo>> events[] = {
        {EventId::StartUnitsSpawn, New<EventInfo_SimpleEvent>()},
        {EventId::RoomClose, New<EventInfo_SimpleEvent>()},
        {EventId::BattleStart, New<EventInfo_I>(0)},
        {EventId::TeamScoreChanged, New<EventInfo_II>(5, 0)},
        {EventId::SpawnBonus, New<EventInfo_III>(1, 0, 3)},
        {EventId::PlayerTeamChanged, New<EventInfo_IIII>(Survivor, 0, 1, 0)},
        {EventId::UnitKilled, New<EventInfo_II>(Survivor, Hostile)},
        {EventId::ShellHit, New<EventInfo_IIIIV>(Survivor, 10, Master, 0, Vec3())},
        {EventId::ShellHit, New<EventInfo_IIIIV>(Survivor, -10, Hostile, 0, Vec3())},
        {EventId::StartBuff, list({int(Survivor), int(Master), burning, 0})},
        {EventId::UseBuffBlocker, list({int(Survivor), std::vector{burning}, true})},
        {EventId::UnitHealthChanged, list({int(Master), int(Lagging), 5, Vec3{0, 1, toughness}, false})},
        {EventId::StartBurstFireWithPos, list({int(Master), 0, Vec3(), Vec3::Up})},
    };
    for (const auto& [id, info] : events)
        hostile->Send(id, *info);
    const std::tuple<int, const char*, ValueList> calls[] = {
        {masterView, "SetStageNet", {0}},
        {basesView, "ReceiveCaptured", {0, -1}},
        {masterView, "ChatMessageRPC", {95, "nick", "chat_text", "text", 0, int(Master), ChatMessage::TextMessage}},
    };
    for (const auto& [view, name, arguments] : calls)
        hostile->Call(view, name, arguments);
    // Made out in the Master's name, though it comes from Hostile. It goes out as a plain event of
    // its own code, outside the two lists, hence the extra one in the result.
    VehicleCreation vehicle = hostile->NewVehicle(Master, Owner::Me);
    hostile->Client().Send(VehicleCreation::EventCode, vehicle.ToContent(), Receivers::Others);
    // 13 events, 3 calls and the vehicle make 17. Counting the arrays keeps the expected number
    // right when an entry is added.
    return int(std::size(events) + std::size(calls)) + 1;
}

void TroubledBattleTest::ForgeriesChangeNothing()
{
    // Sends the forgeries, the broken events and a bad state first and one honest hit last. When
    // the hit shows in the victim's state, what was sent before it has been dealt with, so the log
    // can be counted.
    ClientProcess& victim = Client(Survivor);
    const Json before = victim.Ask("state");
    const int refusals = SendForgeries();
    Dispatcher::PhotonEventAdapter hit;
    hit.eventId = EventId::ShellHit;
    hit.eventInfo = New<EventInfo_IIIIV>(Survivor, 7, Hostile, 0, Vec3());
    const std::vector<uint8_t> bytes = Dispatcher::PhotonEventAdapter::SerializeAdapter(hit);
    // Cuts the honest hit to each length from zero to one byte short. That makes as many
    // unreadable events as it has bytes, the number expected in the log below.
    for (size_t size = 0; size < bytes.size(); ++size)
        hostile->SendEventBytes({bytes.begin(), bytes.begin() + long(size)});
    hostile->StreamVehicle({Vec3{NAN, 0, 0}, Rotation()}, {});
    AwaitState(
        victim, "the bad state", [&](const Json&) { return victim.Log().find("state of view") != std::string::npos; });
    hostile->SendEventBytes(bytes);

    const Json after = AwaitState(
        victim, "the honest hit", [&](const Json& state) { return HitPointsIn(state) != HitPointsIn(before); });
    // Splitting gives one piece more than there are matches: two refusals in the log make three
    // pieces.
    auto linesWith = [&](const char* text) { return int(Split(victim.Log(), text).size()) - 1; };
    EXPECT_EQ(linesWith("refused: "), refusals) << victim.Log();
    EXPECT_EQ(linesWith("dropped: an unreadable event"), int(bytes.size()));
    // Exactly the 7 of the honest hit, so neither the forged 10 nor the -10 came through.
    EXPECT_EQ(HitPointsIn(after), HitPointsIn(before) - 7);
    EXPECT_EQ(VehicleOf(after, "2")["buffs"].Count(), 0u);
    EXPECT_EQ(VehicleOf(after, "1")["hitPoints"], VehicleOf(before, "1")["hitPoints"]);
    // The state with a NaN must not have moved the hostile car.
    EXPECT_EQ(VehicleOf(after, "6")["position"].Write(), "[0,50,0]");
    EXPECT_EQ(after["players"]["2"]["team"], before["players"]["2"]["team"]);
    hostile->Leave();
}

/// The two are of one team, unless they joined very slowly. In a Deathmatch that means nothing.
void TroubledBattleTest::AKillCountsEverywhere()
{
    // The kill is awaited at the clients one by one, as it reaches them at different times. In the
    // states 2 is the Survivor and 4 is Silenced.
    Client(Survivor).Tell({DeadlyHit(Silenced)});
    for (ClientProcess& client : clients)
        AwaitState(client, "the kill", [](const Json& state) {
            return state["players"]["2"]["Kills"].Int() == 1 && state["players"]["4"]["Deaths"].Int() == 1;
        });
    EXPECT_NE(Client(Master).Log().find("Sending Event (UnitKilled)"), std::string::npos) << "eventsToLog names it";
}

void TroubledBattleTest::WhoCrashesLosesCarAndBuffs()
{
    auto isBurning = [](const Json& state) {
        return std::ranges::count(VehicleOf(state, "2")["buffs"].Items(), Json(burning)) > 0;
    };
    // Crashing hits the Survivor, who was parked beside him in the first act. The fire must be
    // seen by both observers before the shooter's process is killed, or its absence afterwards
    // would prove nothing.
    Client(Crashing).Tell({"hold Fire"});
    for (int id : {Master, Survivor})
        AwaitState(Client(id), "the fire", isBurning);
    // The process is gone from here on, so the later acts address just the other four clients.
    Client(Crashing).Kill();
    for (int id : {Master, Survivor})
        AwaitState(Client(id), "its end", [&](const Json& state) {
            // The three conditions must hold in one and the same state: the fire is out, the car
            // is gone and the player is marked as having left. The burn would last far longer by
            // itself, so its end comes from the crash.
            return !isBurning(state) && VehicleOf(state, "3").IsNull() && state["players"]["3"]["hasLeft"].Bool();
        });
}

void TroubledBattleTest::BadLinesEndInTheirBoxesAndTheLastOneWins()
{
    const auto cutAt = WallClock::now();
    // Neither side is told of the cut, so the client has to conclude from the silence that it is
    // disconnected. That takes time, hence the lower bound of eight seconds below.
    Line(Silenced).Cut();
    // Twice the longest ping, turned from milliseconds into seconds: a limit of 400 would give
    // 0.8.
    for (int id : {Master, Lagging})
        Line(id).SetRoundTrip(2 * longestPing / 1000.0);
    AwaitText(Client(Silenced), "MessageBox", KELGUI::Localize("UI_MB_PhotonDisconnect"));
    EXPECT_GT(WallClock::now() - cutAt, std::chrono::seconds(8));
    for (int id : {Master, Lagging})
        AwaitText(Client(id), "MessageBox", KELGUI::Localize("UI_MB_HighPing"));
    // The Master has been thrown out and 3 and 4 are gone as well, so the role has to pass to the
    // Survivor.
    AwaitState(Client(Survivor), "the role", [](const Json& state) { return state["room"]["master"].Int() == 2; });

    // The box of the lost connection is left by another button than the two about the ping.
    for (auto [id, leave] : {std::pair(Master, "Cancel"), {Silenced, "Accept"}, {Lagging, "Cancel"}})
        Client(id).Tell(
            {"sleep 1", std::string("click MessageBox ") + leave, "wait EndBattle", "click EndBattle Hangar"});
    AwaitText(Client(Survivor), "EndBattle", "Victory");
    ExpectNoErrors(Client(Survivor));
    // A client in the hangar reports no players, so the missing member tells that the battle is
    // behind it.
    for (int id : {Master, Silenced, Lagging})
        AwaitState(Client(id), "the hangar", [](const Json& state) { return !state.Find("players"); });
}

void TroubledBattleTest::ARefusedStartEndsInItsBox()
{
    // Set before the click, so the very request that starts the battle is the one that fails.
    serverLine->Spoil("/battle/start");
    // The last act left this line slower than the ping limit, which could bring up the wrong box
    // here.
    Line(Master).SetRoundTrip(0);
    // This condition also acts: on each try it closes the results, as they may open late, and then
    // looks again. The hangar is free when the results show no text and the bottom panel does.
    AwaitState(Client(Master), "a free hangar", [&](const Json&) {
        Client(Master).Tell({"sleep 1", "close BattleResult", "sleep 1"});
        return Client(Master).Ask("texts BattleResult").Count() == 0 &&
            Client(Master).Ask("texts PanelBot").Count() > 0;
    });
    ClickBattle(Client(Master));
    AwaitText(Client(Master), "MessageBox", KELGUI::Localize("UI_MB_StartBattleFailed"));
}
}

// The acts share one battle and depend on their order. The first parks the Survivor where Crashing
// will hit him, the forgeries compare a car that has no buffs yet, and the bad lines come after
// the crash, so that the Survivor is the last one left. The refused start needs a client that is
// back in the hangar.
TEST_F(TroubledBattleTest, ADeathmatchOutlastsForgeryACrashAndBadLines)
{
    StatesComeTwentyTimesASecond();
    ForgeriesChangeNothing();
    AKillCountsEverywhere();
    WhoCrashesLosesCarAndBuffs();
    BadLinesEndInTheirBoxesAndTheLastOneWins();
    ARefusedStartEndsInItsBox();
}
