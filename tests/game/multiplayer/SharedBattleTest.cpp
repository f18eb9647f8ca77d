// What the clients of a running battle share besides their vehicles: capture, chat, detection and departures.
#include "engine/rooms/IStateSource.h"
#include "game/core/bus/Message.h"
#include "game/core/json/Extract.h"
#include "game/core/values/Settings.h"
#include "game/devtools/script/BattleProbe.h"
#include "game/fx/music/VoiceDispatcher.h"
#include "game/fx/sounds/EngineSound.h"
#include "game/interfaces/battle/IBaseIndicator.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/IBonusSpawnPoint.h"
#include "game/interfaces/battle/MapBonusType.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"
#include "game/interfaces/battle/buffs/ImpactType.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/fx/VoiceEventKey.h"
#include "game/interfaces/multiplayer/ChatMessage.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUnitClassIndicators.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/ShellType.h"
#include "tests/fakes/FakeService.h"
#include "tests/game/battle/EndSpy.h"
#include "tests/game/multiplayer/RoomBattleTest.h"

using namespace engine;
using namespace KV;

namespace
{
// Counts how often a state is written. It hangs itself among the observed sources of a vehicle's
// shared view, and only WriteState matters there, so ReadState takes nothing from the values.
struct StateCounter final : Object, virtual IStateSource
{
    void WriteState(ValueList&) override { ++count; }
    void ReadState(const ValueList&) override {}
    int count = 0;
};

// Counts deliveries to this client's own dispatcher. Whoever reads the count also sets it back to
// zero.
struct EventCounter final : Object
{
    void OnEvent(EventId, const EventInfo&) { ++count; }
    int count = 0;
};

/// Odd ids are the game's team 0, even ones are team 1.
class SharedBattleTest : public RoomBattleTest
{
protected:
    // The count includes the game's own player, who has id 1, so StartWith(4) adds peers 2, 3 and
    // 4. A failed assertion leaves only this function, which is why callers wrap it in
    // ASSERT_NO_FATAL_FAILURE.
    void StartWith(int playerCount)
    {
        ASSERT_NO_FATAL_FAILURE(OpenRoom());
        for (int id = 2; id <= playerCount; ++id)
            peers[id] = &AddPeer("Peer" + std::to_string(id));
        RunUntilBattleStarts();
    }

    /// Of 150.
    static float Counter(int team)
    {
        // Progress runs against the counter: a progress of 0.8 is a counter of 30. Without an
        // active base of that team the result is NAN, which fails every EXPECT_NEAR instead of
        // passing for a number.
        for (const Ref<IBaseIndicator>& base : FindAll<IBaseIndicator>(Inactive::Skip))
            if (base->Team() == team)
                return (1 - base->Progress()) * 150;
        return NAN;
    }

    /// Holds the vehicle of player 2 against the base of team 0.
    void Push(double seconds)
    {
        // The comma drops the result of the push and yields false, so the condition never ends the
        // run early and the vehicle is held in place at each check for the whole time.
        RunUntil([] { return BattleProbe::HoldAgainstBase(Vehicle(2), 0), false; }, seconds);
    }

    // By player id, in ascending order. The peers are not owned here, and one who has left keeps
    // his entry, so his recorded calls can still be read.
    std::map<int, Peer*> peers;
};
}

