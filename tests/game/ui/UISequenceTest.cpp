/*
 * Plays 300 random steps on the interface for each seed and then checks that it can still be
 * brought back to rest. Step draws an action and its target from `chance`, while Meddler adds
 * further steps from inside the delivery of window events. At the end the time scale and the lock
 * are reset and the windows are hidden. No window may be left, no animation may block, and the
 * shop must open normally again.
 */
#include "engine/base/maths/Random.h"
#include "engine/scene/World.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/interfaces/ui/KELWindow.h"
#include "tests/game/ui/UITest.h"

using namespace engine;
using namespace KV;

namespace
{
// Random steps choose from this list and the final Hide closes exactly the same windows, so a
// window that steps may open belongs here.
constexpr KELWindow windows[] = {KELWindow::Shop, KELWindow::Stat, KELWindow::Kit, KELWindow::Tasks, KELWindow::Locker};

/// Runs hundreds of random actions of players, services and windows.
class UISequenceTest : public UITest, public testing::WithParamInterface<int>
{
protected:
    /// Opens and closes other windows from inside the delivery of WindowOpened and WindowClosed.
    class Meddler final : public Object, public virtual IKELEventHandler
    {
    public:
        explicit Meddler(std::function<void()> meddle) : m_meddle(std::move(meddle)) {}
        void KELEventHandler(KELEvent event, KELParams&) override
        {
            // The callback can raise such events itself, so this handler may be entered again
            // before it returns.
            if (event == KELEvent::WindowOpened || event == KELEvent::WindowClosed || event == KELEvent::WindowInited)
                m_meddle();
        }

    private:
        std::function<void()> m_meddle;
    };

    // The templates differ on purpose: most of them animate eight events, with default, "Merge" or
    // "Break" superposition, while Tasks and Tab have no animations at all.
    UISequenceTest()
    {
        std::string fades;
        // The comma goes before every entry but the first, since JSON allows none after the last.
        for (const char* event : {"Open", "Close", "Enable", "Disable", "Select", "Click", "Kill", "Custom1"})
            fades += std::string(fades.empty() ? "" : ", ") + '"' + event +
                R"(": { "items": [{ "type": "Alpha", "newValue": [0.5], "time": 0.15 }] })";
        std::string sets = R"("sets": { )" + fades + " }";
        Window(KELWindow::Shop, "", sets);
        Window(KELWindow::Stat, "", sets + R"(, "superposition": "Merge", "isRadioGroup": true)");
        Window(KELWindow::Kit, "", sets + R"(, "superposition": "Break", "animationBlocksInputGlobal": true)");
        Window(KELWindow::Tasks, "");
        Window(KELWindow::Locker, R"("WndLocker": {})", sets);
        Item(KELItem::Button, "", sets + R"(, "isSwitch": true)");
        Item(KELItem::Tab, "", R"("superposition": "Merge", "enableOnStart": true, "clickOnStart": true)");
    }

    // The upper bound is exclusive: five windows give the indices 0 to 4.
    KELWindow AnyWindow() { return windows[chance.Range(0, int(std::size(windows)))]; }
    /// Returns a random view of the root, a window or an item, including closing and dying ones.
    Ref<KELView> AnyView()
    {
        // Hidden views count too, and the root's own view keeps the list from being empty when no
        // window is open.
        std::vector<Ref<KELView>> views = manager->Here().AllBelow<KELView>(Inactive::Include);
        return views[chance.Range(0, int(views.size()))];
    }
    void Step(int what);

    Random chance{uint64_t(GetParam())};
};

