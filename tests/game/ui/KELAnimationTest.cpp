/*
 * Plays sets of animation items on a window's widget and checks where it stands at chosen times,
 * and how often a set reports its end. Play() writes the window's resource from the given items,
 * opens it, listens for completion and starts the set; the tests then run the clock and read the
 * widget through plate. The counter completed goes on counting through a test, so a second Play()
 * adds to it. The last test copies a set and changes the copy, without running the clock.
 */
#include "engine/scene/World.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/OpacityGroup.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/views/KELWidget.h"
#include "tests/game/ui/UITest.h"

using namespace engine;
using namespace KV;

namespace
{
/// A window whose set Custom1 moves the widget "Plate", which stands at (10, 20) and is 50 × 50.
class KELAnimationTest : public UITest
{
protected:
    /// Opens the window and starts playing the set.
    KELView& Play(const std::string& items, const std::string& set = "", const std::string& view = "",
        KELWindow window = KELWindow::Shop)
    {
        // The extra texts are put behind a closing bracket or brace, so each one that is not empty
        // has to begin with a comma: set adds to Custom1, view to the view itself.
        Window(window,
            R"("children": [{ "name": "Plate", "rect": { "position": [10, 20], "size": [50, 50] }, "Image": {} }])",
            R"("sets": { "Custom1": { "items": [)" + items + "]" + set + " } }" + view);
        KELView& shop = Open(window)->View();
        // The listener is added before the set starts, because a set that cannot play completes
        // within PlayAnimation.
        shop.OnAnimationCompleted().Add(&shop, [this](KELController&, KELAnimationEvent) { ++completed; });
        shop.PlayAnimation(KELAnimationEvent::Custom1);
        plate = shop.GetWidget("Plate");
        return shop;
    }

