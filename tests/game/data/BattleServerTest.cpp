/*
 * Runs a BattleServer object against a game server started for the test, from the registration of
 * a battle to the report of its end. SetUp starts the server on a simulated clock, opens an
 * offline room and takes the battle object from the services. The tests call Begin first, because
 * the report needs the battle id that it brings, then run the EndBattle routine and look at the
 * callback, the fake awards or the log. Answers come later than the calls, so the tests wait with
 * RunUntil for a value that the callback or the awards hold.
 */
#include "game/data/link/BattleServer.h"
#include "engine/resources/Prefs.h"
#include "engine/rooms/RoomClient.h"
#include "engine/rooms/RoomLinks.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Binder.h"
#include "game/core/bus/Message.h"
#include "game/core/values/LevelCalculator.h"
#include "game/data/link/EndReports.h"
#include "game/interfaces/ads/AdsData.h"
#include "game/interfaces/battle/BattleResult.h"
#include "game/interfaces/battle/MapBonusPointSettings.h"
#include "game/interfaces/battle/statistics/PlayerStat.h"
#include "game/interfaces/bots/BotNames.h"
#include "game/interfaces/data/maps/MapOptions.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IMasterChooseFactors.h"
#include "game/interfaces/multiplayer/MasterChooseFactor.h"
#include "game/interfaces/multiplayer/MasterChooserByScore.h"
#include "tests/fakes/FakeAdvertisingController.h"
#include "tests/fakes/FakeAwards.h"
#include "tests/fakes/FakeBattleController.h"
#include "tests/fakes/FakeBattleEventQueue.h"
#include "tests/fakes/FakeBattleStatistics.h"
#include "tests/fakes/FakeMainData.h"
#include "tests/fakes/FakePlayerListInfo.h"
#include "tests/game/data/OnlineTest.h"

using namespace engine;
using namespace KV;
using Http::BattleServer;

namespace
{
// The only factor in the choice of a master, so the score that a test sees comes from the ping
// alone.
class PingFactor final : public Object, public virtual NET::Master::IMasterChooseFactors
{
public:
    const std::vector<NET::Master::MasterChooseFactor>& GetFactors() override { return m_factors; }

private:
    // Each pair is a ping and its score: 0 gives 30 and 100 gives 20. The ping of 120 set in SetUp
    // lies past the last pair, and the first test expects 20 for it, the score of that last pair.
    std::vector<NET::Master::MasterChooseFactor> m_factors{
        {"ping", {{0, 30}, {100, 20}}, NET::Master::TypeFactor::Range}};
};

/// Reports a battle to the real game server.
class BattleServerTest : public OnlineTest
{
protected:
    void SetUp() override
    {
        serverOptions.ReadyPlayers = true;
        // Each look at the clock takes a minute: the server caps awards by the battle's duration.
        const auto passed = std::make_shared<std::atomic<int64_t>>();
        // Elapsed moves the shared counter on by 60 seconds and Clock only reads it, so both
        // agree: after three calls of Elapsed each stands 180 seconds past the start. The lambdas
        // own the counter together, since they are called long after SetUp has returned.
        serverOptions.Elapsed = [=] { return double(*passed += 60); };
        serverOptions.Clock = [=, start = std::time(nullptr)] { return double(start + *passed); };
        gameServer = std::make_unique<server::GameServer>(serverOptions);
        gameServer->Start();
        serverUrl = gameServer->Url();
        StartClient();
        Http::Manager::Instance().server = serverUrl;
        LoadOptions();

        rooms->SetOffline(true);
        rooms->Me().properties.Set("ping", 120);
        rooms->Create({.properties = {{"mp", 701}, {"lv", 1}, {"gm", 2}}});
        battle = Services::Project().Get<IBattleServer>().As<BattleServer>();
    }
    // The fakes are bound as instances, so the tests hold the very objects that the battle server
    // works with. The choice of a master, EndReports and BattleServer are the real classes.
    void Install(Binder& bind) override
    {
        OnlineTest::Install(bind);
        rooms = bind.TheServices().Get<RoomClient>();
        mainData->playerListInfo = New<FakePlayerListInfo>();
        bind.Contract<IMainData>().FromInstance(mainData);
        bind.Contract<IAwards>().FromInstance(awards);
        bind.Contract<IAdvertisingController>().FromInstance(advertising);
        bind.Contract<IBattleStatistics>().FromInstance(statistics);
        bind.Contract<IBattleController>().FromInstance(controller);
        bind.Contract<IBattleEventQueue>().FromInstance(queue);
        bind.Contract<NET::Master::IMasterChooseFactors>().To<PingFactor>();
        bind.Contract<NET::Master::MasterChooserByScore>().To<NET::Master::MasterChooserByScore>();
        bind.Contract<Http::EndReports>().To<Http::EndReports>();
        bind.Contract<IBattleServer>().To<BattleServer>();
    }