// The capture goes at ten points a second up to 150. First this client counts as master, then a
// peer who counts nothing by himself, then the counting has to resume from the value that peer
// sent last.
TEST_F(SharedBattleTest, TheMasterCountsACaptureAndANewMasterGoesOnFromTheLastCounter)
{
    ASSERT_NO_FATAL_FAILURE(StartWith(4));
    Push(2);
    EXPECT_NEAR(Counter(0), 20, 1.5);
    std::vector<ValueList> calls = peers[3]->CallsOf("ReceiveCapturing");
    EXPECT_NEAR(double(calls.size()), 2 * 20, 8) << "ten times a second for each base";
    // Each call carries the team of the base first and its counter second. The calls for the other
    // base have to go, or the last one might not be about team 0.
    std::erase_if(calls, [](const ValueList& call) { return call[0] != Value(0); });
    ASSERT_FALSE(calls.empty());
    EXPECT_NEAR(calls.back()[1].As<float>(), Counter(0), 1.5);

    // Peer 3 only sends what the test tells him to. The counter therefore stays at his 130 for the
    // whole second of pushing, where a client that counted on its own would reach 140.
    PassMasterTo(*peers[3]);
    peers[3]->Call(basesView, "ReceiveCapturing", {0, 130.f, true});
    Push(1);
    EXPECT_NEAR(Counter(0), 130, 0.01) << "only the master counts";
    // From 130 the remaining 20 points take two seconds: 145 after the first 1.5 s, so nothing is
    // captured yet, and 150 is passed within the second after that.
    peers[3]->Leave();
    Push(1.5);
    EXPECT_TRUE(peers[2]->CallsOf("ReceiveCaptured").empty());
    Push(1);
    ASSERT_EQ(peers[2]->CallsOf("ReceiveCaptured").size(), 1u);
    // The base belongs to team 0, so the 1 is the team of player 2, who did the pushing.
    EXPECT_EQ(peers[2]->CallsOf("ReceiveCaptured")[0][0], Value(1));
    EXPECT_FALSE(Battle().BattleEnded());
}

TEST_F(SharedBattleTest, TextsReachTheOwnTeamUnderTheListedNameOnceInTwoSeconds)
{
    ASSERT_NO_FATAL_FAILURE(StartWith(4));
    // Player 2 is on team 1 and player 3 on team 0 like this client, so only the second text may
    // show. Both give a false name, and the one from the player list has to replace it.
    for (int id : {2, 3})
        peers[id]->Call(masterView, "ChatMessageRPC",
            {95, "Impostor", "chat_text", "from " + std::to_string(id), peers[id]->Team(), id,
                ChatMessage::TextMessage});
    Run(0.5);
    EXPECT_TRUE(ShowsText(KELWindow::BattleChatMessage, "from 3"));
    EXPECT_TRUE(ShowsText(KELWindow::BattleChatMessage, "Peer3"));
    EXPECT_FALSE(ShowsText(KELWindow::BattleChatMessage, "from 2"));
    EXPECT_FALSE(ShowsText(KELWindow::BattleChatMessage, "Impostor"));

    IUI& ui = *Services::Project().Get<IUI>();
    // Drops the earlier traffic, since the lines are compared as a whole below.
    peers[3]->calls.clear();
    // The two-second limit is traced from here. At 1.5 s both a text and a map mark are refused,
    // so the two share one limit. At 2.1 s a text passes although the refusals are only 0.6 s old,
    // so a refused one does not start the wait again.
    ui.Event(Message::Button, {ButtonKey::Chat, "first"});
    Run(1.5);
    ui.Event(Message::Button, {ButtonKey::Chat, "too soon"});
    ui.Event(Message::Button, {ButtonKey::MiniMap, Vec2{0.5f, 0.5f}, "UI_OK", "B2"});
    Run(0.6);
    ui.Event(Message::DataRequest, {DataType::UI, DataKey::SendBattleChatMessage, "checked by the server"});
    Run(2.5);
    // This comes 2.5 s after the last text that went out, so the mark is free to go.
    ui.Event(Message::Button, {ButtonKey::MiniMap, Vec2{0.5f, 0.5f}, "UI_OK", "C3"});
    peers[4]->Leave();
    Run(0.5);

    std::vector<std::string> lines;
    // A line is its key and its text. The notice of a departure has an empty text, which leaves
    // the space at the end of the expected string. It reaches player 3 although player 4 was on
    // the other team.
    for (const ValueList& line : peers[3]->CallsOf("ChatMessageRPC"))
        lines.push_back(line[2].Text() + " " + line[3].Text());
    EXPECT_EQ(Join(lines, ", "), "chat_text first, chat_text checked by the server, chat_leave ");
    ASSERT_EQ(peers[3]->CallsOf("MiniMapRPC").size(), 1u);
    EXPECT_EQ(peers[3]->CallsOf("MiniMapRPC")[0][5], Value("C3"));

    EXPECT_TRUE(Players().GetPlayer(4)->IsLeave());
    EXPECT_FALSE(Battle().Units().Get(4)) << "a player's vehicle goes with it";
}

