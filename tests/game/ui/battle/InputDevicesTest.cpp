/*
 * Plays battles from the hangar to the result, once with each of three input devices. The tests
 * speak only of controls and bearings; Activate and Hold turn these into clicks, stick positions
 * or touches according to GetParam(). ChooseAndStart has to come before ChaseUntil, since it waits
 * for the start and, for touch, records where the stick is. ChaseUntil then feeds Bearing into
 * Hold every 0.1 s until its condition is met or the battle ends.
 */
#include "engine/base/Clock.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Pointer.h"
#include "engine/render/Camera.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/battle/selection/WndUnitSelection.h"
#include "tests/game/ui/battle/BattleScreensTest.h"

#include <iostream>

using namespace engine;
using namespace KV;

namespace
{
ENGINE_ENUM(Devices, KeysAndMouse, Gamepad, Touch)
}

/// Plays from the hangar to the result with one input device and no other.
class InputDevicesTest : public BattleScreensTest, public testing::WithParamInterface<Devices>
{
protected:
    static constexpr int tappingFinger = 1, steeringFinger = 2, firingFinger = 3;

    void Activate(KELView& control)
    {
        // Game time passes in the next call and may destroy the control. The Ref turns false then,
        // whereas the plain reference would dangle.
        const Ref<KELView> alive = control;
        Run(0.6);
        if (!alive)   // the battle has ended meanwhile
            return;
        if (GetParam() == Devices::KeysAndMouse)
            return Click(control);
        if (GetParam() == Devices::Gamepad)
        {
            MoveFocusTo(control.Here());
            return PressPad(PadButton::A);
        }
        // The finger has to stay down while some game time passes, or the touch would be over
        // before a frame could see it.
        Touches::Set(tappingFinger, PixelOf(control.Here()));
        Run(0.1);
        Touches::Lift(tappingFinger);
        Run(0.1);
    }

    /// Steers towards a bearing, in degrees to the right of the car's heading. Keys and the gamepad's stick turn the
    /// wheels; the touch stick points in the wanted direction on the screen.
    void Hold(float bearing, bool fires)
    {
        constexpr float fullTurnFrom = 30, keyFrom = 0.3f, stickPixels = 120;
        // Full lock comes at 30 degrees: a bearing of 15 gives 0.5, and one of 90 is cut to 1.
        // Keys can't be half pressed, so they go down beyond 0.3 * 30 = 9 degrees. That must stay
        // below the 10 degrees the staged test waits for, or the car would stop turning too early.
        const float steering = Limit(bearing / fullTurnFrom, -1.f, 1.f);
        if (GetParam() == Devices::KeysAndMouse)
        {
            Keyboard::Set(Key::A, steering < -keyFrom);
            Keyboard::Set(Key::D, steering > keyFrom);
            Pointer::Set(0, fires);
        }
        else if (GetParam() == Devices::Gamepad)
        {
            Gamepads::Set(PadAxis::LeftX, steering);
            Gamepads::Set(PadAxis::RightTrigger, fires);
        }
        else if (fires)
        {
            // Heading plus bearing is the direction in the world; taking off the camera's yaw
            // makes it one on the screen. With car and camera both at 90 and a bearing of 30,
            // onScreen is 30, and the finger goes about 60 pixels right and 104 up from the
            // stick's centre.
            const float onScreen = Me().Transform()->Angles().y + bearing - Camera::Main()->Here().Angles().y;
            const Vec3 wanted = Rotation::FromAngles({0, onScreen, 0}) * Vec3::Forward;
            Touches::Set(steeringFinger, m_stick + Vec2{wanted.x, wanted.z} * stickPixels);
            Touches::Set(firingFinger, PixelOf(View(KELWindow::BattleShooting, "Fire").Here()));
        }
        else
            for (int finger : {steeringFinger, firingFinger})
                Touches::Lift(finger);
    }

    // Takes an index into the window's list of cars, from 0. A failed ASSERT leaves only this
    // method, so callers that can't go on without a car wrap the call in ASSERT_NO_FATAL_FAILURE.
    void ChooseAndStart(int place)
    {
        ASSERT_TRUE(RunUntilOpen(KELWindow::UnitSelection, 60));
        Run(0.5);
        Activate(WindowOf<WndUnitSelection>(KELWindow::UnitSelection).Items().at(place)->View());
        ASSERT_TRUE(RunUntilClosed(KELWindow::UnitSelection));
        Await("the start", [] { return Battle().BattleStarted(); });
        Run(0.5);
        if (GetParam() == Devices::Touch)
            m_stick = PixelOf(*View(KELWindow::BattleJoystick, "Left").Here().Find("Stick"));
    }

    /// Returns the degrees from the car's heading to the first enemy, positive to the right.
    static float Bearing()
    {
        // Needs at least one enemy, since it takes the first without looking; ChaseUntil checks
        // for that.
        return SignedAngle(Me().Transform()->Forward(), Enemies()[0]->Position() - Me().Position(), Vec3::Up);
    }

    /// Steers towards the first enemy with the trigger held.
    void ChaseUntil(const std::function<bool()>& reached)
    {
        // The finger first lands on the stick's centre and is dragged from there by Hold.
        if (GetParam() == Devices::Touch)
            Touches::Set(steeringFinger, m_stick);
        Run(0.1);
        // The end of the battle also ends the loop, so returning doesn't prove that the condition
        // was reached.
        for (; !reached() && !Battle().BattleEnded(); Run(0.1))
            if (!Enemies().empty())
                Hold(Bearing(), /*fires*/ true);
        // Releases keys, trigger or fingers, so that no input lasts into the next step.
        Hold(0, /*fires*/ false);
    }

