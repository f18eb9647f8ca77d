/*
 * Checks how the input controller turns device and interface input into Axis and Button messages
 * for its subscribers. SetUp() writes a small action map and a controller description, creates the
 * controller from them and subscribes a listener. The tests feed input through the devices or
 * Tell() and compare what the listener got. Heard() empties the record as it reads, so an
 * expectation covers just what was sent since the last call.
 */
#include "game/vehicles/input/InputController.h"

#include "engine/input/InputPlayer.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Pointer.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/vehicles/ButtonMode.h"
#include "tests/GameTest.h"
#include "tests/fakes/FakeOptions.h"
#include "tests/fakes/FakeUI.h"

using namespace engine;
using namespace KV;

namespace
{
class InputControllerTest : public GameTest
{
protected:
    void SetUp() override
    {
        Write("project.json", R"({ "input": {
            "Battle": { "Horizontal": ["A/D"], "Fire1": ["MouseLeft"], "Zoom": ["MouseRight"] },
            "UI": { "Space": ["Space"] } } })");
        Write("resources/Input.object.json", R"({ "InputController": { "buttonsEnums": ["Fire1", "Zoom", "Space"],
            "axisesEnums": ["Horizontal", "Mouse_Y"], "tapOffsets": [0, 0, 1, 1] } })");
        GameTest::SetUp();
        input = Services::Active().Create("Input")->Get<InputController>();
        Frame();
        input->EnableControls(true);
        listener->heard.clear();
        // Subscribing comes after the first frame and EnableControls(true), so what these two send
        // can't appear in a test's first Heard().
        input->AddSubscriber(listener);
    }

    void Tell(Message message, Params parameters) { KV::Tell(*input, message, parameters); }

    /// "Right Down, Horizontal 0.3": what the hub has sent since the last call.
    std::string Heard()
    {
        std::vector<std::string> texts;
        // std::exchange() leaves an empty record behind. Both parameters are read unchecked, so a
        // message with fewer than two must not be in it.
        for (const auto& [message, parameters] : std::exchange(listener->heard, {}))
            texts.push_back(parameters[0].Text() + " " + parameters[1].Text());
        return Join(texts, ", ");
    }

    Ref<FakeOptions> options = Fake<FakeOptions>();
    Ref<FakeUI> ui = Fake<FakeUI>();
    Ref<FakeListener> listener = New<FakeListener>();
    Ref<InputController> input;
};
}

TEST_F(InputControllerTest, SendsAnAxisWhenItChangesAndAButtonWhenItChangesSides)
{
    // Staying on one side sends no second button: 0.3 to 0.4 gives just the axis. Crossing from
    // 0.4 to -0.1 sends "Left Down" without a "Right Up", and the return to 0 sends the axis
    // alone.
    const std::vector<std::pair<float, std::string>> steps = {
        {0.3f, "Horizontal 0.3, Right Down"},
        {0.3f, ""},
        {0.4f, "Horizontal 0.4"},
        {-0.1f, "Horizontal -0.1, Left Down"},
        {0, "Horizontal 0"},
    };
    for (const auto& [value, sent] : steps)
    {
        InputPlayer::Get().Feed("Horizontal", value);
        Frame();
        EXPECT_EQ(Heard(), sent) << value;
    }
}

TEST_F(InputControllerTest, TheStrongerOfInterfaceAndDeviceMovesAnAxis)
{
    // Strength is compared without the sign: 0.9 beats 0.8, and the winner keeps its minus.
    Tell(Message::Axis, {Axis::Horizontal, 0.8f, InputSender::UI});
    InputPlayer::Get().Feed("Horizontal", -0.9f);
    Frame();
    EXPECT_EQ(Heard(), "Horizontal -0.9, Left Down");
    EXPECT_TRUE(input->IsMove());

    Tell(Message::Axis, {Axis::Horizontal, -1.f, InputSender::Manager});   // its own message, back from the interface
    Frame();
    EXPECT_EQ(Heard(), "");

    Tell(Message::Axis, {Axis::Mouse_Y, 0.5f, InputSender::UI});
    Frame();
    EXPECT_EQ(Heard(), "");
    options->cameraVerticalControl = true;
    Tell(Message::SettingsChanged, {GameSettingsParameter::CameraVerticalControl, true});
    // The value has to be told again after the setting changes, since the earlier 0.5 was dropped.
    Tell(Message::Axis, {Axis::Mouse_Y, 0.5f, InputSender::UI});
    Frame();
    EXPECT_EQ(Heard(), "Mouse_Y 0.5");
}

