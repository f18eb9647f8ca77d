/*
 * Drives the real scene manager through trips between hangars and battles, with fakes for the
 * matchmaker, awards, effects and statistics. The constructor writes a small project and its
 * bundles to disk, Install binds the services, and SetUp loads the bundle manifest and sets the
 * server's map list. Tests then send messages through the fakes, run until a scene is active, and
 * check what the listener received. A trip passes through the loader scene scn_clear before it
 * reaches its target.
 */
#include "game/data/scenes/Scenes.h"
#include "engine/bundles/AssetBundleManager.h"
#include "engine/rooms/RoomClient.h"
#include "engine/rooms/RoomLinks.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Binder.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/data/maps/MapId.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/ui/KELWindow.h"
#include "tests/fakes/FakeAwards.h"
#include "tests/fakes/FakeBattleStatistics.h"
#include "tests/fakes/FakeEffects.h"
#include "tests/fakes/FakeMatchMaker.h"
#include "tests/game/data/LinkTest.h"

using namespace engine;
using namespace KV;

namespace
{
/// Two hangars and two battle maps, one of which the game server offers. Bundles are folders.
class ScenesTest : public LinkTest
{
protected:
    ScenesTest()
    {
        Write("project.json", R"({ "firstScene": "scn_main" })");
        Write("scenes/scn_main.scene.json", "{}");
        Write("scenes/scn_clear.scene.json", "{}");
        // Yard and Pit share their server ids with the map list in SetUp. Pit gets no bundle
        // below, so loading it has to fail.
        Write("resources/Entities/Maps.assets.json", R"({
            "Start": { "MapEntity": { "path": "scn_main" } },
            "Clear": { "MapEntity": { "path": "scn_clear", "mapType": "Loader" } },
            "Garage": { "MapEntity": { "path": "Garage", "mapType": "Hangar", "title": "Garage" } },
            "Hall": { "MapEntity": { "path": "Hall", "mapType": "Hangar", "title": "Hall" } },
            "Yard": { "MapEntity": { "path": "Yard", "mapType": "Battle", "serverId": 701 } },
            "Pit": { "MapEntity": { "path": "Pit", "mapType": "Battle", "serverId": 702 } } })");
        std::string manifest;
        for (const char* bundle : {"hangar/garage/Garage", "hangar/hall/Hall", "maps/yard/Yard"})
        {
            Write("../data/assets/Linux/" + std::string(bundle) + ".scene.json", "{}");
            std::string name = bundle;
            // A manifest key is the bundle's folder without the scene name: "hangar/garage/Garage"
            // gives "hangar/garage". A comma goes before every entry but the first.
            manifest += (manifest.empty() ? "\"" : ", \"") + name.substr(0, name.rfind('/')) + "\": {}";
        }
        Write("../data/assets/Linux/Linux/AssetBundleManifest.json", "{" + manifest + "}");
    }
    void Install(Binder& bind) override
    {
        bind.Contract<IMatchMaker>().FromInstance(matchMaker);
        bind.Contract<IBattleStatistics>().FromInstance(New<FakeBattleStatistics>());
        bind.Contract<IAwards>().FromInstance(awards);
        bind.Contract<IEffects>().FromInstance(effects);
        bind.Contract<RoomClient>().FromInstance(New<RoomClient>(Time(), MakeRoomLinks(Time(), "")));
        // The class under test. Both engine and KV have a Scenes and both namespaces are open
        // here, so the name has to be qualified.
        bind.Contract<ISceneManager>().To<KV::Scenes>().AtOnce();
    }
    void SetUp() override
    {
        // The base set-up comes first, since the scene manager is fetched from the project's
        // services right after it.
        LinkTest::SetUp();
        scenes = Services::Project().Get<ISceneManager>();
        scenes->AddSubscriber(listener);
        AssetBundleManager::SetSourceAssetBundleAbsolteDirectory(folder / "data" / "assets");
        Ref<AssetBundleLoadOperation> manifest = AssetBundleManager::Initialize();
        // The manifest loads over several frames and has to be there before a test asks for a
        // bundle.
        RunUntil([&] { return manifest->IsDone(); });
        // The server offers Yard (701) and has Pit (702) disabled, which leaves one battle map to
        // choose from.
        GameData::options->mapsList = {
            VNMapInfo(Json::Parse(R"({"mapId": 701, "mapLevel": 1, "isEnabled": true})").value()),
            VNMapInfo(Json::Parse(R"({"mapId": 702, "mapLevel": 1, "isEnabled": false})").value())};
        Frame();
    }

    // Waits for the scene to become active, then runs two more frames so that the work that
    // follows a scene change is done before the checks.
    void RunUntilIn(const std::string& scene)
    {
        RunUntil([&] { return engine::Scenes::ActiveName() == scene; });
        Frame();
        Frame();
    }
    /// Sends what the matchmaker and the map-loading window send to start a battle.
    void AskForBattle(const std::string& path)
    {
        matchMaker->Event(Message::LoadMapRequest, {path, MapType::Battle});
        ui->Event(Message::WindowAppeared, {KELWindow::MapLoader});
    }

    Ref<ISceneManager> scenes;
    Ref<FakeListener> listener = New<FakeListener>();
    Ref<FakeMatchMaker> matchMaker = New<FakeMatchMaker>();
    Ref<FakeAwards> awards = New<FakeAwards>();
    Ref<FakeEffects> effects = New<FakeEffects>();
};

// Counts dispatcher events by id. Reading an id that never came gives 0, because the map creates
// the missing entry.
class EventCounter final : public Object
{
public:
    void Count(EventId id, const EventInfo& info) { ++counts[id]; }
    std::map<EventId, int> counts;
};
}