    Ref<KELWidget> plate;
    int completed = 0;
};

TEST_F(KELAnimationTest, ChangesOfOnePropertyFollowOneAnother)
{
    // The delay of the second move counts from the end of the first. The first runs until 0.2 s,
    // the second from 0.4 to 0.6 s, so at 0.3 s the plate still rests at (100, 0). Being relative,
    // the second adds (0, 50) to that place. Items for other properties run beside them.
    Play(R"({ "type": "Move", "target": "Plate", "newValue": [100, 0], "time": 0.2 },
            { "type": "Move", "target": "Plate", "newValue": [0, 50], "relative": true, "delay": 0.2, "time": 0.2 },
            { "type": "Alpha", "target": "Plate", "newValue": [0.5], "time": 0.1 },
            { "type": "Size", "target": "Plate", "newValue": [70, 60], "time": 0.1 },
            { "type": "Color", "target": "Plate", "newValue": "amber", "delay": 0.1 })");
    Run(0.1);
    // Half of the time has passed, so x is about halfway from 10 to 100.
    EXPECT_NEAR(plate->Position().x, 55, 5);
    Run(0.2);
    EXPECT_EQ(plate->Position(), Vec3({100, 0, 0}));
    EXPECT_EQ(plate->Size(), Vec2({70, 60}));
    EXPECT_EQ(completed, 0);
    Run(0.35);
    EXPECT_EQ(plate->Position(), Vec3({100, 50, 0}));
    EXPECT_EQ(plate->Color(), Colour({0xF4 / 255.f, 0xAE / 255.f, 0x3D / 255.f, 1}));
    EXPECT_EQ(completed, 1);
}

TEST_F(KELAnimationTest, LoopsGoThereAndBack)
{
    // The time is for all loops together: 1.5 s for 3 loops gives 0.5 s each, so the plate is at
    // its goal after the first, back after the second and at its goal again after the third.
    Play(R"({ "type": "Move", "target": "Plate", "newValue": [100, 20], "time": 1.5, "loops": 3 })");
    std::vector<int> places;
    for (int i = 0; i < 3; ++i)
    {
        Run(0.5);
        places.push_back(int(plate->Position().x + 0.5f));
    }
    EXPECT_NEAR(places[0], 100, 4);
    EXPECT_NEAR(places[1], 10, 4);
    EXPECT_NEAR(places[2], 100, 4);
}

TEST_F(KELAnimationTest, DelaysGrowWithThePlaceInTheList)
{
    // The index 9 times 0.1 gives a delay of 0.9 s. The checks lie on both sides of it, at 0.86
    // and 0.94 s. The item names no target, so it fades the whole view.
    KELView& shop =
        Play(R"({ "type": "Alpha", "newValue": [0], "time": 0, "indexBasedDelay": 0.1 })", "", R"(, "index": 9)");
    OpacityGroup& group = *shop.Here().Get<OpacityGroup>();
    Run(0.86);
    EXPECT_EQ(group.Alpha(), 1);
    Run(0.08);
    EXPECT_EQ(group.Alpha(), 0);
}

TEST_F(KELAnimationTest, WhatCannotPlayEndsAtOnce)
{
    // Nobody waits in vain for such a set: one that is disabled and one whose target is missing
    // both report their end without a frame having run.
    Play(R"({ "type": "Move", "target": "Plate", "newValue": [9, 9], "time": 1 })", R"(, "enabled": false)");
    EXPECT_EQ(completed, 1);
    Play(R"({ "type": "Move", "target": "Nobody", "newValue": [9, 9], "time": 1 })", "", "", KELWindow::Stat);
    EXPECT_EQ(completed, 2);
}

TEST_F(KELAnimationTest, PauseCompletesTheSet)
{
    KELAnimation& set = *Play(R"({ "type": "Move", "target": "Plate", "newValue": [9, 8], "time": 5 })")
                             .GetSet(KELAnimationEvent::Custom1);
    EXPECT_EQ(set.MaxDuration(), 5);
    // Pausing doesn't hold the plate where it is but puts it at its goal and reports the end, 5 s
    // early.
    set.Pause();
    EXPECT_EQ(plate->Position(), Vec3({9, 8, 0}));
    EXPECT_EQ(completed, 1);
}

TEST_F(KELAnimationTest, APausedGameShowsTheEnd)
{
    // The scene's clock stands still, so neither the delay nor the time of the item could ever
    // pass. The set has to jump to its end instead.
    Time().Scale = 0;
    Play(R"({ "type": "Scale", "target": "Plate", "newValue": [2, 3], "time": 5, "delay": 1 })");
    Run(0.1);
    EXPECT_EQ(plate->Scale(), Vec3({2, 3, 1}));
    EXPECT_EQ(completed, 1);
}

TEST_F(KELAnimationTest, ChanceStaysBetweenStartAndGoal)
{
    // The goals are drawn at random, so one run would prove little.
    for (int i = 0; i < 20; ++i)
    {
        Play(R"({ "type": "Move", "target": "Plate", "newValue": [30, 60], "time": 0.01, "random": true },
                { "type": "Spin", "target": "Plate", "newValue": [0, 0, 30], "time": 0.01, "random": true,
                  "relative": true, "rNegative": true })");
        Run(0.1);
        // The rectangle reaches from the start (10, 20) to the goal (30, 60).
        EXPECT_TRUE(Rectangle({10, 20, 20, 40}).Contains({plate->Position().x, plate->Position().y}));
        // The turn may go either way, so the angle is measured as a difference from 0, by which
        // 350 degrees count as 10.
        EXPECT_LE(std::abs(AngleDifference(0, plate->Rotation().z)), 30);
        // The window is removed so that the next round starts from (10, 20) again.
        KELGUI::Kill({KELWindow::Shop});
        Frame();
    }
}

TEST_F(KELAnimationTest, OneThatBlocksInputKeepsClicksAway)
{
    Play(R"({ "type": "Alpha", "newValue": [0.5], "time": 0.2 })", "", R"(, "animationBlocksInputGlobal": true)");
    EXPECT_TRUE(KELGUI::BlockingAnimationExists());
    // Input has to be free again once the 0.2 s are over.
    Run(0.3);
    EXPECT_FALSE(KELGUI::BlockingAnimationExists());
}

TEST_F(KELAnimationTest, ACopyMovesTheWholeViewWhereAWidgetIsMissing)
{
    KELView& shop = Play(R"({ "type": "Move", "target": "Plate", "delay": 0.5, "time": 1 },
                            { "type": "Move", "target": "Plate", "time": 2 }, { "type": "Alpha", "time": 3 })");
    Window(KELWindow::Stat, "");
    KELAnimation& set = *shop.GetSet(KELAnimationEvent::Custom1);
    // The two moves follow one another, 0.5 + 1 + 2 = 3.5 s; the fade of 3 s runs beside them and
    // is shorter.
    EXPECT_EQ(set.TotalTime(), 3.5f);
    // This window has no widget "Plate", so the clone's items turn to the entire view. A clone for
    // the shop, which has one, keeps the target.
    KELAnimation copy = set.Clone(Open(KELWindow::Stat)->View());
    EXPECT_EQ(copy.Items()[0].target, "Entire");
    EXPECT_EQ(set.Clone(shop).Items()[0].target, "Plate");

    // Remove() returns the items that are left, of which the first is now the move of 2 s.
    EXPECT_EQ(copy.Remove(copy.Items()[0]).at(0).time, 2);
    EXPECT_EQ(set.Items().size(), 3u) << "a clone has its own items";
    // After Set() both have one list of items, so what is added to the copy appears in the
    // original as well.
    copy.Set(set);
    copy.Add({});
    EXPECT_EQ(set.Items().size(), 4u) << "Set shares them";
}
}