TEST_F(InputControllerTest, PassesOnTheButtonsOfTheInterface)
{
    Tell(Message::Button, {ButtonKey::Chat, ButtonMode::Down});
    Tell(Message::Button, {ButtonKey::Chat, ButtonMode::Down, InputSender::Manager});
    // Zoom is bound to the right mouse button, and its press from the interface is not passed on.
    // Chat, which has no device binding here, is sent at once, without a frame.
    Tell(Message::Button, {ButtonKey::Zoom, ButtonMode::Down});
    EXPECT_EQ(Heard(), "Chat Down");

    Pointer::Set(1, true);
    Frame();
    EXPECT_EQ(Heard(), "Zoom Down, Zoom Press");
}

TEST_F(InputControllerTest, ADeniedButtonIsSilentFromBothSides)
{
    Tell(Message::EnableButton, {false, ButtonKey::Fire1});
    Tell(Message::EnableAxis, {false, Axis::Horizontal});
    Pointer::Set(0, true);
    InputPlayer::Get().Feed("Horizontal", 1);
    Tell(Message::Button, {ButtonKey::Fire1, ButtonMode::Down});
    Frame();
    EXPECT_EQ(Heard(), "");

    // SkipTutor lifts both denials. The mouse went down during the denial, so Fire1 now reports
    // "Press" without a "Down".
    Tell(Message::Button, {ButtonKey::SkipTutor, ButtonMode::Down});
    Frame();
    EXPECT_EQ(Heard(), "SkipTutor Down, Fire1 Press, Horizontal 1, Right Down");
}

TEST_F(InputControllerTest, TheBattlesActionsRestWhileTheInterfaceHasTheKeys)
{
    InputPlayer::Get().Feed("Horizontal", 0.5f);
    Frame();
    Heard();
    InputPlayer::Get().Feed("Horizontal", 0);
    // Taking control away sends zeros at once for both configured axes, even for Mouse_Y, which
    // had not moved.
    Tell(Message::BattleUnitControl, {false});
    EXPECT_EQ(Heard(), "Horizontal 0, Mouse_Y 0");

    Pointer::Set(0, true);
    Keyboard::Set(Key::Space, true);
    Frame();
    EXPECT_EQ(Heard(), "Space Down, Space Press");

    Tell(Message::BattleUnitControl, {true});
    Heard();
    Pointer::Set(0, false);
    Keyboard::Set(Key::Space, false);
    Frame();
    Pointer::Set(0, true);
    // Drops what the release sent. The new press is not reported until the next frame, so it isn't
    // lost here.
    Heard();
    Frame();
    EXPECT_EQ(Heard(), "Fire1 Down, Fire1 Press");
}

TEST_F(InputControllerTest, TwoQuickTapsShoot)
{
    options->doubleTapShot = true;
    input->AddButtons({});   // the mouse shoots too
    auto tap = [this] {
        Touches::Set(1, {300, 300});
        Pointer::MoveTo({300, 300});
        Pointer::Set(0, true);
        Pointer::Set(0, false);
        Touches::Lift(1);
    };
    // Two taps 0.06 s apart give two Button messages, and 0.16 s apart none. The full second
    // before each round keeps the previous round's tap from counting as a first one.
    for (auto [pause, shots] : {std::pair(0.06, 2), std::pair(0.16, 0)})
    {
        Run(1);
        Heard();
        tap();
        Run(pause);
        tap();
        Run(0.06);
        EXPECT_EQ(listener->Count(Message::Button), shots) << pause;
    }
}

TEST_F(InputControllerTest, TwoFingersZoom)
{
    auto spread = [this](float distance) {
        Touches::Set(1, {300, 300});
        Touches::Set(2, {300 + distance, 300});
        Frame();
        Params sent = listener->Last(Message::Pinch);
        listener->heard.clear();
        return PickByValue<float>(sent);
    };
    EXPECT_EQ(spread(100), 0);
    EXPECT_EQ(spread(120), 0.2f);
    EXPECT_EQ(spread(120), 0);
    // Only the direction counts, not the distance: 20 wider gives 0.2 and 30 narrower gives -0.2.
    EXPECT_EQ(spread(90), -0.2f);

    InputPlayer::Get().Feed("Horizontal", 1);
    // While the axis is held, a change from 80 to 50 must not zoom.
    spread(80);
    EXPECT_EQ(spread(50), 0);
    InputPlayer::Get().Feed("Horizontal", 0);
    EXPECT_EQ(spread(20), 0);   // the first distance after a pause only begins
    EXPECT_EQ(spread(30), 0.2f);
}

TEST_F(InputControllerTest, TouchesSendsTheLeftMouseButtonWithoutTheActionMap)
{
    input->AddButtons({});
    for (bool isDown : {true, false})
    {
        Pointer::Set(0, isDown);
        Frame();
        input->Touches();
        EXPECT_EQ(Heard(), isDown ? "Fire1 Down" : "Fire1 Up");
    }
}