    // Registers a battle in the current room, waits for the callback and returns what it was
    // given. The optional tells "no answer yet" from "answered with false", so a refusal ends the
    // wait too.
    bool Begin()
    {
        std::optional<bool> result;
        battle->StartBattle(rooms->CurrentRoom(), {}, {}, true, false, [&](bool success) { result = success; });
        RunUntil([&] { return result.has_value(); });
        return *result;
    }

    // Fields are destroyed in reverse order, so the server outlives the references declared below
    // it.
    std::unique_ptr<server::GameServer> gameServer;
    Ref<RoomClient> rooms;
    Ref<BattleServer> battle;
    // These fakes are made together with the fixture, because Install already needs them when the
    // client starts.
    Ref<FakeMainData> mainData = New<FakeMainData>();
    Ref<FakeAwards> awards = New<FakeAwards>();
    Ref<FakeAdvertisingController> advertising = New<FakeAdvertisingController>();
    Ref<FakeBattleStatistics> statistics = New<FakeBattleStatistics>();
    Ref<FakeBattleController> controller = New<FakeBattleController>();
    Ref<FakeBattleEventQueue> queue = New<FakeBattleEventQueue>();
};
}

TEST_F(BattleServerTest, RegistersABattleAndBringsItsAwards)
{
    EXPECT_TRUE(Begin());
    EXPECT_GE(battle->BattleID(), 1);
    // Point 1 has bonus settings; the unknown point 99 gives an empty result and no error.
    EXPECT_TRUE(battle->MapOptions()->GetBonusPointSettingsByPointId(1));
    EXPECT_FALSE(battle->MapOptions()->GetBonusPointSettingsByPointId(99));
    EXPECT_NE(battle->BotNames()->GetName(true).Name, "");
    Params master = queue->Last(Message::MasterSwitched);   // offline the player is master
    EXPECT_EQ(PickByValue<int>(master), 20);
    EXPECT_EQ((PickByValue<OrderedMap<std::string, int>>(master).Get("ping")), 120);

    queue->events = Json::Parse(R"([{"type": 7, "parameterId": 6, "unitId": 1}])").value();   // one kill
    queue->isWaitForAnswer = true;
    // The outcome of the battle travels in this message. EndBattle itself is told only the cause
    // of the disconnection and the callback.
    Tell(*battle, Message::PrepareToEndBattle, {KV::BattleResult::Victory, true, OrderedMap<int, Ref<PlayerStat>>()});
    std::optional<bool> isReported;
    battle->RunRoutine(battle->EndBattle("Timeouted", [&](bool success) { isReported = success; }));
    // Half a second in which a report that did not heed the busy queue could be answered and so be
    // noticed.
    Run(0.5);
    // An optional tested this way says whether it holds a value: no callback has come yet,
    // whatever it may bring.
    EXPECT_FALSE(isReported);   // the queue has a request on its way
    queue->isWaitForAnswer = false;
    RunUntil([&] { return isReported.has_value(); });
    EXPECT_TRUE(*isReported);
    EXPECT_EQ(awards->battleID, battle->BattleID());
    ASSERT_FALSE(awards->lastServerAward.empty());
    EXPECT_GT(awards->lastServerAward[0]->AmountWhole(), 0);
    EXPECT_FALSE(awards->isWaitingForBattleEnd);
}

