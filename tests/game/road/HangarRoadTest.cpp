/*
 * Plays the real game against a test server and checks that the hangar's services, its views and
 * the server agree. Each case starts the server, then the game, then enters the hangar; a later
 * StartGame plays the part of a restart while the server keeps its state. From there the cases
 * click views or send KELGUI events and compare what IMainData or IProfile hold with what the
 * cards and windows show. Some break a condition first, such as a missing browser, a stopped
 * server or a leaping clock.
 */
#include "engine/input/Keyboard.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/inject/Services.h"
#include "game/core/bus/Message.h"
#include "game/core/values/Clamper.h"
#include "game/interfaces/ads/ThirdPartyAdsManager.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/economy/HangarController.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"
#include "game/ui/hangar/main/WndPanelBot.h"
#include "tests/WaitFor.h"
#include "tests/game/road/RoadTest.h"

using namespace engine;
using namespace KV;

// The helpers look up services, windows and cards afresh at each call and keep no reference, so
// they can be used again after a second StartGame.
class HangarRoadTest : public RoadTest
{
protected:
    static int SelectedCar() { return Services::Project().Get<IMainData>()->SelectedHangarUnit()->ID(); }
    static WndPanelBot& Strip() { return *KELGUI::GetWindowController(KELWindow::PanelBot).As<WndPanelBot>(); }
    // Cards count from 0, but in these tests the cars' IDs start at 1: Card(1) is the card of car
    // 2.
    static KELView& Card(size_t index) { return Strip().Items().at(index)->View(); }
    static KELView& Named(KELWindow window, const char* name)
    {
        const auto views =
            KELGUI::GetWindowController(window).As<Component>()->Here().AllBelow<KELView>(Inactive::Skip);
        // The name must belong to a view that is active now, because inactive ones were left out
        // above. If several views share a name, the first one found is returned. The inner star
        // yields the Ref in the local list, the outer one the view itself, which doesn't depend on
        // that list.
        return **std::ranges::find(views, name, [](const Ref<KELView>& view) { return view->Here().Name; });
    }
    void OpenSupport()
    {
        Click(Named(KELWindow::PanelTop, "Other"));
        Run(0.5);
        // Looked up only after the first click and the pause, since Named doesn't find a button
        // that is still hidden.
        Click(Named(KELWindow::PanelTop, "Support"));
    }
    static std::string Text(const KELView& view, const char* name) { return view.GetWidget(name)->Content(); }
    static bool Shows(const KELView& view, const char* name)
    {
        return view.GetWidget(name)->Widget().Here().IsActiveInTree();
    }
};

TEST_F(HangarRoadTest, TheChosenCarIsThereAfterARestart)
{
    StartServer();
    StartGame();
    EnterHangar();
    EXPECT_EQ(SelectedCar(), 1);
    EXPECT_TRUE(Card(0).IsSelected());

    Click(Card(1));
    EXPECT_EQ(SelectedCar(), 2);
    EXPECT_TRUE(Card(1).IsSelected());
    EXPECT_FALSE(Card(0).IsSelected());

    // The choice is 2 by now, which differs from the 1 of a first start, so a restart that fell
    // back to the default would be noticed.
    StartGame();
    EnterHangar();
    EXPECT_EQ(SelectedCar(), 2);
    EXPECT_TRUE(Card(1).IsSelected());
}

TEST_F(HangarRoadTest, TheManagerOfInterstitialAdsOutlivesTheStartScene)
{
    StartServer();
    StartGame();
    EnterHangar();

    // Exactly one, inactive ones included: none would mean that it went away with the start scene,
    // two that another was made beside it.
    EXPECT_EQ(FindAll<ThirdPartyAdsManager>(Inactive::Include).size(), 1u);
}

TEST_F(HangarRoadTest, TheSmallButtonsLeadSomewhere)
{
    StartServer();
    StartGame();
    EnterHangar();

    OpenSupport();
    EXPECT_NE(OpenedAddress().find("/public/profile/feedback"), std::string::npos);

    Click(Named(KELWindow::PanelBot, "Slots"));
    EXPECT_TRUE(RunUntilOpen(KELWindow::BattleSlots, 2));
}

