/*
 * Checks which windows each page opens, in the hangar, in battle, in the tutorial and on a touch
 * screen, and who has the controls meanwhile. The fixture gives every window a bare template and
 * fakes the players, the unit and the services. Tests load a level, lay out a page or send events,
 * let time pass for windows to open and close, and compare Seen with a list of names. The order
 * matters: the level and the state of the units have to be set before the page is laid out.
 */
#include "game/ui/framework/pages/NIMBOManager.h"

#include "engine/base/objects/Creatable.h"
#include "engine/input/InputPlayer.h"
#include "engine/input/Keyboard.h"
#include "game/interfaces/ui/IUIStatistics.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/ui/framework/core/KeyRules.h"
#include "game/ui/framework/core/VNController.h"
#include "tests/fakes/FakeMapEntity.h"
#include "tests/fakes/FakePlayerListInfo.h"
#include "tests/fakes/FakeUIPlayer.h"
#include "tests/fakes/FakeUnitBehaviour.h"
#include "tests/game/ui/UITest.h"

using namespace engine;
using namespace KV;

namespace
{
/// A window that takes from the driver what the test says.
class FakeTaker final : public VNController, public virtual ITakesControls
{
public:
    // Hands back whatever the test has set last, so one open window can stand for each kind of
    // demand.
    Controls WantedControls() const override { return Wanted; }
    // Shared by the three kinds of window made from this class, and it outlives a test. The
    // fixture therefore sets it back to Car in its constructor.
    static inline Controls Wanted = Controls::Car;
};
ENGINE_CLASS(FakeTaker)
}

/// Every window has an empty template.
class NIMBOManagerTest : public UITest
{
protected:
    NIMBOManagerTest()
    {
        managerFields = R"("persistentWindows": ["PanelBot", "PanelTop", "Locker"], "dataTemplate": "Data")";
        // Unlocked by the first battle that isn't a tutorial.
        managerFields += R"(, "lockedWindows": ["BattleMiniMap"])";
        Write("resources/Data.object.json", "{}");
        // Opening and closing take 0.05 each, which is why the tests let 0.1 or more pass between
        // a change of page and a look at Seen.
        for (KELWindow window : Members<KELWindow>())
            Window(window, R"("VNController": {})",
                R"("sets": { "Open": { "items": [{ "time": 0.05 }] }, "Close": { "items": [{ "time": 0.05 }] } })");
        // These three are written a second time, with FakeTaker as their controller and without
        // the Open and Close sets.
        for (KELWindow window : {KELWindow::BattleChat, KELWindow::UnitSelection, KELWindow::BattleTutorialTask})
            Window(window, R"("FakeTaker": {})");
        FakeTaker::Wanted = Controls::Car;
        mainData->playerListInfo = players;
        players->myPlayer = me;
        ui->AddSubscriber(*services);
    }

    // Announces the level without choosing a page. ToHangar and ToBattle do both, in this order.
    void Load(MapType type)
    {
        KELGUI::Event(KELEvent::LevelLoaded, {New<FakeMapEntity>(type), false});
        Frame();
    }
    void ToHangar()
    {
        Load(MapType::Hangar);
        NIMBOManager::Layout(VNPage::Hangar);
        Frame();
    }
    // The unit is set before Layout, because the battle page opens nothing while there is none.
    // The method can be called again in the same test to get from no unit to one.
    void ToBattle(bool withUnit = true)
    {
        Load(MapType::Battle);
        mainData->hasAliveUnits = withUnit;
        me->currentUnit = withUnit ? unit : nullptr;
        NIMBOManager::Layout(VNPage::Battle);
        Frame();
    }
    // The values start with a window or a page. A window followed by true is opened without
    // waiting for its turn.
    void Request(const ValueList& values) { KELGUI::Event(KELEvent::LayoutRequest, values); }

    /// Returns the open and visible windows, in the order of their ids.
    std::string Seen() const
    {
        std::vector<std::string> names;
        // A window can exist and still be hidden, so its view must be enabled and its object
        // active too. The order of the ids makes the result independent of the order in which
        // windows were opened.
        for (KELWindow window : ValuesUnsigned<KELWindow>())
            if (KELGUI::WindowExists(window) && KELGUI::GetWindowController(window)->View().IsEnabled() &&
                KELGUI::GetWindowController(window)->Here().IsActive())
                names.push_back(NameOf(window));
        return Join(names, " ");
    }

    Ref<FakeListener> services = New<FakeListener>();   // receives the messages that the UI sends
    Ref<FakePlayerListInfo> players = New<FakePlayerListInfo>();
    Ref<FakeUIPlayer> me = New<FakeUIPlayer>();
    Ref<FakeUnitBehaviour> unit = New<FakeUnitBehaviour>();
};