// The report has to outlive whatever began it. The battle object and the event queue are destroyed
// while the queue is still busy, and the awards must arrive all the same.
TEST_F(BattleServerTest, TheEndIsReportedThoughThePlayerHasLeft)
{
    EXPECT_TRUE(Begin());
    // Copied now, because the battle object is gone by the time the awards are compared with it.
    int id = battle->BattleID();
    queue->events = Json::Parse(R"([{"type": 7, "parameterId": 6, "unitId": 1}])").value();   // one kill
    queue->isWaitForAnswer = true;
    // No callback is given; the end of the report is seen by the awards' waiting flag instead.
    battle->RunRoutine(battle->EndBattle("NormalDisconnectForUserRequest", {}));
    Destroy(battle->Here());
    // The queue is owned here just to be deleted by the next line, so the fixture's reference to
    // it must not be used afterwards.
    Owned<Object> goesWithTheBattle = TakeOver(*queue);
    goesWithTheBattle = nullptr;
    Frame();
    EXPECT_FALSE(battle);
    EXPECT_TRUE(awards->isWaitingForBattleEnd);   // the loader scene waits for it
    RunUntil([&] { return !awards->isWaitingForBattleEnd; });
    EXPECT_EQ(awards->battleID, id);
    ASSERT_FALSE(awards->lastServerAward.empty());
    EXPECT_GT(awards->lastServerAward[0]->AmountWhole(), 0);
}

TEST_F(BattleServerTest, GivesUpAfterFourTries)
{
    EXPECT_TRUE(Begin());
    // Stopped only after Begin: the battle has an id to report, but no request can be answered any
    // more.
    gameServer->Stop();
    std::optional<bool> isReported;
    Expect("Battle result load failed!");
    // Marks the end of the log so far, so that the requests sent by Begin are not counted.
    size_t before = log.size();
    battle->RunRoutine(battle->EndBattle("Timeouted", [&](bool success) { isReported = success; }));
    RunUntil([&] { return isReported.has_value(); });
    EXPECT_FALSE(*isReported);
    int posts = 0;
    // The step moves past the match just found; without it find would return the same place for
    // ever.
    for (size_t at = before; (at = log.find("Request URL:", at)) != std::string::npos; ++at)
        ++posts;
    EXPECT_EQ(posts, 4);

    // A failed start does not keep the id of the former battle but sets it to -1.
    EXPECT_FALSE(Begin());
    EXPECT_EQ(battle->BattleID(), -1);
    isReported.reset();
    battle->RunRoutine(battle->EndBattle("Timeouted", [&](bool success) { isReported = success; }));
    // There is no wait before this check: without a battle id the routine calls back with false
    // before RunRoutine returns.
    EXPECT_EQ(isReported, false);   // there is nothing to report
}

// The server is stopped so that the report stays unanswered and its text stays in the preferences
// while the event arrives. The text is there as soon as RunRoutine returns, and MainTankAppeared
// must leave it as it is.
TEST_F(BattleServerTest, ACarThatAppearsAfterTheEndChangesNoReport)
{
    EXPECT_TRUE(Begin());
    gameServer->Stop();
    Expect("Battle result load failed!");
    Tell(*battle, Message::PrepareToEndBattle, {KV::BattleResult::Victory, true, OrderedMap<int, Ref<PlayerStat>>()});
    std::optional<bool> isReported;
    battle->RunRoutine(battle->EndBattle("Timeouted", [&](bool success) { isReported = success; }));
    const std::string kept = Prefs::Text("UnansweredBattles");
    EXPECT_NE(kept, "");
    Dispatcher::Send(EventId::MainTankAppeared, EventInfo_SimpleEvent(), EventTargetType::Local);
    EXPECT_EQ(Prefs::Text("UnansweredBattles"), kept);
    // The callback writes to a local variable, so the test may not end before it has been called.
    RunUntil([&] { return isReported.has_value(); });
}

TEST_F(BattleServerTest, AReportThatIsTooLargeIsPaidWithoutItsEventsAndHoldsUpNoOther)
{
    // 2 << 20 is 2,097,152 characters, more than a report may hold.
    const std::string tooLong(2 << 20, 'x');
    // Begins a new battle on each call, so the second report also shows that the refused first one
    // does not stand in its way.
    auto isPaid = [&](const std::string& disconnectCause) {
        EXPECT_TRUE(Begin());
        std::optional<bool> isReported;
        battle->RunRoutine(battle->EndBattle(disconnectCause, [&](bool success) { isReported = success; }));
        RunUntil([&] { return isReported.has_value(); });
        return *isReported;
    };
    Expect("Battle result load failed!");
    EXPECT_FALSE(isPaid(tooLong));
    // Now the length is in an event and not in the cause. Events can be left out of a report, so
    // this one is paid, whereas the report with the long cause failed.
    queue->events = Json::List({Json::Object({{"type", 13}, {"action", tooLong}})});
    EXPECT_TRUE(isPaid("Timeouted"));
}