TEST_F(SharedBattleTest, AServersAnswerShowsABanAndSendsOnlyTheOwnText)
{
    ASSERT_NO_FATAL_FAILURE(StartWith(3));
    auto line = [](const char* text, int playerId) {
        return Json::Object({{"message", text}, {"team", 0}, {"playerId", playerId}, {"createTime", 5}});
    };
    const int myId = Service<IProfile>().ID();
    // One answer holds both a ban and the texts. The foreign text stands second, so if it were
    // sent on as well, it would be the last call and the check for "mine" would fail.
    const Json answer = Json::Object({{"status", 1}, {"ban", Now() + Hour + 30},
        {"messages", Json::List({line("mine", myId), line("another's", myId + 1)})}});
    Service<IDataHandler>().Event(Message::DataResponse, {DataType::Server, DataKey::SendBattleChatMessage, answer});
    Run(1);
    Picture("chat-ban");
    EXPECT_EQ(peers[3]->CallsOf("ChatMessageRPC").back()[3].Text(), "mine");
    EXPECT_TRUE(ShowsText(KELWindow::MessageBox, "You can write in the chat again in"));
}

TEST_F(SharedBattleTest, DetectionAndDestructionAreShared)
{
    ASSERT_NO_FATAL_FAILURE(StartWith(4));
    // The values are the vehicle, who detected it (-1 for nobody) and whether it is visible.
    peers[2]->Call(tankListView, "SetVisibleReceive", {2, -1, 0});
    Run(0.1);
    EXPECT_FALSE(Vehicle(2).IsDetected());

    IUnitClassIndicators& indicators = *Services::Active().Get<IUnitClassIndicators>();
    indicators.UnitDetected(Vehicle(2), Vehicle(me));
    indicators.UnitUndetected(Vehicle(2), 0);   // not this client's to report
    indicators.UnitUndetected(Vehicle(me), 0);
    peers[3]->Call(tankListView, "SetVisibleReceive", {2, 3, 1});   // an ally has seen it
    Run(0.1);
    EXPECT_TRUE(Vehicle(2).IsDetected());
    // The list holds player 2's own call, this client's detection of 2, the loss of its own
    // vehicle, and the ally's call. The report that 2 was lost from sight is missing, because it
    // was made for a vehicle of another client.
    EXPECT_EQ(Value(peers[4]->CallsOf("SetVisibleReceive")).Text(), "[[2, -1, 0], [2, 1, 1], [1, -1, 0], [2, 3, 1]]");

    // The victim comes first and the killer second. This client has to turn the one event into the
    // two calls checked below.
    peers[2]->Send(EventId::UnitKilled, EventInfo_II(2, 3));
    Run(0.3);
    EXPECT_EQ(Value(peers[4]->CallsOf("UnitDestroyedNet")).Text(), "[[2, 1]]");
    EXPECT_EQ(peers[4]->CallsOf("ChatMessageRPC").back()[6], Value(int(ChatMessage::Destroy)));
}

TEST_F(SharedBattleTest, StatesLeaveTwentyTimesASecondAndCopiesRunBehind)
{
    ASSERT_NO_FATAL_FAILURE(StartWith(2));
    const Vec3 start = Vehicle(2).Position();
    constexpr float speed = 10;
    const double since = Rooms().Time();
    // Streams a vehicle that moves steadily along z. It returns false so that RunUntil calls it
    // again for the full second.
    auto drive = [&] {
        float way = speed * float(Rooms().Time() + 0.02 - since);   // it is written at the end of the next frame
        peers[2]->StreamVehicle({start + Vec3{0, 0, way}, Rotation()}, {});
        return false;
    };
    Ref<StateCounter> sent = New<StateCounter>();
    // Sources in this list are written along with the vehicle, so the counter shows how often the
    // state of the own vehicle leaves.
    Vehicle(me).SharedView()->observed.push_back(sent);
    RunUntil(drive, 1);
    EXPECT_NEAR(sent->count, 20, 1);
    // Distance divided by speed gives the moment the copy is showing. After one second at speed 10
    // it should have come 8.4 units, which is 0.84 s of driving and so 0.16 s behind.
    EXPECT_NEAR((Vehicle(2).Position().z - start.z) / speed, Rooms().Time() - since - 0.16, 0.01);

    const float topSpeed = Vehicle(2).Settings()[Setting::MovingSpeed]->Max();
    // The engine of a copy has to follow its streamed movement: the expected value is the share of
    // the top speed at which it is driven.
    EXPECT_NEAR(Vehicle(2).Transform()->GetBelow<EngineSound>(Inactive::Skip)->RPM(), speed / topSpeed, 0.05);
}