TEST_F(NIMBOManagerTest, PagesAreSetsOfWindows)
{
    struct Case
    {
        VNPage page;
        const char* seen;
        const char* afterBack;
    };
    const char* hangar = "PanelBot PanelTop Equipment Hangar";
    const Case cases[] = {
        {VNPage::Shop, "PanelBot PanelTop Shop", hangar},
        {VNPage::Tree, "PanelBot PanelTop Hangar Background TavroTree", hangar},
        {VNPage::MatchMaker, "PanelBot PanelTop Background MatchMaker", hangar},
        {VNPage::Settings, "PanelBot PanelTop Settings Background", hangar},
        {VNPage::Tasks, "PanelBot PanelTop Equipment Hangar Background Tasks", hangar},
        {VNPage::Kit, "PanelBot PanelTop Equipment Hangar Kit", hangar},
        {VNPage::Rating, "PanelBot PanelTop Rating", hangar},
        {VNPage::Chat, "PanelBot PanelTop Background Chat", hangar},
        {VNPage::Clan, "PanelBot PanelTop Clans", hangar},
        {VNPage::Ranks, "PanelBot PanelTop Background Ranks", hangar},
        {VNPage::Stat, "PanelBot PanelTop StatPlayer", hangar},
        {VNPage::Social, "PanelBot PanelTop Equipment Hangar Social Background", "PanelBot PanelTop Equipment Hangar"},
    };
    ToHangar();
    for (const Case& test : cases)
    {
        // Each round goes through the hangar first, which makes it the page that NavigateBack
        // returns to.
        NIMBOManager::Layout(VNPage::Hangar);
        Run(0.1);
        NIMBOManager::Layout(test.page);
        Run(0.1);
        EXPECT_EQ(Seen(), test.seen) << NameOf(test.page);
        NIMBOManager::NavigateBack();
        Run(0.1);
        EXPECT_EQ(Seen(), test.afterBack) << "back from " << NameOf(test.page);
    }
}

TEST_F(NIMBOManagerTest, ThePageEventTellsTheNewOneAndTheOldOne)
{
    ToHangar();
    // Listening starts after the hangar is laid out, so the single Page event counted at the end
    // is the one for Tasks.
    Listen();
    NIMBOManager::Layout(VNPage::Tasks, KELParams::New({7}));
    Ref<KELParams> told = KELParams::New(Last(KELEvent::Page));
    // The event carries the new page first and the old one last, together with the 7 that the
    // caller passed.
    EXPECT_EQ(told->Get<VNPage>(), VNPage::Tasks);
    EXPECT_EQ(told->GetLast<VNPage>(), VNPage::Hangar);
    EXPECT_EQ(told->Int(), 7);

    // A refused page leaves the current one in place and sends no event.
    NIMBOManager::Layout(VNPage::Crew);
    EXPECT_EQ(manager->Page(), VNPage::Tasks) << "no vehicle has one";
    EXPECT_EQ(Count(KELEvent::Page), 1);
}

TEST_F(NIMBOManagerTest, RequestsWaitUntilThePlayerIsDone)
{
    Load(MapType::Hangar);
    KELGUI::Event(KELEvent::LayoutRequest, {VNPage::Hangar});
    Listen();
    Request({KELWindow::DailyBonus});
    EXPECT_EQ(Seen().find("DailyBonus"), std::string::npos) << "the hangar is not complete";
    // The hangar completes in this time, and the request that was waiting for it opens its window.
    Run(0.2);
    EXPECT_EQ(Count(KELEvent::LayoutComplete), 1);
    Request({KELWindow::RankUp});
    EXPECT_EQ(Seen(), "PanelBot PanelTop Equipment Hangar DailyBonus") << "one after another";
    // Hiding the first window is what lets the next request go ahead.
    KELGUI::Hide({KELWindow::DailyBonus});
    Run(0.2);
    EXPECT_EQ(Seen(), "PanelBot PanelTop Equipment Hangar RankUp");
    Request({KELWindow::Notification, true});
    EXPECT_EQ(Seen(), "PanelBot PanelTop Equipment Hangar RankUp Notification") << "this one must not wait";
}

TEST_F(NIMBOManagerTest, ARequestThatOpensNothingHoldsUpNobody)
{
    Load(MapType::Hangar);
    NIMBOManager::Layout(VNPage::Hangar);
    // This request is done without a window of its own, so DailyBonus gets its turn. RankUp then
    // waits behind DailyBonus as usual.
    Request({KELWindow::AdvertisingModule});   // the services open its window
    Request({KELWindow::DailyBonus});
    Request({KELWindow::RankUp});
    Run(0.2);
    EXPECT_EQ(Seen(), "PanelBot PanelTop Equipment Hangar DailyBonus");
}

