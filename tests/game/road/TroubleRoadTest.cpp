/*
 * Brings about failures such as lost maps, refused requests, a stopped server or a full slot of
 * the device's store, and checks that the player gets an explanation and a way out. Most tests
 * reach the hangar through Begin or a battle through EnterBattle, and only then break something,
 * so that the failure falls on one known step. Expect names a logged message ahead of the step
 * that causes it. Windows take time to open and close, so the tests run frames until they do, up
 * to a limit.
 */
#include "engine/audio/SoundSource.h"
#include "engine/base/App.h"
#include "engine/base/Log.h"
#include "engine/base/text/Json.h"
#include "engine/bundles/AssetBundleManager.h"
#include "engine/input/Key.h"
#include "engine/resources/Resources.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Services.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/drawing/Atlas.h"
#include "game/core/bus/Message.h"
#include "game/data/scenes/MapEntity.h"
#include "game/fx/music/MusicDispatcher.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/data/maps/MapType.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/game/road/BattleTest.h"
#include "tests/game/road/WithGamepad.h"

using namespace engine;
using namespace KV;

/// What the player sees when something goes wrong, and the ways out that every window offers.
class TroubleRoadTest : public WithGamepad<BattleTest>
{
protected:
    // The server comes first, because the game already asks it for data while starting.
    void Begin()
    {
        StartServer();
        StartGame();
        EnterHangar();
    }
};

TEST_F(TroubleRoadTest, AMapThatCannotBeLoadedLeadsBackToAWholeHangar)
{
    // The map is known by name, but no bundle belongs to its path, so the failure comes only while
    // loading.
    Write("resources/Entities/Maps+lost.assets.json",
        R"({ "Lost": { "MapEntity": { "title": "Salt Yard", "path": "scnb_lost", "mapType": "Battle" } } })");
    Begin();
    Expect("No assets bundle found with name 'maps/scnb_lost'");
    Expect("there is no such bundle");
    KELGUI::Event(KELEvent::LoadMapRequest, {"scnb_lost", MapType::Battle});
    ASSERT_TRUE(RunUntilOpen(KELWindow::MapLoader));
    ASSERT_TRUE(RunUntilOpen(KELWindow::PanelBot, 10));
    // The loader must be gone, not just covered, or the hangar wouldn't be whole again.
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::MapLoader));
    Run(1);
    EXPECT_TRUE(ShowsText(KELWindow::PanelBot, "Millstone"));
    EXPECT_TRUE(ShowsText(KELWindow::MessageBox, "The battle could not begin."));
}

TEST_F(TroubleRoadTest, ARefusalSaysWhyAndEscClosesItsBox)
{
    // Without gold the server refuses the slot, and its error code must reach the player as a
    // sentence.
    EditTable("rules", [](Json& rules) { rules.At("readyPlayer").At("record").Set("Gold", 0); });
    Begin();
    Expect("SHOP_NOT_ENOUGH_MONEY");
    Tell(Service<IDataHandler>(), Message::DataRequest, {DataType::Server, DataKey::BuyHangarSlot});
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox));
    Run(0.6);
    Picture("message-plain");
    EXPECT_TRUE(ShowsText(KELWindow::MessageBox, "Not enough money."));
    Press(Key::Esc);
    EXPECT_TRUE(RunUntilClosed(KELWindow::MessageBox, 1));
}

TEST_F(TroubleRoadTest, ARequestOfTheHangarThatFailsDuringABattleDoesNotEndIt)
{
    SetBots(1);
    EnterBattle();
    Expect("Error on response");
    // Without a text, so it is refused.
    Tell(Service<IDataHandler>(), Message::DataRequest, {DataType::Server, DataKey::SetChatMessage});
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox));
    Run(0.6);
    Click(View(KELWindow::MessageBox, "Main/Accept"));
    EXPECT_TRUE(RunUntilClosed(KELWindow::MessageBox, 1));
    // The box belongs to a request of the hangar, so closing it must leave the battle running.
    EXPECT_FALSE(Service<IMainData>().BattleEnded());
}

TEST_F(TroubleRoadTest, RatingsThatNeverArriveAreExplained)
{
    Begin();
    // Stopped only now, when the hangar is complete, so the ratings are the request that fails.
    StopServer();
    Expect("connect to server");
    Expect("data == null!");
    ClickText(KELWindow::Hangar, "Ratings");
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox, 5));
    Run(0.6);
    Picture("message-ratings");
    EXPECT_TRUE(ShowsText(KELWindow::MessageBox, "The game server hasn't answered."));
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::Locker));
}