TEST_F(SharedBattleTest, AnotherPlayersShellsFlyAsFastHereAsOnHisClient)
{
    ASSERT_NO_FATAL_FAILURE(StartWith(2));
    // Settings is written with its namespace here because the vehicles have a method of the same
    // name.
    const auto shellSpeed = [](const KV::Settings& settings) { return settings[Setting::ShellSpeed]->Max(); };
    EXPECT_EQ(shellSpeed(Vehicle(2).Settings()), shellSpeed(*Vehicle(2).UnitBattle()->BaseSettings()));
}

TEST_F(SharedBattleTest, TheBuffsOfAPlayerWhoLeavesEnd)
{
    constexpr int burning = 3;
    ASSERT_NO_FATAL_FAILURE(StartWith(4));
    // The values are the wearer, the one who put the buff on, the buff and a last 0. Player 3
    // wears it and stays; it has to end because player 2, who put it on, leaves.
    peers[2]->Send(EventId::StartBuff, EventInfo_U({3, 2, burning, 0}));
    Run(0.2);
    EXPECT_EQ(Vehicle(3).ActiveBuffs().size(), 1u);
    peers[2]->Leave();
    Run(0.2);
    EXPECT_TRUE(Vehicle(3).ActiveBuffs().empty());
}

TEST_F(SharedBattleTest, OnlyWhoeverPutABuffOnTellsThatItHasEnded)
{
    // This constant hides the fixture's member of the same name within the test.
    constexpr int patchKit = 509, me = 1;
    ASSERT_NO_FATAL_FAILURE(StartWith(2));
    peers[2]->Send(EventId::StartBuff, EventInfo_U({2, 2, patchKit, 0}));
    // Both vehicles now carry the same buff, one put on by the peer and one by this client, so the
    // ids in the reports tell them apart.
    Service<IBuffDispatcher>().AddBuff(Vehicle(me).BuffController(), me, patchKit, 0, false, false);
    Run(6);
    peers[2]->Send(EventId::StopBuff, EventInfo_U({2, patchKit}));
    Run(0.2);
    EXPECT_TRUE(Vehicle(2).ActiveBuffs().empty());
    // Only the buff on vehicle 1 is reported. Had this client also spoken for the peer's buff, an
    // entry [2, 509] would stand here.
    EXPECT_EQ(peers[2]->Heard(EventId::StopBuff), "[[1, 509]]");
}

TEST_F(SharedBattleTest, TheMasterTellsWhenTheBonusesOfAnybodyHaveEnded)
{
    using namespace KV::Dustline;
    ASSERT_NO_FATAL_FAILURE(StartWith(2));
    std::vector<Ref<IBonusSpawnPoint>> points = FindAll<IBonusSpawnPoint>(Inactive::Skip);
    // Asks the points for their present bonus on each call, since a bonus may turn up only later.
    // The result points into the list above, which must not change while it is in use.
    const auto find = [&](MapBonusType type) {
        return std::ranges::find(points, type, [](const auto& point) { return point->CurrentMapBonusType(); });
    };
    for (MapBonusType type : {MapBonusType::Heal, MapBonusType::Barrel})
    {
        // The search is repeated while the battle runs, for at most three seconds. The assertion
        // also guards the next line, which dereferences what was found.
        ASSERT_TRUE(RunUntil([&] { return find(type) != points.end(); }, 3)) << NameOf(type);
        peers[2]->Send(EventId::CollectBonus, EventInfo_II((*find(type))->SpawnPointIdOnMap(), 2));
        Run(1.5);
    }
    // Player 2 gets the buffs, yet hears both their start and their end from this client, the
    // master. That differs from buffs put on by a player, whose end he reports himself.
    EXPECT_EQ(peers[2]->Heard(EventId::StartBuff), "[[2, 2, 10002, 0], [2, 2, 10003, 0]]");
    EXPECT_EQ(peers[2]->Heard(EventId::StopBuff), "[[2, 10002], [2, 10003]]");
}