TEST_F(HangarRoadTest, WithoutABrowserAPagesAddressIsShownAndCopied)
{
    // Needed before the page is opened. A script of this name that ends with a non-zero code makes
    // the attempt fail.
    std::ofstream(folder / "xdg-open") << "#!/bin/sh\nexit 3\n";   // there is no browser
    StartServer();
    StartGame();
    EnterHangar();
    OpenSupport();
    WaitFor([] { return KELGUI::WindowExists(KELWindow::MessageBox); }, [this] { Frame(); });
    Run(0.5);
    Picture("no-browser");
    EXPECT_TRUE(ShowsText(KELWindow::MessageBox, "/public/profile/feedback"));
    EXPECT_FALSE(ShowsText(KELWindow::MessageBox, "token")) << "somebody may look on";
    const std::string copied = Clipboard::Read();
    // The client wants a path, so everything before "/public/" is cut off. A status of 200 shows
    // that the copied address works as it is. If the clipboard held no such path, substr would
    // throw and the test would fail.
    EXPECT_EQ(NewClient().Get(copied.substr(copied.find("/public/"))).Status, 200);
}

TEST_F(HangarRoadTest, AStaleOrNegativeIndexPicksNoCard)
{
    StartServer();
    StartGame();
    EnterHangar();

    // One index lies below the first card, the other far above the last. Neither may move the
    // choice away from car 1, which is selected from the start.
    for (int index : {-1, 99})
        KELGUI::Event(KELEvent::ForceSelectItemBottom, {index, ConsumableSlotType::Upgrade});
    EXPECT_EQ(SelectedCar(), 1);
}

TEST_F(HangarRoadTest, LeavingTheHangarClearsTheRoomClientsListeners)
{
    struct Counter final : Component, virtual IRoomListener
    {
        int notices = 0;
        void OnDisconnected() override { ++notices; }
    };
    StartServer();
    StartGame();
    EnterHangar();
    // Comes from the project's services and not from the hangar, so the reference is still used
    // after the hangar's controller is destroyed.
    RoomClient& rooms = *Services::Project().Get<RoomClient>();
    // The counter sits on an object of its own, so destroying the controller doesn't take it
    // along. If it hears nothing later, that is because the client dropped its listeners.
    SceneObject& listener = MakeObject("Listener");
    const Counter& counter = listener.Add<Counter>();
    rooms.AddListeners(listener);
    rooms.Connect("1");
    // Without a connection, Disconnect would have nothing to report, and the count of 0 at the end
    // would prove nothing.
    ASSERT_TRUE(RunUntil([&] { return rooms.IsConnected(); }));

    Destroy(*FindFirst<HangarController>(Inactive::Include));
    Frame();
    rooms.Disconnect();
    Run(0.2);
    EXPECT_EQ(counter.notices, 0);
}

TEST_F(HangarRoadTest, ShowsWhatThePlayerHas)
{
    StartServer();
    StartGame();
    EnterHangar();

    // Stops the test at a wrong count, because the cards up to index 4 are read below.
    ASSERT_EQ(Strip().Items().size(), 5u) << "three cars, a free place, one for sale";
    EXPECT_EQ(Text(Card(2), "Name"), "Millstone");
    EXPECT_EQ(Text(Card(2), "Level"), "II");
    EXPECT_TRUE(Shows(Card(3), "Slot_BuyTank"));
    EXPECT_FALSE(Shows(Card(3), "Name"));
    EXPECT_FALSE(Shows(Card(3), "Image"));
    EXPECT_TRUE(Shows(Card(4), "Slot_BuySlot"));
    EXPECT_EQ(Text(View(KELWindow::PanelTop, "Balances/Silver"), "Value"), "100 000");
    EXPECT_EQ(Text(View(KELWindow::PanelTop, "User"), "Vehicle"), "4");

    // The last chosen one stays in view.
    EXPECT_EQ(Strip().ScrollTo(0), 0);
    EXPECT_EQ(Strip().ScrollTo(2), 0);
    EXPECT_EQ(Strip().ScrollTo(4), 1);

    // Where ammunition is bought, only cars are listed.
    KELGUI::Event(KELEvent::ShopTab, {ConsumableSlotType::Ammunition});
    // The five entries less the free place and the one for sale leave three.
    EXPECT_EQ(Strip().Items().size(), 3u);
    // Only the event is sent and nothing is bought, so the full list comes back with 5 entries and
    // not 6.
    KELGUI::Event(KELEvent::SlotBought);
    EXPECT_EQ(Strip().Items().size(), 5u);
}

TEST_F(HangarRoadTest, EscAsksBeforeTheGameEnds)
{
    StartServer();
    StartGame();
    EnterHangar();
    Press(Key::Esc);
    // Has to stop the test on failure: if no box had opened, the last check, that there is none,
    // would pass by itself.
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox));
    Run(0.5);
    Press(Key::Esc);
    EXPECT_TRUE(RunUntil([] { return !KELGUI::WindowExists(KELWindow::MessageBox); }, 1));
}

