/*
 * Plays a gamepad user who turns to the keyboard for typing and then back to the pad. Both tests
 * start the server and the game, lay out a page and move the frame to a text field. One types
 * there and checks that text and frame survive the return to the pad; the other stays on the pad
 * and watches whether the keyboard is wanted.
 */
#include "engine/input/Keyboard.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/controls/TextField.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/game/road/SampleWorldTest.h"
#include "tests/game/road/WithGamepad.h"

using namespace engine;
using namespace KV;

/// A player with a gamepad, who types on the keyboard beside it.
class GamepadTypingTest : public WithGamepad<SampleWorldTest>
{
protected:
    void TypeWithKeys(const std::string& text)
    {
        Press(Key::K);   // leaves the gamepad
        Type(text);
        Run(0.5);
    }

    /// The player sees the frame on this control.
    static void ExpectFrame(const SceneObject& control, const std::string& when)
    {
        const Ref<Selectable> focus = Selection::Current();
        // A failed assertion leaves this helper alone, not the test. It keeps the lines below from
        // using an empty focus.
        ASSERT_TRUE(focus) << when;
        EXPECT_EQ(&focus->Here(), &control) << focus->Here().Name << " " << when;
        EXPECT_TRUE(focus->Target() && focus->Target()->IsLive() && focus->Target()->Shown().a > 0) << when;
    }
};

TEST_F(GamepadTypingTest, WhoeverGoesOnWithTheGamepadHasHisTextAndTheFrameOnIt)
{
    struct Case
    {
        VNPage page;
        KELWindow window;
        std::string field;
        PadButton way;
        std::string neighbour;
    };
    const std::string name = "Content/Main/Lines/SettingsLine/Input";
    StartServer();
    StartGame();
    EnterHangar();
    // Four cases in two ways make eight passes. The first entry alone names its type, and the
    // other braces become a Case through it.
    for (const auto& [page, window, path, way, neighbour] :
        {Case{VNPage::Chat, KELWindow::Chat, "Page/Input/Field", PadButton::Right, "Page/Input/Smile"},
            {VNPage::Settings, KELWindow::Settings, name, PadButton::Right, name + "/Change"},
            {VNPage::Mail, KELWindow::Mail, "Form/Mail/Address", PadButton::Down, "Form/Mail/Password"},
            {VNPage::Mail, KELWindow::Mail, "Form/Mail/Password", PadButton::Up, "Form/Mail/Address"}})
        for (const bool pressesA : {true, false})
        {
            const std::string when = path + (pressesA ? " after A" : " after the cross");
            PressPad(PadButton::Up);
            NIMBOManager::Layout(page);
            Run(1.5);
            const SceneObject &control = View(window, path).Here(), &next = View(window, neighbour).Here();
            TextField& field = *control.GetBelow<TextField>(Inactive::Skip);
            // Each page comes up more than once, so text left by an earlier pass could pass for
            // text typed in this one.
            field.SetContent("");
            MoveFocusTo(control);
            PressPad(PadButton::A);
            TypeWithKeys("Kestrel");
            if (pressesA)
            {
                PressPad(PadButton::A, 1);
                Picture("pad-typed-" + NameOf(window));
                ASSERT_TRUE(KELGUI::WindowExists(window)) << when;
                ExpectFrame(control, when);
            }
            // Without the A above, this is the first pad press since the typing, and it must
            // already lead to the neighbour.
            PressPad(way, 0.5);
            ExpectFrame(next, when);
            EXPECT_EQ(field.Content(), "Kestrel") << when;
            NIMBOManager::Layout(VNPage::Hangar);
            Run(1);
        }
}

TEST_F(GamepadTypingTest, ThePressOfAThatLeavesAFieldDoesNotEnterItAgain)
{
    StartServer();
    StartGame();
    EnterHangar();
    PressPad(PadButton::Up);
    NIMBOManager::Layout(VNPage::Mail);
    Run(1.5);
    MoveFocusTo(View(KELWindow::Mail, "Form/Mail/Address").Here());
    // The state is checked before the press: one A enters the field, the next leaves it. If the
    // leaving press entered again, the third check would find true.
    for (const bool isTyping : {false, true, false, true, false})
    {
        EXPECT_EQ(Keyboard::WantsText(), isTyping);
        PressPad(PadButton::A, 0.5);
    }
}