TEST_F(SharedBattleTest, ATeamWhoseLastPlayerLeavesHasLost)
{
    ASSERT_NO_FATAL_FAILURE(StartWith(2));
    Ref<EndSpy> end = New<EndSpy>();
    end->Listen();
    // The damage is dealt by player 2 to the own vehicle. It has to be still on his account after
    // he has left, as the last line checks.
    Hit(Me(), Vehicle(2), 50);
    Run(0.2);
    peers[2]->Leave();
    Run(2.5);
    EXPECT_EQ(end->result, BattleResult::Victory);
    EXPECT_EQ(end->cause, EndBattleCause::AllTanksDestroyed);
    EXPECT_EQ(Players().GetPlayer(2)->GetStatisticItem(StatisticParameter::Damage, 0), 50);
}

TEST_F(SharedBattleTest, TheLastOfASideGoesOnWithHisNextCar)
{
    ASSERT_NO_FATAL_FAILURE(StartWith(2));
    Ref<EndSpy> end = New<EndSpy>();
    end->Listen();
    // Asked anew at each step of RunUntil, so an expected false means that the battle stayed
    // undecided for the whole time given.
    auto isDecided = [] { return Service<IMainData>().BattleEnded(); };
    Kill(Me(), Vehicle(2));
    AwaitWindow(KELWindow::UnitSelection);
    ChooseCar(Tinhorn);
    EXPECT_FALSE(RunUntil(isDecided, 4));

    // The flag tells whether the player still has a car to come. It needs a moment to arrive
    // before the wreck, or the wreck would look like his last.
    peers[2]->StreamPlayer(true);
    Run(0.2);
    peers[2]->Send(EventId::UnitKilled, EventInfo_II(2, me));
    EXPECT_FALSE(RunUntil(isDecided, 14)) << "that is as long as the choice can take";
    peers[2]->CreateVehicle(peers[2]->NewVehicle(2, Owner::Me));
    EXPECT_FALSE(RunUntil(isDecided, 10));

    // The same wreck as before, but now the flag is withdrawn. Nothing is left to wait for, so the
    // decision has to fall at once.
    peers[2]->Send(EventId::UnitKilled, EventInfo_II(2, me));
    peers[2]->StreamPlayer(false);
    EXPECT_TRUE(RunUntil(isDecided, 0.2)) << "a later wreck of the own car would make losers of both";
    Run(2.1);
    EXPECT_EQ(end->result, BattleResult::Victory);
}

TEST_F(SharedBattleTest, WhoeverHangsForHalfAMinuteAfterAWreckHasLostADuelThoughTheWinnerHasLeft)
{
    ASSERT_NO_FATAL_FAILURE(StartWith(2));
    Ref<EndSpy> end = New<EndSpy>();
    end->Listen();
    Kill(Me(), Vehicle(2));
    Run(0.1);
    peers[2]->Leave();
    // Moves the clock on by 31 seconds in one step, as for a client that hung, instead of running
    // the frames between.
    Time().Step(31);
    Run(2.5);
    EXPECT_EQ(end->result, BattleResult::Defeat);
}

TEST_F(SharedBattleTest, NobodyHoldsABattleUpWithCarsThatNeverCome)
{
    ASSERT_NO_FATAL_FAILURE(StartWith(2));
    peers[2]->StreamPlayer(true);
    Run(0.2);
    auto isDecided = [] { return Service<IMainData>().BattleEnded(); };
    // The peer has promised another car but never creates one, so only the passing of time can
    // decide the battle.
    peers[2]->Send(EventId::UnitKilled, EventInfo_II(2, me));
    EXPECT_FALSE(RunUntil(isDecided, 20));
    // The second report names a vehicle that is gone, so both errors are announced before it is
    // sent.
    for (const char* error : {"Victim '2' is null", "OnVehicleKilled() 2"})
        Expect(error);
    peers[2]->Send(EventId::UnitKilled, EventInfo_II(2, me));   // once more, without a car
    // With the 20 seconds above that makes 31 at most. The repeated report must not start the wait
    // over.
    EXPECT_TRUE(RunUntil(isDecided, 11));
}