TEST_F(HangarRoadTest, WhoAgreesMayGoOn)
{
    StartServer();
    StartGame();
    EnterHangar();
    KELGUI::Show({KELWindow::License});
    Run(0.5);
    EXPECT_FALSE(View(KELWindow::License, "Ticket/Accept").IsEnabled());
    // Clicked although it is disabled: the window has to stay, which shows that the state blocks
    // the click and isn't mere looks.
    Click(View(KELWindow::License, "Ticket/Accept"));
    EXPECT_TRUE(KELGUI::WindowExists(KELWindow::License));

    Run(0.3);
    Click(View(KELWindow::License, "Ticket/Tick"));
    Run(0.3);
    Click(View(KELWindow::License, "Ticket/Accept"));
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::License));
}

/// The bundles are there from the last time, but nobody knows the player.
TEST_F(HangarRoadTest, WaitsForAServerThatComesBack)
{
    StartServer();
    StartGame();
    EnterHangar();
    StopServer();
    Click(Card(1));
    EXPECT_EQ(SelectedCar(), 2) << "cars can be looked at all the same";

    // Both messages are announced before StartGame, as it is the start without a server that
    // brings them about.
    Expect("Linux?");   // the list of bundles
    Expect("connect to server");   // the player's options
    StartGame();
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox));
    Run(0.5);
    EXPECT_EQ(Text(View(KELWindow::MessageBox, "Main"), "Message"), "Try again?");

    // The server must be up again before the click on Accept, which makes the game try once more.
    StartServer();
    Click(View(KELWindow::MessageBox, "Main/Accept"));
    EnterHangar();
    // Car 2 was picked while the server was down, and the choice still holds after the restart.
    EXPECT_EQ(SelectedCar(), 2);
}

TEST_F(HangarRoadTest, ContentThatIsAskedForAndMissingIsAnError)
{
    StartServer();
    StartGame();
    EnterHangar();
    for (const char* line :
        {"Can't find widget with name Nothing", "Missing text UI_Nothing", "Missing sprite nothing"})
        Expect(line);
    // The widget decides how its value is read: there is no widget of the first name, "Name" takes
    // the key of a text, and "Image" the name of a sprite. Each call causes one of the lines
    // announced above, in the same order.
    Card(0).SetWidget("Nothing", 1);
    Card(0).SetWidget("Name", "UI_Nothing");
    Card(0).SetWidget("Image", "nothing");
}

TEST_F(HangarRoadTest, ClientAndServerShareOneClock)
{
    StartServer();
    StartGame();
    EnterHangar();
    const int64_t before = Now();
    Later(Week);
    // The margin of 2 leaves room for the time that passes while the test runs.
    EXPECT_NEAR(Now(), before + Week, 2);
    EXPECT_NEAR(GameData::CorrectedCurrentTimeStamp(), Now(), 2);

    // The client takes the time from the server again.
    StartGame();
    EnterHangar();
    EXPECT_NEAR(GameData::CorrectedCurrentTimeStamp(), Now(), 2);
}

/// Whoever hosts has a small computer that got its time during play.
TEST_F(HangarRoadTest, ARunningGameGoesOnThoughTheServersClockLeaps)
{
    // Starts at 0, so both clocks agree until the leap. Atomic, because the server's clock reads
    // it while the test may be writing.
    const auto leap = std::make_shared<std::atomic<int64_t>>();   // outlives the server
    serverOptions.Clock = [=, this] { return Now() + *leap; };
    StartServer();
    StartGame();
    EnterHangar();
    IProfile& profile = *Services::Project().Get<IProfile>();
    profile.Event(Message::DataRequest,
        {DataType::Server, DataKey::BuyVip, OrderedMap<std::string, std::string>{{"productCode", "vip_month"}}});
    ASSERT_TRUE(RunUntil([&] { return profile.IsVip(); }));
    // The end is kept by the test's own clock, which doesn't leap; VIPTime is what remains.
    const int64_t end = Now() + profile.VIPTime();

    *leap = 10 * Day;
    for (int minute = 0; minute < 12; ++minute)
    {
        Later(Minute);
        // The client is never told of the leap directly. It can only learn the new time from its
        // exchanges with the server, and each round gives it an occasion.
        profile.SaveToServer({});
        Run(1);
    }
    EXPECT_NEAR(GameData::CorrectedCurrentTimeStamp(), Now() + *leap, 5);
    // The leap uses up VIP time. If 30 days were left at the purchase, about 20 days less the 12
    // minutes played remain.
    EXPECT_NEAR(profile.VIPTime(), end - Now() - *leap, 5);
}
