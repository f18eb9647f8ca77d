/*
 * Drives the interface manager and checks how it delivers events, opens and closes windows, reads
 * input and follows the screen size. A test first writes its templates with Window or Item, then
 * opens them with Open or Show. Listen has to come before the action whose events Count and Last
 * are asked about. Delayed events, closing animations and the removal of objects need time, so
 * Frame or Run stands between an action and the check of its result.
 */
#include "engine/base/objects/Creatable.h"
#include "engine/input/Pointer.h"
#include "engine/render/Screen.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/Canvas.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELKeys.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/core/KELResolutionParams.h"
#include "tests/game/ui/UITest.h"

using namespace engine;
using namespace KV;
using enum KV::KELWindow;

namespace
{
/// A subscriber that runs a function of the test for each event.
class Answering final : public Object, public virtual IKELEventHandler
{
public:
    explicit Answering(std::function<void(KELEvent, KELParams&)> answer) : m_answer(std::move(answer)) {}
    void KELEventHandler(KELEvent event, KELParams& param) override { m_answer(event, param); }

private:
    std::function<void(KELEvent, KELParams&)> m_answer;
};

class KELManagerTest : public UITest
{
protected:
    Ref<Answering> Subscribe(std::function<void(KELEvent, KELParams&)> answer)
    {
        auto made = New<Answering>(std::move(answer));
        KELManager::AddSubscriber(*made);
        return made;
    }