TEST_F(SharedBattleTest, WhoLeavesWhileHeChoosesHisNextCarHasLost)
{
    ASSERT_NO_FATAL_FAILURE(StartWith(2));
    peers[2]->StreamPlayer(true);
    Run(0.2);
    peers[2]->Send(EventId::UnitKilled, EventInfo_II(2, me));
    Run(2);
    // Shows that the wreck alone decided nothing, so that the end below is owed to the departure.
    ASSERT_FALSE(Service<IMainData>().BattleEnded());
    peers[2]->Leave();
    EXPECT_TRUE(RunUntil([] { return Service<IMainData>().BattleEnded(); }, 1.2));
}

TEST_F(SharedBattleTest, CarsThatWreckEachOtherAreBothAnnounced)
{
    ASSERT_NO_FATAL_FAILURE(StartWith(4));
    peers[2]->Send(EventId::UnitKilled, EventInfo_II(2, me));
    Run(0.1);
    // The shooter's vehicle has to be gone before his shell hits. Only his id is left to credit
    // the wreck to, so the killer and the announcement must be found without the vehicle.
    ASSERT_FALSE(Battle().Units().Get(2));
    Me().ChangeHitPoints(2, HitPoints(Me()), Me().Position(), ShellType::Usual, false);   // its last shell
    Run(0.5);
    EXPECT_TRUE(Me().IsDestroyed());
    EXPECT_EQ(Service<IPlayerListController>().MyKiller(), 2) << "so that a revenge is one";
    // The last chat call is the notice of the own wreck: the killer's name stands in the second
    // place and the victim's in the fourth.
    const ValueList line = peers[3]->CallsOf("ChatMessageRPC").back();
    EXPECT_EQ(line[1], Value("Peer2"));
    EXPECT_EQ(line[3], Value(Players().MyPlayer()->Name()));
}

TEST_F(SharedBattleTest, AfterALostConnectionEverybodySeesTheSameTable)
{
    ASSERT_NO_FATAL_FAILURE(StartWith(3));
    // The values are the victim, the attacker and the damage, then a vector whose middle number is
    // what is left: 1000 - 50 = 950, and 950 - 60 = 890 after the next hit.
    peers[2]->Send(EventId::UnitHealthChanged, EventInfo_U({2, me, 50, Vec3{0, 950, 1000}, true}));
    peers[2]->Send(EventId::UnitHealthChanged, EventInfo_U({2, 3, 60, Vec3{0, 890, 1000}, true}));
    Hit(Me(), Vehicle(2), 70);
    Run(0.5);
    Me().GiveDamage(Vehicle(2), 30, -1, {});   // a hit that nobody hears of
    // The service has to be down before the link breaks, so that the connection cannot be restored
    // and the message box comes up.
    isServiceDown = true;
    gameLink->Break();
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox, 20));
    // Listens only once the box is open and before it is answered, as the end of the battle
    // follows from the answer.
    const Ref<EndSpy> end = New<EndSpy>();
    end->Listen();
    AnswerBox();
    ASSERT_TRUE(RunUntilOpen(KELWindow::EndBattle, 4));
    EXPECT_EQ(end->result, BattleResult::None) << "nobody has lost";
    EXPECT_EQ(end->reason, EndReason::BrokenOff);
    Run(4);
    Picture("end-broken-off");
    // Player 2 must stand at 70 and not at 100: the 30 points that the others never heard of do
    // not count, or the tables would differ between clients.
    for (auto [id, damage] : {std::pair(me, 50), {2, 70}, {3, 60}})
        EXPECT_EQ(Players().GetPlayer(id)->GetStatisticItem(StatisticParameter::Damage, 0), damage) << id;
}

TEST_F(SharedBattleTest, ADeathmatchEndsWhenOnlyClanmatesAreLeft)
{
    SetDeathmatch();
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    // The peers are added by hand rather than by StartWith because two of them need the same clan.
    const Peer& first = AddPeer("First", {.clanId = 7, .clanName = "Rust", .clanImage = "clan_1"});
    AddPeer("Second", {.clanId = 7, .clanName = "Rust", .clanImage = "clan_1"});
    Peer& stranger = AddPeer("Stranger");
    RunUntilBattleStarts();
    stranger.StreamPlayer();
    const Ref<EndSpy> end = New<EndSpy>();
    end->Listen();

    // With the stranger gone, the two clanmates and the game's own player are left, which is one
    // player too many for an end.
    stranger.Send(EventId::UnitKilled, EventInfo_II(stranger.Id(), first.Id()));
    Run(3);
    EXPECT_EQ(end->result, BattleResult::None) << "the game's own player is no clanmate";
    // Takes away the cars that could still be chosen, so that the next wreck puts this player out
    // for good and leaves only the clanmates.
    for (const Ref<IUnitHangar>& car : Service<IMainData>().MyUnits())
        car->SetIsDestroyed(true);
    Kill(Me(), Vehicle(first.Id()));
    Run(2.1);
    EXPECT_EQ(end->result, BattleResult::Defeat) << "the last hit counts, too";
}