    void LeaveHangar()
    {
        // The option must be in the list before the game starts with it.
        if (GetParam() == Devices::Touch)
            gameOptions.push_back("--touch");
        StartInHangar();
        if (GetParam() == Devices::Gamepad)
            PressPad(PadButton::Y);   // any button switches the interface to the gamepad
        Activate(View(KELWindow::PanelBot, "Battle/Button"));
        ASSERT_TRUE(RunUntilOpen(KELWindow::MatchMaker, 2));
    }

    // Only the gamepad has a focus to compare, but the second of game time passes for every
    // device.
    void ExpectFocus(KELWindow window, const std::string& path)
    {
        Run(1);
        if (GetParam() == Devices::Gamepad)
            EXPECT_EQ(&Selection::Current()->Here(), &View(window, path).Here()) << Selection::Current()->Here().Name;
    }

    void LeaveEndAndResult()
    {
        ASSERT_TRUE(RunUntilOpen(KELWindow::EndBattle));
        KELView& toHangar = View(KELWindow::EndBattle, "Content/Hangar");
        Await("the button", [&] { return toHangar.IsEnabled(); });
        Activate(toHangar);
        ASSERT_TRUE(RunUntilOpen(KELWindow::BattleResult));
        ExpectFocus(KELWindow::BattleResult, "Page/Rewards/General/Button");
        Activate(View(KELWindow::BattleResult, "Page/Previous"));
        EXPECT_TRUE(View(KELWindow::BattleResult, "Page/Panels/Personal").Here().IsActive());
        Activate(View(KELWindow::BattleResult, "Page/Rewards/General/Button"));
        EXPECT_TRUE(RunUntilClosed(KELWindow::BattleResult, 2));
        ExpectFocus(KELWindow::PanelBot, "Upgrades/Button");
    }

private:
    // Centre of the steering stick, set by ChooseAndStart at each start and used with touch only.
    Vec2 m_stick;   // pixels
};

TEST_P(InputDevicesTest, FromTheHangarToTheResult)
{
    SetBots(3);
    SetBotLives(1);
    SetOption("BotSettings", "scenariosConsumables", Json::List());
    LeaveHangar();

    // The enemies wait unarmed and all but wrecked, so that the outcome doesn't depend on the balance.
    const auto holdEnemies = [] {
        Truce();
        // The exchange hands out the old z and stores the next: the first enemy stands at -3, the
        // second at 3.
        for (float z = -3; const Unit& enemy : Enemies())
        {
            Park(*enemy, {14, 0, std::exchange(z, z + 6)});
            // Leaves 10 hit points: a car with 500 takes 490.
            Hit(*enemy, Me(), HitPoints(*enemy) - 10);
        }
        // Facing 180, the car has the first enemy about 84 degrees to its left, so the timed turn
        // below is a real one.
        Place(Me(), {-14, 0, 0}, 180);
    };
    ASSERT_NO_FATAL_FAILURE(ChooseAndStart(1));
    EXPECT_EQ(Me().UnitBattle()->ID(), Tinhorn);
    holdEnemies();
    const double turning = Time().Time();
    ChaseUntil([] { return std::abs(Bearing()) < 10; });
    EXPECT_LT(Time().Time() - turning, 4);
    ChaseUntil([] { return Enemies().size() < 2; });
    ASSERT_FALSE(Battle().BattleEnded());

    // One enemy is still alive here, which keeps the battle going while the player picks a second
    // car.
    Kill(Me(), *Enemies()[0]);
    ASSERT_NO_FATAL_FAILURE(ChooseAndStart(2));
    EXPECT_EQ(Me().UnitBattle()->ID(), Millstone);
    holdEnemies();
    ChaseUntil([] { return Enemies().empty(); });

    ASSERT_TRUE(RunUntilOpen(KELWindow::EndBattle));
    EXPECT_TRUE(RunUntil([&] { return ShowsText(KELWindow::EndBattle, "Victory"); }, 1));
    LeaveEndAndResult();
}

/// The same against the shipped number of armed bots, without any help. It takes minutes of game time.
TEST_P(InputDevicesTest, DISABLED_AnUnstagedBattle)
{
    LeaveHangar();
    ASSERT_NO_FATAL_FAILURE(ChooseAndStart(0));
    const double started = Time().Time();
    // The current unit is checked first, as there may be none between two cars.
    const auto isWrecked = [] { return !Battle().CurrentUnit() || !Me().IsMine() || Me().IsDestroyed(); };
    // Counts up only while the selection is open: 1 and 2 pick the next cars, and from 3 on the
    // test spectates.
    int car = 0;
    for (; !Battle().BattleEnded(); Run(0.1))
    {
        if (!isWrecked())
            ChaseUntil(isWrecked);
        else if (KELGUI::WindowExists(KELWindow::UnitSelection) && ++car < 3)
            ChooseAndStart(car);
        else if (KELGUI::WindowExists(KELWindow::UnitSelection))
            Activate(View(KELWindow::UnitSelection, "Content/Bottom/Anchor/Spectate"));
    }
    const double seconds = Time().Time() - started;
    LeaveEndAndResult();
    std::cout << NameOf(GetParam()) << ": " << seconds << " s, " << car << " cars lost\n";
}

// The device's name becomes the suffix of the test's name, where GoogleTest allows only letters,
// digits and underscores.
INSTANTIATE_TEST_SUITE_P(Devices, InputDevicesTest,
    testing::Values(Devices::KeysAndMouse, Devices::Gamepad, Devices::Touch),
    [](const auto& test) { return NameOf(test.param); });