TEST_F(TroubleRoadTest, AGamepadClicksAndEscStillWorksAfterIt)
{
    Begin();
    PressPad(PadButton::Start);
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox, 1)) << "it asks whether to quit";
    Run(0.6);
    // Puts the selection on Cancel, because a gamepad's A clicks what is selected and not what
    // lies under a pointer.
    Selection::Select(View(KELWindow::MessageBox, "Main/Cancel").Here().Get<VNController>()->Selectable());
    PressPad(PadButton::A);
    ASSERT_TRUE(RunUntilClosed(KELWindow::MessageBox, 1));

    // Some other key goes first, so that Esc is tested after the player has returned to the
    // keyboard.
    Press(Key::J);
    Run(0.5);
    Press(Key::Esc);
    EXPECT_TRUE(RunUntilOpen(KELWindow::MessageBox, 1));
}

TEST_F(TroubleRoadTest, AStartWithoutServerAnswersGamepadAndMouseAndItsCrossQuits)
{
    Begin();
    StopServer();
    Expect("Linux?");   // the list of bundles
    Expect("connect to server");
    // A second start, this time with no server to answer it.
    StartGame();
    Run(0.5);
    PressPad(PadButton::X);   // locks the mouse
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox));
    Run(1);
    // Accept tries to connect again, which fails and is logged a second time.
    Expect("connect to server");
    Selection::Select(View(KELWindow::MessageBox, "Main/Accept").Here().Get<VNController>()->Selectable());
    PressPad(PadButton::A);
    Run(2);

    Press(Key::J);   // frees the mouse
    Click(View(KELWindow::MessageBox, "Main/Close"));
    EXPECT_TRUE(App::WantsToQuit()) << "nothing could be done on the start screen behind it";
}

TEST_F(TroubleRoadTest, AStartThatTheServerRefusesSaysWhy)
{
    StartServer();
    // Overwrites the settings between the server's start and the game's. The stream is a temporary
    // that closes at the end of the statement, so the file is complete before the game asks for
    // anything.
    std::ofstream(serverOptions.Settings) << R"({ "signingKey": "of an old invitation" })";
    StartGame();
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox));
    EXPECT_TRUE(ShowsText(KELWindow::MessageBox, "The game server has made a mistake."));
}

TEST_F(TroubleRoadTest, ARunningGameIsToldThatTheHostHasUpdatedHisServer)
{
    Begin();
    // Changed before the server starts again, so the new server reports 7.0 to a game that began
    // with the earlier version.
    EditContent("project.json", [](Json& project) { project.Set("version", "7.0"); });
    StartServer();
    ClickText(KELWindow::PanelBot, KELGUI::Localize("UI_Battle"));
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox));
    Run(0.6);
    Picture("message-version");
    EXPECT_TRUE(ShowsText(KELWindow::MessageBox, "The host's server now runs version 7.0."));
    // Long enough for a search that was still going on to leave the hangar.
    Run(30);
    EXPECT_TRUE(KELGUI::WindowExists(KELWindow::PanelBot)) << "the search has ended";
    Click(View(KELWindow::MessageBox, "Main/Accept"));
    EXPECT_TRUE(App::WantsToQuit());
}

TEST_F(TroubleRoadTest, AGamepadDoesNotClickThroughTheLocker)
{
    Begin();
    PressPad(PadButton::X);
    // Locked comes first, because the unlocked pass opens the window. That second pass also proves
    // that the press works at all, so the first one can't succeed by mere chance.
    for (bool isLocked : {true, false})
    {
        Selection::Select(View(KELWindow::Hangar, "TasksPlace/Tasks").Here().Get<VNController>()->Selectable());
        KELGUI::Event(KELEvent::LockUI, {isLocked});
        Run(1);
        PressPad(PadButton::A);
        EXPECT_EQ(RunUntilOpen(KELWindow::Tasks, 1), !isLocked);
    }
}

TEST_F(TroubleRoadTest, TheCrossOfAFailedStartsBoxLeadsBackWithoutADefeat)
{
    Begin();
    Click(View(KELWindow::PanelBot, "Battle/Button"));
    ASSERT_TRUE(RunUntilOpen(KELWindow::MapLoader));
    // The battle's start is now under way, and the server goes away in the middle of it.
    Run(0.2);
    const int filter = Log::AddHandler([](const Log::Line&, const auto&) {});   // the failures are logged as errors
    StopServer();
    // The limit is long, since the game may try for a while before it gives up.
    EXPECT_TRUE(RunUntilOpen(KELWindow::MessageBox, 60));
    // Runs again before the box is closed, as the way back to the hangar needs its answers.
    StartServer();
    Log::RemoveHandler(filter);
    Run(1);
    Click(View(KELWindow::MessageBox, "Main/Close"));
    // Waits for either window, so that a wrongly shown defeat is caught below instead of running
    // into the time limit.
    ASSERT_TRUE(
        RunUntil([] { return KELGUI::WindowExists(KELWindow::EndBattle) || KELGUI::WindowExists(KELWindow::Hangar); }));
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::EndBattle));
    Run(2);
    EXPECT_TRUE(ShowsText(KELWindow::PanelBot, "Millstone"));
}

