/*
 * Checks that a press doesn't buy something that came under the pointer only a moment before. The
 * cases bring about such a change, let a measured time pass with Run, press without moving or
 * waiting any further, and then look at the balance. Where a later press is made at leisure, it
 * has to buy, which proves that the button was really hit.
 */
#include "engine/input/Pointer.h"
#include "engine/scene/SceneObject.h"
#include "game/core/values/Currency.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"
#include "tests/game/road/GarageRoadTest.h"
#include "tests/game/road/WithGamepad.h"

using namespace engine;
using namespace KV;

/// Presses that were aimed at what was there a moment earlier.
class MisaimedClicksTest : public GarageRoadTest
{
protected:
    /// Where the pointer is, and without waiting for anything.
    void PressNow()
    {
        // Each state gets a frame of its own; set and cleared within one frame, the press could go
        // unnoticed.
        Pointer::Set(0, true);
        Frame();
        Pointer::Set(0, false);
        Frame();
    }
};

TEST_F(MisaimedClicksTest, APressJustAfterALateAnswerDoesNotBuyWhatHasTakenTheButtonsPlace)
{
    constexpr double slowAnswer = 1.5, reaction = 0.3;   // s
    Begin();
    OpenShop("Upgrades");
    UseCard(0);
    Use(KELWindow::Shop, "Info/Buy");
    // Holds back the answer to the next click, so that the button changes its meaning long after
    // it was pressed.
    HoldServer(true);
    Click(View(KELWindow::Shop, "Info/Buy"));   // speeds the upgrade up
    Run(slowAnswer);
    HoldServer(false);
    ASSERT_TRUE(RunUntilClosed(KELWindow::Locker, 1));
    const int64_t silver = Balance().Silver();
    Run(reaction);
    PressNow();
    Run(1);
    EXPECT_EQ(Balance().Silver(), silver) << "the next upgrade was bought unseen";
    // Same place, a second later: now the press counts, so the earlier one was turned down for its
    // timing.
    PressNow();
    Run(1);
    EXPECT_LT(Balance().Silver(), silver);
}

/// On some screens the button that buys appears under the pointer.
TEST_F(MisaimedClicksTest, TheSecondPressOfADoubleClickDoesNotBuyTheCarThatTheFirstHasOpened)
{
    Begin();
    const int64_t silver = Balance().Silver();
    for (const double interval : {0.16, 0.22, 0.3, 0.38, 0.5})
    {
        OpenTree();
        Click(*View(KELWindow::TavroTree).Here().Find("Tree/Scroll/Cards/Twinfork/Eye"));
        PointAt(View(KELWindow::TavroTree, "Bottom/Action").Here());
        Run(interval);
        PressNow();
        Run(1);
        // At 0.3 s the silver must be unchanged, at 0.5 s it must have dropped. The balance is
        // read once before the loop, so the interval that buys has to come last.
        EXPECT_EQ(Balance().Silver() == silver, interval < 0.4) << interval << " s after the first press";
        Back();
        Back();
    }
}

TEST_F(MisaimedClicksTest, APressWhileAnUpgradeEndsByItselfDoesNotBuyTheNextOne)
{
    constexpr double longestUpgrade = 600, reaction = 0.05;   // s
    Begin();
    OpenShop("Upgrades");
    UseCard(0);
    KELView& button = View(KELWindow::Shop, "Info/Buy");
    const auto isForSale = [&] { return button.GetWidget("Text")->Content() == "Upgrade"; };
    for (const bool isPressedBefore : {false, true})
    {
        Use(KELWindow::Shop, "Info/Buy");
        ASSERT_FALSE(isForSale());
        PointAt(button.Here());
        const int64_t silver = Balance().Silver();
        // With the button already down, PressNow adds no new press: only its release falls after
        // the upgrade's end.
        if (isPressedBefore)
            Pointer::Set(0, true);
        ASSERT_TRUE(RunUntil(isForSale, longestUpgrade));
        Run(reaction);
        PressNow();
        Run(1);
        EXPECT_EQ(Balance().Silver(), silver) << "pressed before: " << isPressedBefore;
    }
    PressNow();
    Run(1);
    EXPECT_FALSE(isForSale()) << "bought at leisure";
}

TEST_F(MisaimedClicksTest, ASlidingRowSellsNoCardThatWasElsewhere)
{
    constexpr double slidesFor = 0.5, settlesIn = 0.15;   // s
    constexpr int64_t price = 250;
    SetStartValue("Gold", 100'000);
    Begin();
    // Ten rounds, from 0.06 to 0.6 s, cover the slide and the moment after it.
    for (double delay = 0.06; delay < slidesFor + settlesIn; delay += 0.06)
    {
        OpenBank("Premium");
        Run(1);
        const std::vector<Ref<SceneObject>> cards = View(KELWindow::Donation).Here().Find("Row/Cards")->Children();
        // Measured before the row moves; the press below goes to this pixel, whatever lies there
        // by then.
        const Vec2 button = PixelOf(*cards.at(1)->Find("Buy"));
        const int64_t gold = Balance().Gold();
        Click(*cards.at(2));   // whose details need room, so the row slides to the left
        Run(delay);
        Pointer::MoveTo(button);
        PressNow();
        Run(1);
        const int64_t paid = gold - Balance().Gold();
        // Either nothing was sold or the card aimed at, for 250. Any other sum means that a
        // neighbour had slid under the pointer.
        EXPECT_TRUE(paid == 0 || paid == price) << paid << " gold, " << delay << " s after the click";
        Back();
    }
}