TEST_F(NIMBOManagerTest, ABattleShowsWhatThePlayerNeeds)
{
    const std::string driving =
        "BattleEquipment BattleScoreOfCommand BattleAmmunition BattleCenter BattleCaptureBases "
        "BattleTurretRotationIndicator BattleChat BattleConsumables BattleControls BattleIndicators BattleMiniMap "
        "BattleIndicatorCommands BattleChatMessage BattleDebuff WndBattleFeedbackHit BattleBinoculars";
    // Without a vehicle the windows that serve the driver go, such as the ammunition, the controls
    // and the binoculars. A watcher also loses the minimap and gets BattleSpectator.
    const std::string wrecked = "BattleScoreOfCommand BattleCenter BattleCaptureBases BattleChat BattleIndicators "
                                "BattleMiniMap BattleIndicatorCommands BattleChatMessage";
    const std::string watching = "BattleScoreOfCommand BattleCenter BattleCaptureBases BattleChat BattleIndicators "
                                 "BattleIndicatorCommands BattleChatMessage BattleSpectator";
    ToBattle(false);
    EXPECT_EQ(Seen(), "") << "there is no unit yet";
    ToBattle();
    EXPECT_EQ(Seen(), driving);

    Request({KELWindow::UnitSelection});
    // The unit selection takes the place of all the battle windows, and going back restores the
    // same set.
    Run(0.1);
    EXPECT_EQ(Seen(), "UnitSelection");
    NIMBOManager::NavigateBack();
    Run(0.1);
    EXPECT_EQ(Seen(), driving);
    // With nothing left to go back to in battle, this opens the settings. The services hear that
    // the unit is no longer controlled, and hear the opposite once the settings are left.
    NIMBOManager::NavigateBack();
    Run(0.1);
    EXPECT_EQ(Seen(), "Settings Background");
    EXPECT_FALSE(PickByValue<bool>(services->Last(Message::BattleUnitControl)));
    NIMBOManager::NavigateBack();
    Run(0.1);
    EXPECT_EQ(Seen(), driving);
    EXPECT_TRUE(PickByValue<bool>(services->Last(Message::BattleUnitControl)));

    // The units are gone before either event is sent, so it is the player's id in the event that
    // decides whether the windows change.
    mainData->hasAliveUnits = false;
    KELGUI::Event(KELEvent::UnitBattleDestroyed, {me->ID() + 1, 1});
    EXPECT_EQ(Seen(), driving) << "somebody else's";
    KELGUI::Event(KELEvent::UnitBattleDestroyed, {me->ID(), 1});
    Run(0.1);
    EXPECT_EQ(Seen(), wrecked);
    KELGUI::Event(KELEvent::Button, {ButtonKey::Spectator});
    Run(0.1);
    EXPECT_EQ(Seen(), watching);
}

TEST_F(NIMBOManagerTest, WhatIsOpenDecidesWhoHasTheControls)
{
    using enum KELWindow;
    EXPECT_EQ(WhoHasControls(), Controls::Windows) << "there is no battle";
    ToBattle();
    EXPECT_EQ(WhoHasControls(), Controls::Windows) << "it hasn't begun";
    // Opening and closing the unit selection makes the battle begin as far as the controls are
    // concerned. Without it the cases below would get Windows throughout.
    Request({UnitSelection});
    KELGUI::Kill({UnitSelection});

    struct Case
    {
        std::vector<KELWindow> open;
        Controls wanted;
        // The first is expected while driving and the second while watching.
        Controls controls, ofWatcher;
    };
    // With nothing open a driver has Car and a watcher Shared. A FakeTaker window that wants Car
    // changes neither, and one that wants more gets it. MessageBox and Settings give the controls
    // to the windows, even when the unit selection asks for Shared.
    const Case cases[] = {
        {{}, Controls::Car, Controls::Car, Controls::Shared},
        {{MessageBox}, Controls::Car, Controls::Windows, Controls::Windows},
        {{Settings}, Controls::Car, Controls::Windows, Controls::Windows},
        {{BattleChat}, Controls::Car, Controls::Car, Controls::Shared},
        {{BattleChat}, Controls::Windows, Controls::Windows, Controls::Windows},
        {{UnitSelection}, Controls::Windows, Controls::Windows, Controls::Windows},
        {{UnitSelection}, Controls::Shared, Controls::Shared, Controls::Shared},
        {{UnitSelection, MessageBox}, Controls::Shared, Controls::Windows, Controls::Windows},
        {{BattleTutorialTask}, Controls::Shared, Controls::Shared, Controls::Shared},
    };
    // Driving comes first, because nothing in this test ends the watching once it has begun.
    for (const bool isWatching : {false, true})
    {
        if (isWatching)
            KELGUI::Event(KELEvent::Button, {ButtonKey::Spectator});
        else
        {
            InputPlayer::Get().Feed("Cursor", 1);
            Frame();
            EXPECT_EQ(WhoHasControls(), Controls::Shared) << "Alt is held";
            // The key has to be let go before the cases, since the first one expects Car.
            InputPlayer::Get().Feed("Cursor", 0);
            Frame();
        }
        for (const Case& c : cases)
        {
            KELGUI::Show(c.open);
            // The wish changes while the window is already open, so WhoHasControls has to ask for
            // it at each call.
            FakeTaker::Wanted = c.wanted;
            EXPECT_EQ(WhoHasControls(), isWatching ? c.ofWatcher : c.controls) << testing::PrintToString(c.open);
            KELGUI::Kill(c.open);
        }
    }
    // The last case leaves Shared behind. Back at Car, the wish can't be the reason for the result
    // below.
    FakeTaker::Wanted = Controls::Car;
    // The end of the battle counts even after its window is killed, so the controls don't go back
    // to the driver.
    Request({EndBattle});
    KELGUI::Kill({EndBattle});
    EXPECT_EQ(WhoHasControls(), Controls::Windows) << "the hangar is loading";
}