TEST_F(ScenesTest, ToTheBattleAndBack)
{
    Ref<EventCounter> events = New<EventCounter>();
    for (EventId id : {EventId::AfterHangarInit, EventId::MapSelectionAppeared})
        Dispatcher::Subscribe(id, Bind<&EventCounter::Count>(&*events));
    EXPECT_EQ(scenes->BattleMaps().size(), 1u);
    // No map has been requested yet, so the loader falls back to the default hangar, Garage.
    scenes->GoToLoadingScene();
    RunUntilIn("Garage");
    EXPECT_EQ(events->counts[EventId::AfterHangarInit], 1);

    profile->battleTutorialCompleted = false;
    AskForBattle("");   // any that the server offers
    // The response already names the chosen map, before its scene is loaded.
    EXPECT_EQ(PickByValue<IMapEntity>(listener->Last(Message::LoadMapResponse))->Path(), "Yard");
    RunUntilIn("Yard");
    EXPECT_EQ(events->counts[EventId::MapSelectionAppeared], 1);
    EXPECT_TRUE(Services::Project().Get<RoomClient>()->IsOffline());
    EXPECT_TRUE(scenes->InBattle());
    EXPECT_EQ(profile->saves.size(), 1u);
    // Counted from the start of the test, which has made two trips so far: to the garage and to
    // the battle.
    EXPECT_EQ(effects->removals, 2);
    EXPECT_EQ(PickByValue<int>(listener->Last(Message::LoadMapProcess)), 1);

    // While the awards wait for the end of the battle, the loader has to stay in scn_clear; the
    // run below gives it time to leave too early.
    awards->isWaitingForBattleEnd = true;
    scenes->GoToLoadingScene();
    Run(2);
    EXPECT_EQ(engine::Scenes::ActiveName(), "scn_clear");
    awards->isWaitingForBattleEnd = false;
    RunUntilIn("Garage");
    EXPECT_TRUE(PickByValue<bool>(listener->Last(Message::LoadMapComplete)));   // it comes from a battle
    ui->Event(Message::DataInited, {true});
    Run(0.1);
    // Arriving in the hangar and a DataInited with true don't bring up the battle result; the
    // DataInited with false below does, once.
    EXPECT_EQ(listener->Count(Message::BattleResult), 0);
    ui->Event(Message::DataInited, {false});
    Run(0.1);
    EXPECT_EQ(listener->Count(Message::BattleResult), 1);
}

TEST_F(ScenesTest, TheWayIntoABattleBearsASecondCallForTheLoader)
{
    AskForBattle("Yard");
    // The second call has to come midway, when the loader scene is already active and Yard is
    // still the target.
    RunUntil([] { return engine::Scenes::ActiveName() == "scn_clear"; });
    scenes->GoToLoadingScene();
    RunUntilIn("Yard");
    EXPECT_EQ(log.find("Load default hangar"), std::string::npos);   // a second loader scene would replace the map
}

TEST_F(ScenesTest, AMapThatCannotBeLoadedLeadsToTheHangar)
{
    // Pit is disabled in the server's list, yet a request that names it is accepted; the trip
    // fails later, at the bundle, and ends in the default hangar.
    AskForBattle("Pit");   // it has no bundle
    Expect("No assets bundle found with name 'maps/pit'");
    Expect("there is no such bundle");
    RunUntilIn("Garage");

    // The manifest in memory still lists this bundle, so the failure now is a missing scene and
    // not an unknown bundle. With the default hangar gone there is nothing to fall back to: a
    // message box appears and the loader scene stays.
    std::filesystem::remove_all(folder / "data/assets/Linux/hangar/garage");
    Expect("the scene Garage can't be loaded");
    scenes->GoToLoadingScene();
    RunUntil([&] { return ui->Count(Message::MessageBox) > 0; });
    EXPECT_EQ(engine::Scenes::ActiveName(), "scn_clear");

    Expect("mapsByPath does not contain Cellar");
    matchMaker->Event(Message::LoadMapRequest, {"Cellar", MapType::Battle});
    Expect("MapType 'Tutorial' was not found!");
    Expect("mapsByPath does not contain ");
    // No map in the assets has the type Tutorial, so the choice ends with an empty path, and
    // looking that up gives the second error.
    matchMaker->Event(Message::LoadMapRequest, {"", MapType::Tutorial});
    // The one response belongs to Pit; the two refused requests got none.
    EXPECT_EQ(listener->Count(Message::LoadMapResponse), 1);
}

TEST_F(ScenesTest, AnUpdatedProfileLeavesTheWrongHangar)
{
    // Hall is a valid hangar but not the default one, so an updated profile has to move the player
    // to Garage.
    matchMaker->Event(Message::LoadMapRequest, {"Hall", MapType::Hangar});
    scenes->GoToLoadingScene();
    RunUntilIn("Hall");
    profile->Event(Message::ProfileUpdated, {3});
    // A repeated update, sent before the first has led anywhere, must not start another trip.
    profile->Event(Message::ProfileUpdated, {3});
    // The scene doesn't change inside the event call but in the frames that follow.
    EXPECT_EQ(engine::Scenes::ActiveName(), "Hall");
    RunUntilIn("Garage");
    // The player is in the right hangar now, so this update has to change nothing.
    profile->Event(Message::ProfileUpdated, {3});
    Run(1);
    EXPECT_EQ(engine::Scenes::ActiveName(), "Garage");
    // Three updates came, but the test enters two hangars, Hall and then Garage, and the count
    // over the whole test stays at 2.
    EXPECT_EQ(listener->Count(Message::ChangingHangarMap), 2);
}