void UISequenceTest::Step(int what)
{
    // A view is drawn even for actions that don't use it. Adding, removing or reordering draws
    // changes the whole sequence that a seed stands for.
    Ref<KELView> view = AnyView();
    // The root only gets children. Switching it off, clicking it or animating it would hit the
    // whole interface.
    const bool isRoot = view->Type() == KELViewType::Root;
    switch (what)
    {
    case 0:
        return (void)KELGUI::Show(AnyWindow(), {1});
    case 1:
        // Both draws may give the same window, so a list with a duplicate is tried as well.
        return KELGUI::Hide({AnyWindow(), AnyWindow()});
    case 2:
        return KELGUI::Kill({AnyWindow()});
    case 3:
        return manager->EnableOrShow(AnyWindow());
    case 4:
        return manager->DisableWindow(AnyWindow());
    case 5:
        return manager->HideAllBut({AnyWindow()});
    case 6:
        // Locks or unlocks with even chance, after a delay of 0, 0.1 or 0.2 seconds.
        return KELGUI::Event(KELEvent::LockUI, {chance.Range(0, 2) == 1}, float(chance.Range(0, 3)) / 10);
    case 7:
        return KELGUI::Event(KELEvent::CeaseUI, {chance.Range(0, 2) == 1});
    case 8:
        return (void)view->Controller().AddChild(chance.Range(0, 2) ? KELItem::Button : KELItem::Tab);
    case 9:
        return isRoot ? void() : view->Here().SetActive(!view->Here().IsActive());
    case 10:
        return isRoot ? void() : view->Click();
    case 11:
        return isRoot ? void() : view->PlayAnimation(KELAnimationEvent(chance.Range(0, 20)));
    case 12:
        // The scale becomes 0, 1 or 2. At 0 the game's time stands still until a later step
        // changes it.
        Time().Scale = float(chance.Range(0, 3));
        return;
    case 13:
        return Run(chance.Range(0.f, 0.3f));
    // The test draws from 0 to 17, so 14 to 17 end up here and view events are four times as
    // frequent as any other action.
    default:
        return isRoot ? void() : view->Perform(KELViewEvent(chance.Range(0, 14)), chance.Range(0, 2) == 1);
    }
}

TEST_P(UISequenceTest, EverythingCanStillBeClosed)
{
    // Nested steps are limited to 0 to 7, so none of them runs frames or changes the time scale in
    // the middle of a delivery. The chance of one in five lets chains of nested steps die out.
    auto meddler = New<Meddler>([this] {
        if (chance.Range(0, 5) == 0)
            Step(chance.Range(0, 8));
    });
    KELManager::AddSubscriber(*meddler);
    for (int i = 0; i < 300; ++i)
        Step(chance.Range(0, 18));
    // From here on nothing may open windows again while they are being closed.
    KELManager::RemoveSubscriber(*meddler);

    // The last random scale may have been 0, which would stop the runs below. Half a second
    // outlasts the longest delay of 0.2, so no late lock can follow the unlocking.
    Time().Scale = 1;
    Run(0.5);   // delayed events
    KELGUI::Event(KELEvent::LockUI, {false});
    KELGUI::Hide({std::begin(windows), std::end(windows)});
    Run(3);
    for (KELWindow window : windows)
        EXPECT_FALSE(KELGUI::WindowExists(window)) << NameOf(window);
    EXPECT_FALSE(KELGUI::BlockingAnimationExists());
    for (const Ref<SceneObject>& left : manager->Here().Children())
        if (left->Get<KELView>()->Type() == KELViewType::Window)
            ADD_FAILURE() << left->Name << " is still there; active " << left->IsActive() << ", closing "
                          << left->Get<KELView>()->State().closing << ", dying " << left->Get<KELView>()->IsDying()
                          << ", animating " << left->Get<KELView>()->IsAnimating();

    Ref<KELController> again = Open(KELWindow::Shop);
    Run(0.3);
    EXPECT_TRUE(again && again->View().IsOpened() && again->View().IsEnabled());
}

// The end of the range is exclusive, so the seeds are 1 to 30.
INSTANTIATE_TEST_SUITE_P(Seeds, UISequenceTest, testing::Range(1, 31));
}