TEST_F(TroubleRoadTest, NoSlotIsOfferedBeyondTheMaximum)
{
    // Seven slots are the maximum, so the profile must report that no more can be bought.
    EditTable("rules", [](Json& rules) { rules.At("readyPlayer").At("record").Set("TavroSlots", 7); });
    Begin();
    EXPECT_TRUE(Service<IProfile>().HasMaxSlots());
}

TEST_F(TroubleRoadTest, AHoveredRowThatIsKilledWhileItOpensGoes)
{
    Write("resources/Row.object.json", R"({ "extends": "styles/row", "VNController": {} })");
    Begin();
    Ref<KELController> row = KELGUI::GetWindowController(KELWindow::Hangar)->AddChild(Resources::Load<Template>("Row"));
    // One frame begins the opening animation without ending it, which the next check makes sure
    // of.
    Frame();
    ASSERT_TRUE(row->View().IsAnimating());
    row->View().PointerEntered();
    row->View().Kill();
    Run(1);
    // The reference turns false once its object is destroyed, although the variable still exists.
    EXPECT_FALSE(row);
}

TEST_F(TroubleRoadTest, TheLinksOfTheAgreementLeadToTheServersPages)
{
    Begin();
    KELGUI::Show({KELWindow::License});
    Run(0.5);
    KELGUI::Event(KELEvent::TextBoxLink, {"link1"});
    const std::string address = OpenedAddress();
    ASSERT_TRUE(address.starts_with("http://127.0.0.1:")) << address;
    // Keeps only the path from "/en/" on, because the client is asked for a page and not for a
    // full address.
    EXPECT_EQ(NewClient().Get(address.substr(address.find("/en/"))).Status, 200);
}

TEST_F(TroubleRoadTest, TheMusicBeginsAsSoonAsItIsLoaded)
{
    StartServer();
    StartGame();
    Ref<MusicDispatcher> music;
    // Stops at the first frame in which the dispatcher exists, so its track must be there without
    // further waiting.
    ASSERT_TRUE(RunUntil([&] { return bool(music = FindFirst<MusicDispatcher>(Inactive::Skip)); }));
    EXPECT_TRUE(music->CurrentTrack()) << "the hangar behind the start screen may take much longer";
}

TEST_F(TroubleRoadTest, AMapsAssetsGoWithTheMap)
{
    // Adds an asset of the test's own to the map's bundle, which nothing else in the game would
    // hold on to.
    Write("bundles/maps/scnb_flotsa_1/Keepsake.object.json", "{}");
    SetBots(0);
    EnterBattle();
    Pending<Ref<Template>> asset = AssetBundleManager::LoadAssetAsync<Template>("maps/scnb_flotsa_1", "Keepsake");
    Ref<Template> keepsake;
    asset.Then(&Battle(), [&](const Ref<Template>& loaded) { keepsake = loaded; });
    ASSERT_TRUE(RunUntil([&] { return bool(keepsake); }, 2));
    QuitBattle();
    ReturnToHangar();
    // The variable is still in scope, so only the unloading of the map's assets can have emptied
    // it.
    EXPECT_FALSE(keepsake);
}

TEST_F(TroubleRoadTest, ABundleThatCannotBeStoredEndsInABox)
{
    // The first run stores the bundles, which shows under which path on the device this one is
    // kept.
    StartServer();
    StartGame();
    EnterHangar();
    StopGame();
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder / device))
        if (entry.path().filename() == "scnb_flotsa_1")
        {
            // Repeats that path below "second" and makes it a folder with something in it, so that
            // no file can be written under this name.
            const std::filesystem::path second = folder / "second" / entry.path().lexically_relative(folder / device);
            std::filesystem::create_directories(second / "in the way");
        }
    // The next start uses the prepared folder as its device and meets the obstacle there.
    device = "second";
    Expect("Can't write");
    StartGame();
    EXPECT_TRUE(RunUntilOpen(KELWindow::MessageBox));
}