    // What the callbacks of a test append, in the order in which they are called.
    std::string order;
};

// Events

TEST_F(KELManagerTest, ADeliveryGoesToWhoWasThereWhenItBegan)
{
    Ref<Answering> second, late;
    // During the first delivery this removes second and adds late, yet second still hears it and
    // late doesn't: "12". The next delivery follows the new list: "13". The check of late makes
    // the change happen once.
    Ref<Answering> first = Subscribe([&](KELEvent event, KELParams&) {
        order += "1";
        if (!late)
        {
            KELManager::RemoveSubscriber(*second);
            late = Subscribe([&](KELEvent, KELParams&) { order += "3"; });
        }
    });
    second = Subscribe([&](KELEvent, KELParams&) { order += "2"; });
    // Subscribing the same object again has no effect: 2 appears once in the result, and one
    // removal was enough.
    KELManager::AddSubscriber(*second);

    KELGUI::Event(KELEvent::BackNavigation);
    KELGUI::Event(KELEvent::BackNavigation);
    EXPECT_EQ(order, "1213");
}

TEST_F(KELManagerTest, ANestedEventIsDeliveredBeforeTheOuterOneContinues)
{
    // The inner event is sent while Preview is still on its way, so second hears BackNavigation
    // before the Preview that caused it.
    Ref<Answering> first = Subscribe([&](KELEvent event, KELParams&) {
        if (event == KELEvent::Preview)
            KELGUI::Event(KELEvent::BackNavigation);
    });
    Ref<Answering> second = Subscribe([&](KELEvent event, KELParams&) { order += NameOf(event) + " "; });
    KELGUI::Event(KELEvent::Preview, {true});
    EXPECT_EQ(order, "BackNavigation Preview ");
}

TEST_F(KELManagerTest, AnEventThatIsAnsweredWithItselfEnds)
{
    // Each delivery sends the same event again. The manager has to end this with an exception, or
    // the calls would nest until the stack is full.
    Ref<Answering> echo = Subscribe([](KELEvent event, KELParams& param) { KELGUI::Event(event, param); });
    EXPECT_THROW(KELGUI::Event(KELEvent::BackNavigation), std::runtime_error);
}

TEST_F(KELManagerTest, DelayedEventsComeInGameTimeTheLatestFirst)
{
    Listen();
    KELGUI::Event(KELEvent::DeBuffAccept, {1}, 0.5f);
    KELGUI::Event(KELEvent::DeBuffAccept, {2}, 0.5f);
    // The delay counts in game time, so a second that passes at scale 0 brings the events no
    // closer.
    Time().Scale = 0;
    Run(1);
    EXPECT_EQ(Count(KELEvent::DeBuffAccept), 0);

    Time().Scale = 1;
    // After 0.45 s neither event is due; 0.1 s later both are past their 0.5 s.
    Run(0.45);
    EXPECT_EQ(Count(KELEvent::DeBuffAccept), 0);
    Run(0.1);
    EXPECT_EQ(Count(KELEvent::DeBuffAccept), 2);
    // {2} was sent later but comes first, which leaves {1} as the last one heard.
    EXPECT_EQ(Last(KELEvent::DeBuffAccept), ValueList{1});
}

TEST_F(KELManagerTest, TicksComeAtTheirOwnRates)
{
    std::map<KELUpdateType, int> ticks;
    KELManager::OnUpdateEvent().Add(&*manager, [&](KELUpdateType type) { ++ticks[type]; });
    Run(4.9);
    EXPECT_EQ(ticks[KELUpdateType::Sec5], 0);
    // Makes 10.1 s in all: two ticks of 5 s, ten of 1 s and twenty of 0.5 s. The shortest interval
    // fits in about 202 times, which is why its check has a tolerance.
    Run(5.2);
    using enum KELUpdateType;
    EXPECT_EQ(ticks[Sec5], 2);
    EXPECT_EQ(ticks[Sec1], 10);
    EXPECT_EQ(ticks[Micro500], 20);
    EXPECT_NEAR(ticks[Micro50], 200, 3);
}

// Windows

TEST_F(KELManagerTest, AWindowThatIsShownAgainWhileItClosesIsANewOne)
{
    // The closing animation of 0.3 s keeps the old object alive for a while after the window
    // counts as closed.
    Window(Shop, "", R"("sets": { "Close": { "items": [{ "type": "Alpha", "newValue": [0], "time": 0.3 }] } })");
    Ref<KELController> old = Open(Shop);
    Listen();
    EXPECT_FALSE(KELGUI::Show(Shop, {}));
    // The window is named twice but closes once, as the single WindowClosed shows.
    KELGUI::Hide({Shop, Shop});
    EXPECT_FALSE(KELGUI::WindowExists(Shop));
    EXPECT_EQ(Count(KELEvent::WindowClosed), 1);

    EXPECT_TRUE(KELGUI::Show(Shop, {}));
    EXPECT_NE(KELGUI::GetWindowController(Shop), old);
    // The old window is still fading out beside the new one. It goes after its 0.3 s and must not
    // take the new one with it.
    EXPECT_EQ(OpenObjects(), 2);
    Run(0.4);
    EXPECT_EQ(OpenObjects(), 1);
    EXPECT_FALSE(old);
    EXPECT_TRUE(KELGUI::WindowExists(Shop));
}

TEST_F(KELManagerTest, AnInactiveWindowClosesToo)
{
    Window(Social, "", R"("sets": { "Close": { "items": [{ "type": "Alpha", "newValue": [0], "time": 0.3 }] } })");
    Open(Social)->Here().SetActive(false);
    KELGUI::Hide({Social});
    // One frame is far shorter than the 0.3 s of the Close set, so an inactive window has to go
    // without playing it.
    Frame();
    EXPECT_EQ(OpenObjects(), 0);
}

TEST_F(KELManagerTest, ATemplateOfAnotherOpenWindowLeavesNothing)
{
    Window(Shop, "");
    // The template of Stat says that it is Shop, which is already open. Show has to refuse it,
    // send no WindowOpened and remove the object it created.
    Write("resources/UI/Windows/Stat.object.json", R"({ "KELView": { "type": "Window", "window": "Shop" } })");
    Open(Shop);
    Listen();
    EXPECT_FALSE(KELGUI::Show(Stat, {}));
    Frame();
    EXPECT_EQ(Count(KELEvent::WindowOpened), 0);
    EXPECT_EQ(OpenObjects(), 1);
}

class KELManagerPersistentTest : public KELManagerTest
{
protected:
    KELManagerPersistentTest() { managerFields = R"("persistentWindows": ["Locker"])"; }
};

TEST_F(KELManagerPersistentTest, PersistentWindowsStayUnlessTheyAreMeant)
{
    for (KELWindow window : {Locker, Shop, Hangar, PanelTop})
        Window(window, "");
    manager->KELManager::Show({Locker, Shop, Hangar});
    Ref<KELController> hangar = KELGUI::GetWindowController(Hangar);

    // Shop closes and PanelTop, which wasn't open, is opened. Hangar keeps its controller, so it
    // isn't closed and opened again. Locker stays although it isn't named.
    manager->HideAllButShow({Hangar, PanelTop});
    EXPECT_FALSE(KELGUI::WindowExists(Shop));
    EXPECT_TRUE(KELGUI::WindowExists(Locker));
    EXPECT_TRUE(KELGUI::WindowExists(PanelTop));
    EXPECT_EQ(KELGUI::GetWindowController(Hangar), hangar);

    // Even an empty list spares the persistent window; it takes HidePersistent to close it.
    manager->HideAllBut({});
    EXPECT_TRUE(KELGUI::WindowExists(Locker));
    manager->HidePersistent();
    EXPECT_FALSE(KELGUI::WindowExists(Locker));
}

TEST_F(KELManagerTest, KnowsTheWindowOfEachItem)
{
    Window(Shop, "");
    Window(Hangar, "");
    Item(KELItem::Button, "", R"("index": 2)");
    Ref<KELController> shop = Open(Shop), hangar = Open(Hangar);
    // The button lies two levels below Hangar, so its window has to be found through its parents.
    Ref<KELController> button = hangar->AddChild(KELItem::Button)->AddChild(KELItem::Button);
    Ref<KELController> outside = manager->AddChild(KELItem::Button);

    EXPECT_EQ(KELGUI::GetWindow(*button), Hangar);
    EXPECT_EQ(KELGUI::GetWindow(*outside), None);
    // All three buttons have index 2. The outer one in the window is found, not its child or the
    // one outside of the windows.
    EXPECT_EQ(KELGUI::GetController(KELItem::Button, 2), button->Parent());
    EXPECT_EQ(KELGUI::GetWindowSiblingIndex(Shop), 0);
    // Moving Shop from 0 to 1 shifts Hangar down to 0. A window that isn't open has the index -1.
    KELGUI::SetWindowSiblingIndex(Shop, 1);
    EXPECT_EQ(KELGUI::GetWindowSiblingIndex(Hangar), 0);
    EXPECT_EQ(KELGUI::GetWindowSiblingIndex(Stat), -1);
}

// Input

TEST_F(KELManagerTest, AKeyCountsOnceUntilItsReleaseOrTheCentre)
{
    KELManager::OnInputEvent().Add(&*manager, [&](KELKeys key) { order += NameOf(key) + " "; });
    using enum KELKeys;
    // The second Up is ignored because the key is still down. Center reports nothing itself but
    // lets Up count again, as the release does later. Esc is not let go by Center, so its second
    // press is missing from the result.
    for (auto [key, down] : {std::pair{Up, true}, {Up, true}, {Center, true}, {Up, true}, {Up, false}, {Up, true},
             {Esc, true}, {Center, true}, {Esc, true}})
        KELGUI::Input(key, down);
    EXPECT_EQ(order, "Up Up Up Esc ");
}

TEST_F(KELManagerTest, HeldButtonsTellWhereTheyWentDown)
{
    std::vector<KELMouseInput> last;
    int count = 0;
    KELManager::OnMouseEvent().Add(&*manager, [&](const std::vector<KELMouseInput>& input) {
        last = input;
        ++count;
    });
    Pointer::MoveTo({10, 10});
    Pointer::Set(1, true);
    Frame();
    Pointer::MoveTo({50, 20});
    Pointer::Set(0, true);
    Frame();
    Pointer::Set(0, false);
    Pointer::Set(1, false);
    Run(0.1);
    // One call for each of the two frames with a button down, and none once both are released.
    EXPECT_EQ(count, 2);
    ASSERT_EQ(last.size(), 2u);
    // The list is sorted by button, not by the time of pressing: button 1 went down first but
    // comes second.
    EXPECT_EQ(last[0].button, 0);
    // The start stays where the button went down while current follows the pointer.
    EXPECT_EQ(last[1].start, Vec2({10, 10}));
    EXPECT_EQ(last[1].current, Vec2({50, 20}));
}

TEST_F(KELManagerTest, DebugToolsDescribeTheViews)
{
    // Views of the interface itself may exist already, so the test compares with this count
    // instead of zero.
    const int before = KELView::NumViewCurrent();
    Window(KELWindow::Ranks, "", R"("index": 7)");
    const std::string text = KELTools::ToStringF(Ref<Component>(Open(KELWindow::Ranks)->View()));
    EXPECT_TRUE(text.starts_with("KV::KELView\n{")) << text;
    EXPECT_NE(text.find("\n   window: Ranks\n   item: None\n   index: 7\n"), std::string::npos) << text;
    EXPECT_EQ(KELView::NumViewCurrent(), before + 1);
    KELGUI::Kill({KELWindow::Ranks});
    Frame();
    EXPECT_EQ(KELView::NumViewCurrent(), before);
}

TEST_F(KELManagerTest, ASecondInterfaceGoesAway)
{
    // The project already runs one interface. The second has to destroy itself within a frame and
    // leave the manager in place.
    Ref<SceneObject> second = Services::Project().Create("Root");
    Frame();
    EXPECT_FALSE(second);
    EXPECT_EQ(KELGUI::Manager(), manager);
}

TEST_F(KELManagerTest, FollowsTheSizeOfTheScreen)
{
    Listen();
    Screen::SetSize({2340, 1080});
    Frame();
    EXPECT_EQ(Count(KELEvent::ResolutionChanged), 1);
    EXPECT_EQ(ui->canvas->Size(), Vec2({2340, 1080}));
    EXPECT_EQ(KELGUI::ResolutionParameters()->ActiveWidth(), 2340);
    Screen::SetSize({1440, 1080});
    Frame();
    // The screen is narrower than the design, so the canvas keeps the width of 1920 and grows in
    // height: 1080 * 1920 / 1440 = 1440.
    EXPECT_EQ(ui->canvas->Size(), Vec2({1920, 1440}));
    EXPECT_EQ(KELGUI::ResolutionParameters()->ActiveHeight(), 1440);
}

TEST(KELResolutionParamsTest, ComparesTheScreenWithTheDesign)
{
    struct Case
    {
        Vec2 screen;
        bool isNarrower, isWider;
        int difference, fitInHeight;
    };
    // The difference is the width at the design's height, less 1920: 1440 - 1920 = -480, and for
    // 960 x 540 it is 960 * 2 - 1920 = 0. fitInHeight is the height of a 16:9 area that fits into
    // the screen: 1440 * 9 / 16 = 810.
    for (const Case& c : {Case{{1440, 1080}, true, false, -480, 810}, {{2340, 1080}, false, true, 420, 1080},
             {{960, 540}, false, false, 0, 540}})
    {
        KELResolutionParams params(c.screen, {1920, 1080});
        EXPECT_EQ(params.clampedX, c.isNarrower) << c.screen;
        EXPECT_EQ(params.clampedY, c.isWider) << c.screen;
        EXPECT_EQ(params.difference, c.difference) << c.screen;
        EXPECT_EQ(params.fitInHeight, c.fitInHeight) << c.screen;
    }
}
}
