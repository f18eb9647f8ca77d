/*
 * Checks the life of a controller and the events between parents and children by means of a
 * controller that writes down each hook it gets. The fixture puts that controller into the shop's
 * window and the button's item, so the tests open the shop, add children, cause something and
 * compare the notes in their order. The notes are shared by all controllers, and Taken() empties
 * them, so a test calls it first to drop what opening the shop has noted. Much of the work, such
 * as start, setup and opening, waits for the next frame.
 */
#include "game/ui/framework/core/KELController.h"
#include "engine/base/objects/Creatable.h"
#include "engine/widgets/LayoutRect.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "tests/game/ui/UITest.h"

using namespace engine;
using namespace KV;

namespace
{
using Notes = std::vector<std::string>;

/// Records each hook that is called, with its object's name.
class NotingController final : public KELController
{
public:
    // Static, because the controllers are created from resources and a test has no chance to hand
    // them a list of its own.
    static inline Global<Notes> notes;

    void OnAwake() override { Note("awake"); }
    void OnStart() override { Note("start"); }
    void OnSetup(KELParams& param) override
    {
        // The note is made before the exception, so a failed setup is in the notes too. "again"
        // marks a setup after the first one.
        Note("setup " + KELParams::New(param.GetParam())->ToString() + (WasSetup() ? " again" : ""));
        if (param.Contains<std::string>("fail"))
            throw std::runtime_error("no such vehicle");
    }
    void Init() override { Note("init"); }
    void OnViewHover(float time) override { Note("hover " + ToText(time)); }
    void OnViewOpen() override { Note("open"); }
    void OnViewClick(const KELViewEventArgs&) override { Note("click"); }
    void OnViewSelect(const KELViewEventArgs&) override { Note("select"); }
    void OnChildClick(const KELViewEventArgs& e) override { Note("child click " + std::to_string(e.Index())); }
    void OnChildSelect(const KELViewEventArgs&, bool) override { Note("child select"); }
    void OnChildDestroy(const KELViewEventArgs&) override { Note("child gone"); }
    void UpdateEventHandler(KELUpdateType type) override
    {
        // Ticks of other kinds are left out, so the notes hold one entry for each second.
        if (type == KELUpdateType::Sec1)
            Note("second");
    }

private:
    // The name is read at the moment of the call: a child that is given a name still notes "Button
    // awake", and only later "Buy start".
    void Note(const std::string& what) { notes->push_back(Here().Name + " " + what); }
};
ENGINE_CLASS(NotingController)

class KELControllerTest : public UITest
{
protected:
    KELControllerTest()
    {
        Window(KELWindow::Shop, R"("NotingController": {})");
        // Each button has the index 3 from the start, which the tests for events and for finding
        // children rely on.
        Item(KELItem::Button, R"("NotingController": {})", R"("index": 3)");
    }
    Notes Taken() { return std::exchange(*NotingController::notes, {}); }
};

TEST_F(KELControllerTest, EachHoverThresholdFiresOnceForEachHover)
{
    Ref<KELController> button = Open(KELWindow::Shop)->AddChild(KELItem::Button);
    Frame();
    button->IgnoreEvents().clear();
    button->HoverTimes().Set(0.25f, true);
    button->HoverTimes().Set(0.5f, true);
    Taken();
    // A hover of 1 s passes both thresholds, one of 0.4 s only the first. The 0.25 has to come
    // again in the second hover, so leaving the button resets what has fired.
    for (double seconds : {1.0, 0.4})
    {
        button->View().PointerEntered();
        Run(seconds);
        button->View().PointerLeft();
    }
    EXPECT_EQ(Taken(), Notes({"Button hover 0.25", "Button hover 0.5", "Button hover 0.25"}));
}

TEST_F(KELControllerTest, AddChildrenSpreadsOverFrames)
{
    Ref<KELController> shop = Open(KELWindow::Shop);
    // Each child is given the count at its creation, which already includes it, so the indices are
    // 1, 2 and 3. The first is made at once and the others in later frames.
    shop->AddChildren(3, KELItem::Button, [&](KELController& child) { child.View().SetIndex(shop->Count()); });
    EXPECT_EQ(shop->Count(), 1);
    Run(0.1);
    ASSERT_EQ(shop->Count(), 3);
    EXPECT_EQ(manager->FindController(KELItem::Button, 2), shop->Children()[1]);
    EXPECT_FALSE(manager->FindController(KELItem::Button, 4));
}

TEST_F(KELControllerTest, CollectsItsSetupUntilItStarts)
{
    Ref<KELController> shop = Open(KELWindow::Shop);
    Taken();
    Ref<KELController> button = shop->AddChild(KELItem::Button, nullptr, "Buy");
    // Both calls come before the button's first frame, so they are gathered and delivered as one
    // setup with the values 1 and "two". The third comes after the start and is delivered at once
    // by itself.
    button->Setup({1});
    button->Setup({"two"});
    EXPECT_EQ(Taken(), Notes({"Button awake"}));

    Frame();
    button->Setup({3});
    EXPECT_EQ(Taken(),
        Notes({"Buy start", "Buy setup Param: {id=''; List(2): { 1 two}}", "Buy init", "Buy open",
            "Buy setup Param: {id=''; List(1): { 3}} again"}));
}

TEST_F(KELControllerTest, StartsInSpiteOfABadSetup)
{
    // Listening starts before the shop opens, or its WindowInited event would be missed.
    Listen();
    Expect("Shop: some exception on Setup");
    Ref<KELController> shop = Open(KELWindow::Shop, {"fail"});
    // The exception is logged and the start goes on, so the window still ends up open.
    EXPECT_EQ(Taken().back(), "Shop open");
    EXPECT_TRUE(shop->View().IsOpened());
    EXPECT_EQ(Last(KELEvent::WindowInited), ValueList({KELWindow::Shop}));
}

TEST_F(KELControllerTest, OnlyClicksClimbToTheRoot)
{
    Ref<KELController> shop = Open(KELWindow::Shop);
    Ref<KELController> panel = shop->AddChild(KELItem::Button, nullptr, "Panel");
    Ref<KELController> button = panel->AddChild(KELItem::Button, nullptr, "Buy");
    int clicksAtRoot = 0, selectionsAtRoot = 0;
    KELManager::OnUIEvent().Add(&*shop, [&](const KELViewEventArgs& e) {
        // The comparison adds 1 or 0, so each counter counts its own kind of event only.
        clicksAtRoot += e.viewEvent == KELViewEvent::Click;
        selectionsAtRoot += e.viewEvent == KELViewEvent::Select;
    });
    Frame();
    Taken();

    // A click brings a selection after it, and both pass through all parents. But only the click
    // goes on from the root to the manager's listeners.
    button->View().Perform(KELViewEvent::Click);
    EXPECT_EQ(Taken(),
        Notes({"Buy click", "Panel child click 3", "Shop child click 3", "Buy select", "Panel child select",
            "Shop child select"}));
    EXPECT_EQ(clicksAtRoot, 1);
    EXPECT_EQ(selectionsAtRoot, 0);

    // Closing the panel to the events of its children also cuts off the shop above it, as events
    // climb one parent at a time.
    panel->EnableChildEvents(false);
    button->View().Perform(KELViewEvent::Click);
    EXPECT_EQ(Taken(), Notes({"Buy click"}));
}

TEST_F(KELControllerTest, FindsChildrenNearestFirst)
{
    Item(KELItem::Tab, "", R"("index": 7)");
    Ref<KELController> shop = Open(KELWindow::Shop);
    Ref<KELController> panel = shop->AddChild(KELItem::Tab);
    Ref<KELController> inner = panel->AddChild(KELItem::Button);
    Ref<KELController> outer = shop->AddChild(KELItem::Button);

    // The index −1 stands for any index. Both buttons match, and the shop's own child comes before
    // the one inside the panel.
    EXPECT_EQ(shop->GetChild(KELItem::Button, -1), outer);
    EXPECT_EQ(panel->GetChild(3), inner);
    EXPECT_EQ(shop->GetChild(KELItem::Button, 4), nullptr);
    // The order goes level by level: first the direct children, then those below them.
    EXPECT_EQ(shop->GetChildren(), std::vector({panel, outer, inner}));
    EXPECT_EQ(shop->FilterChildren(KELItem::None, 3), std::vector({outer, inner}));
    EXPECT_TRUE(shop->IsParentOf(*inner));
    // With false only direct children count, and inner belongs to the panel.
    EXPECT_FALSE(shop->IsParentOf(*inner, false));

    Frame();
    // Adopting also takes the child out of its former parent's list, so it never has two parents.
    shop->AdoptChild(*inner);
    EXPECT_TRUE(panel->Children().empty());
    inner->View().Kill();
    EXPECT_EQ(shop->Children(), std::vector({panel, outer}));   // it is unregistered before its object is destroyed
}

TEST_F(KELControllerTest, HearsTicksOnceHoweverOftenItAsks)
{
    Ref<KELController> shop = Open(KELWindow::Shop);
    Taken();
    shop->EnableUpdate(true);
    shop->EnableUpdate(true);
    // A little more than a second holds one tick. Had the second call registered the controller
    // twice, there would be two notes.
    Run(1.05);
    EXPECT_EQ(Taken(), Notes({"Shop second"}));
    shop->EnableUpdate(true, true);   // toggles it off
    Run(1.05);
    EXPECT_EQ(Taken(), Notes());
}

TEST_F(KELControllerTest, AnInitialPositionCountsFromTheMiddle)
{
    Item(KELItem::Map, R"("rect": { "anchor": "left", "size": [10, 10] })");
    Item(KELItem::Tab, R"("rect": { "size": [300, 40] })");
    Ref<KELController> row = Open(KELWindow::Shop)->AddChild(KELItem::Tab);
    Ref<KELController> child = row->AddChild(KELItem::Map);
    // With true, x is counted from the middle of the row: 0 − 300 / 2 = −150, while y stays as it
    // is. Without it the position is taken unchanged.
    child->SetPosition({0, 5, 0}, true);
    EXPECT_EQ(child->Rect().AnchoredPosition(), Vec2({-150, 5}));
    child->SetPosition({20, 5, 0});
    EXPECT_EQ(child->Rect().AnchoredPosition(), Vec2({20, 5}));
}
}