TEST_F(SharedBattleTest, BoughtBuffsActFromTheStartOnEveryClient)
{
    constexpr int boughtPower = 701, boughtSpeed = 702;
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    // Read before any buff is bought, as the base for the comparison: the bought one has to raise
    // it by a tenth.
    const float damage = Service<IMainData>().GetUnitBattle(Dustfinch)->Settings()[Setting::Damage]->Max();
    // Has to be set before the battle starts, since the buffs act from its first moment.
    Service<IProfile>().SetBuyingBuffs({boughtPower, boughtSpeed});
    Peer& other = AddPeer("other");
    ASSERT_NO_FATAL_FAILURE(RunUntilBattleStarts());
    EXPECT_NEAR(Me().Settings()[Setting::Damage]->Max() / damage, 1.1, 0.001);
    // Player 2 has announced no buff yet, so his copy is slower. Once his event arrives below,
    // both have the same speed.
    EXPECT_GT(Me().Settings()[Setting::MovingSpeed]->Max(), Vehicle(2).Settings()[Setting::MovingSpeed]->Max());
    // Bought buffs are put on by nobody, hence the -1 in the second place.
    EXPECT_EQ(other.Heard(EventId::StartBuff), "[[1, -1, 701, 0], [1, -1, 702, 0]]");

    other.Send(EventId::StartBuff, EventInfo_U({2, -1, boughtSpeed, 0}));
    Run(0.1);
    EXPECT_FLOAT_EQ(Me().Settings()[Setting::MovingSpeed]->Max(), Vehicle(2).Settings()[Setting::MovingSpeed]->Max());
}

TEST_F(SharedBattleTest, ABlockerKeepsADebuffOffTheCopiesToo)
{
    constexpr int burning = 3, scrapShield = 13;
    // Makes the item with id 13 destroy and block buff 3. The table is changed before the battle
    // is started, so that the battle works with the new values.
    EditTable("options", [&](Json& options) {
        for (Json& item : options.At("TavroData").At("consumables").Items())
            if (item["id"].Int() == scrapShield)
            {
                item.Set("impactType", int(ImpactType::BuffDestroyer));
                item.Set("destroyBuffs", Json::List({burning}));
            }
    });
    ASSERT_NO_FATAL_FAILURE(StartWith(3));
    Truce();
    peers[2]->Send(EventId::StartBuff, EventInfo_U({me, 2, burning, 0}));   // it is of no use before
    Run(0.1);
    Me().UseConsumable(scrapShield);
    // The same buff is sent twice, first while player 2 is said to block it and then after the
    // block is lifted. It may take hold only the second time.
    for (bool isBlocked : {true, false})
    {
        peers[2]->Send(EventId::UseBuffBlocker, EventInfo_U({2, std::vector{burning}, isBlocked}));
        Run(0.1);
        peers[3]->Send(EventId::StartBuff, EventInfo_U({2, 3, burning, 0}));
        Run(0.1);
        EXPECT_EQ(Vehicle(2).ActiveBuffs().empty(), isBlocked);
    }
    // Waits for the own block to run out, which this client has to report without being asked.
    RunUntil([] { return Me().BlockedBuffs().empty(); });
    Run(0.1);
    // Only the own vehicle appears, once for the start and once for the end. The blocks of player
    // 2 are not passed on by this client.
    EXPECT_EQ(peers[2]->Heard(EventId::UseBuffBlocker), "[[1, [3], True], [1, [3], False]]");
}