TEST_F(NIMBOManagerTest, ATouchScreenHasControlsToTouch)
{
    // Both are set before the page is laid out, because they decide its windows. BattleConsumables
    // and BattleControls give way to the compact consumables, two joysticks, BattleShooting and
    // CruiseControl.
    input->isMobile = true;
    options->compactConsumables = true;
    ToBattle();
    EXPECT_EQ(Seen(),
        "BattleEquipment BattleScoreOfCommand BattleAmmunition BattleCenter BattleCaptureBases "
        "BattleTurretRotationIndicator BattleChat BattleIndicators BattleMiniMap BattleJoystick "
        "BattleIndicatorCommands BattleChatMessage BattleDebuff WndBattleConsumablesCompact BattleJoystickTurret "
        "WndBattleFeedbackHit BattleBinoculars BattleShooting CruiseControl");
}

TEST_F(NIMBOManagerTest, TheTutorialKeepsWindowsAway)
{
    // The steps of ToBattle are repeated here because that method loads a map of type Battle,
    // which would unlock the minimap.
    Load(MapType::Tutorial);
    mainData->hasAliveUnits = true;
    me->currentUnit = unit;
    NIMBOManager::Layout(VNPage::Battle);
    Frame();
    EXPECT_NE(Seen().find("BattleCenter"), std::string::npos);
    EXPECT_EQ(Seen().find("BattleMiniMap"), std::string::npos);
    // The event unlocks the window and shows it at once, without another layout or frame.
    KELGUI::Event(KELEvent::WndActivatedAlpha, {KELWindow::BattleMiniMap, true});
    EXPECT_NE(Seen().find("BattleMiniMap"), std::string::npos);
}

TEST_F(NIMBOManagerTest, BackFromTheHangarAsksWhetherToLeave)
{
    ToHangar();
    Listen();
    KELGUI::Event(KELEvent::LockUI, {true});
    NIMBOManager::NavigateBack();
    // The sum is 0 only if neither event was sent. The same call after unlocking brings up the
    // question about quitting.
    EXPECT_EQ(Count(KELEvent::MessageBox) + Count(KELEvent::BackNavigation), 0)
        << "nothing happens while all is locked";
    KELGUI::Event(KELEvent::LockUI, {false});
    NIMBOManager::NavigateBack();
    EXPECT_EQ(PickByValue<MessageBoxType>(Last(KELEvent::MessageBox)), MessageBoxType::Quit);
    EXPECT_TRUE(KELGUI::WindowExists(KELWindow::MessageBox));
}

class LanguageKeyTest : public NIMBOManagerTest, public testing::WithParamInterface<bool>
{
protected:
    // Set in the constructor and so before SetUp. The suite runs once with each value.
    LanguageKeyTest() { isDevelopment = GetParam(); }
};
INSTANTIATE_TEST_SUITE_P(, LanguageKeyTest, testing::Bool());

TEST_P(LanguageKeyTest, ActsInADevelopmentBuildAloneAndNotWhileTyping)
{
    Listen();
    // The count adds up over both rounds, so typing has to come first: it leaves 0, and the second
    // round brings a development build to 1. The other way round, the first press would still be
    // counted while typing.
    for (bool typing : {true, false})
    {
        Keyboard::WantText(typing);
        Keyboard::Set(Key::P, true);
        Frame();
        // The key is let go and a frame passes, so that the next round counts as a new press.
        Keyboard::Set(Key::P, false);
        Frame();
        EXPECT_EQ(Count(KELEvent::SettingsChanged), isDevelopment && !typing ? 1 : 0);
    }
}
