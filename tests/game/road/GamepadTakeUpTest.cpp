#include "engine/input/Gamepads.h"
#include "engine/input/Pointer.h"
#include "game/core/values/Currency.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/game/road/SampleWorldTest.h"
#include "tests/game/road/WithGamepad.h"

using namespace engine;
using namespace KV;

/// A player who has used the mouse takes up the gamepad with A. No frame was to be seen before that press.
class GamepadTakeUpTest : public WithGamepad<SampleWorldTest>
{
protected:
    void ClickBesideEverything()
    {
        Pointer::MoveTo({5, 500});
        Run(0.2);
        Pointer::Set(0, true);
        Run(0.1);
        Pointer::Set(0, false);
        Run(0.5);
    }
};

/// The frame was on a price before he took the mouse.
TEST_F(GamepadTakeUpTest, TwoQuickPressesPayForNothing)
{
    StartInHangar();
    OpenBank("Silver");
    Run(1);
    PressPad(PadButton::Up, 0.5);
    MoveFocusTo(*View(KELWindow::Donation).Here().Find("Row/Cards")->Children().at(1)->Find("Buy"));
    ClickBesideEverything();
    UseText(KELWindow::Donation, "Premium");
    ClickBesideEverything();
    const auto gold = Balance().Gold();
    PressPad(PadButton::A, 0.1);
    EXPECT_EQ(Balance().Gold(), gold);
    PressPad(PadButton::A, 1.5);
    EXPECT_EQ(Balance().Gold(), gold);
}

/// Not where he has left it on another page, or the next press would lead away again.
TEST_F(GamepadTakeUpTest, TheFrameIsOnThePageThatTheMouseHasOpened)
{
    StartInHangar();
    PressPad(PadButton::Up);
    MoveFocusTo(View(KELWindow::PanelTop, "Balances/ChatPlace/Chat").Here());
    ClickBesideEverything();
    OpenBank("Silver");
    Run(1);
    PressPad(PadButton::A, 1);
    EXPECT_TRUE(Selection::Current()->Here().IsBelow(View(KELWindow::Donation).Here()))
        << Selection::Current()->Here().Name;
}

/// The mouse has opened the first box, and the gamepad closes it.
TEST_F(GamepadTakeUpTest, EachLaterBoxReturnsTheFrameToWhatHasOpenedIt)
{
    StartInHangar();
    PressPad(PadButton::Up);
    ClickBesideEverything();
    Use(KELWindow::Hangar, "MapPlace/Map");
    Run(1);
    Click(ProductionButton(1));
    Run(1);
    PressPad(PadButton::A, 1);
    PressPad(PadButton::B, 1);
    const SceneObject& info = *ProductionButton(2).Here().Parent()->Find("Info");
    MoveFocusTo(info);
    PressPad(PadButton::A, 1);
    ASSERT_TRUE(IsOpen(KELWindow::GlobalMessageBox));
    PressPad(PadButton::B, 1);
    EXPECT_EQ(&Selection::Current()->Here(), &info);
}

TEST_F(GamepadTakeUpTest, TheFirstPressTakesNoOtherCar)
{
    SetBots(3);
    StartInHangar();
    UseCard(2);
    LoadBattle();
    Run(2);
    PressPad(PadButton::A, 2.5);
    Await(
        "the battle's start", [] { return Battle().BattleStarted(); }, 60);
    EXPECT_TRUE(BattleTest::Me().Name().ends_with("Millstone")) << BattleTest::Me().Name();
}