TEST_F(SharedBattleTest, HitsOnOtherPlayersCountForTheCareerAndAreAnnounced)
{
    constexpr int patchKit = 11;
    ASSERT_NO_FATAL_FAILURE(StartWith(2));
    const auto& stats = Service<IBattleStatistics>().BattleStats();
    Ref<FakeListener> voice = New<FakeListener>();
    FindFirst<VoiceDispatcher>(Inactive::Skip)->AddSubscriber(voice);

    // The hit counts for the career as soon as it is made here. The report from the victim's
    // client below brings the voice and must not count it a second time.
    Hit(Vehicle(2), Me(), 50);
    Run(0.5);
    EXPECT_EQ(stats.Get("Hits"), 1);
    peers[2]->Send(EventId::UnitHealthChanged, EventInfo_U({2, me, 50, Vec3{0, 950, 1000}, true}));
    Run(0.1);
    EXPECT_EQ(PickByValue<VoiceEventKey>(voice->Last(Message::VoiceRequest)), VoiceEventKey::GoodShot);

    Hit(Me(), Vehicle(2), 400);
    Run(0.5);
    // Taken after the own vehicle was hit, so that voices about that hit do not count towards the
    // repair.
    const int lines = voice->Count(Message::VoiceRequest);
    Me().UseConsumable(patchKit);
    Run(2);
    EXPECT_EQ(voice->Count(Message::VoiceRequest), lines) << "a repair is no hit";
    EXPECT_EQ(stats.Get("Hits"), 1);
}

TEST_F(SharedBattleTest, ThePlaceInTheTeamGoesByWrecksThenByDamage)
{
    ASSERT_NO_FATAL_FAILURE(StartWith(6));
    EXPECT_EQ(Players().Pedestal(), 0) << "nobody has dealt any";
    // Player 2 has the most damage but is on the other team. Among 1, 3 and 5 the amounts are 10,
    // 5 and 20, which makes this client second.
    for (auto [id, damage] : {std::pair(me, 10), {3, 5}, {5, 20}, {2, 99}})
        Players().GetPlayer(id)->ChangeStatisticItem(StatisticParameter::Damage, damage, true);
    EXPECT_EQ(Players().Pedestal(), 2);
    // One wreck puts player 3 in front in spite of his 5 points of damage. The order is then 3, 5,
    // 1.
    Players().GetPlayer(3)->ChangeStatisticItem(StatisticParameter::Kills, 1, true);
    EXPECT_EQ(Players().Pedestal(), 3);
}

TEST_F(SharedBattleTest, AnEventReachesThoseWhomItsTargetNames)
{
    ASSERT_NO_FATAL_FAILURE(StartWith(3));
    Ref<EventCounter> here = New<EventCounter>();
    Dispatcher::Subscribe(EventId::ResetBaseCapturer, Bind<&EventCounter::OnEvent>(&*here));
    // Sends one event and returns the ids of all who got it. This client adds a 1 for each
    // delivery, so a double one shows as "11". Reading empties the counter and the peers' lists,
    // so each call starts afresh.
    auto receivers = [&](EventTargetType target, int specificId = 0) {
        Dispatcher::Send(EventId::ResetBaseCapturer, EventInfo_II(1, 2), target, specificId);
        Run(0.1);
        std::string ids(size_t(std::exchange(here->count, 0)), '1');
        for (auto [id, peer] : peers)
            for (const auto& event : std::exchange(peer->events, {}))
                if (event->eventId == EventId::ResetBaseCapturer)
                    ids += std::to_string(id);
        return ids;
    };
    EXPECT_EQ(receivers(EventTargetType::ToNoone), "");
    EXPECT_EQ(receivers(EventTargetType::Local), "1");
    EXPECT_EQ(receivers(EventTargetType::ToAll), "123");
    // The id given here has no effect with this target: player 2 gets the event like the other
    // peer.
    EXPECT_EQ(receivers(EventTargetType::ToOthers, 2), "23");
    EXPECT_EQ(receivers(EventTargetType::ToSpecific, me), "1");
    EXPECT_EQ(receivers(EventTargetType::ToSpecific, 3), "3");
    EXPECT_EQ(receivers(EventTargetType::ToMaster), "1");
    // The target follows the role and not a fixed player, so the same call now has to reach peer 2
    // and no longer this client.
    PassMasterTo(*peers[2]);
    EXPECT_EQ(receivers(EventTargetType::ToMaster), "2");
}
