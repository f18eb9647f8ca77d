/*
 * Checks which control has the gamepad focus and what a pressed key clicks. The fixture writes
 * templates for all windows and for two kinds of control, opens the shop and takes the navigator
 * from the manager's object. Tests add controls, send keys through the fake input and read the
 * name that Current returns. OpenWindowsTest builds on this with tables that tell, for a set of
 * open windows and a key, whether the windows hear of it and which control is clicked.
 */
#include "game/ui/framework/core/NIMBOInput.h"

#include "game/core/bus/Message.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/ButtonMode.h"
#include "game/interfaces/vehicles/ControlsType.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/framework/views/DeliberatePress.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "tests/fakes/FakeMapEntity.h"
#include "tests/game/ui/UITest.h"

using namespace engine;
using namespace KV;

class NIMBOInputTest : public UITest
{
protected:
    NIMBOInputTest()
    {
        input->controlsType = ControlsType::Gamepad;
        const std::string frame =
            R"(, "children": [{ "name": "JoyFrame", "rect": { "size": [100, 100] }, "Image": {} }])";
        // A Button has a JoyFrame and no hot keys, and a Tab has hot keys and no JoyFrame. The
        // tests use the first for the focus and the second for keys.
        Item(KELItem::Button, R"("VNController": {})" + frame);
        Item(KELItem::Tab,
            R"("rect": { "position": [300, 0] }, "VNController": { "gamePadHotKeys": ["Esc", "UIAction"] })");
        for (KELWindow window : Members<KELWindow>())
            Window(window, R"("VNController": {})");
        managerFields = R"("dataTemplate": "Data")";
        Write("resources/Data.object.json", "{}");
    }
    void SetUp() override
    {
        UITest::SetUp();
        navigator = manager->Here().Get<NIMBOInput>();
        shop = Open<VNController>(KELWindow::Shop);
    }

    // Adds the control and lets a frame pass. Buttons start at the same place, so a test in which
    // distance matters has to move them.
    Ref<VNController> Add(
        const Ref<VNController>& window, KELItem item, const std::string& name, bool monopolist = false)
    {
        Ref<VNController> added = window->AddChild(item, nullptr, name, monopolist).As<VNController>();
        Frame();
        return added;
    }
    /// The control with the frame, once the screen stands still.
    std::string Current()
    {
        // Returns an empty name if no control is chosen.
        Run(0.5);
        return navigator->Current() ? navigator->Current()->Here().Name : "";
    }
    void Press(ButtonKey key) { input->Event(Message::Button, {ButtonMode::Down, key}); }

    Ref<NIMBOInput> navigator;
    Ref<VNController> shop;
};

TEST_F(NIMBOInputTest, SomebodyHasTheFocusAsLongAsAnybodyIsThere)
{
    Ref<VNController> first = Add(shop, KELItem::Button, "First");
    Ref<VNController> second = Add(shop, KELItem::Button, "Second");
    Ref<VNController> third = Add(shop, KELItem::Button, "Third");
    second->SetPosition({300, 0, 0});
    third->SetPosition({500, 0, 0});
    EXPECT_EQ(Current(), "First");
    second->JoyFocus();
    EXPECT_EQ(Current(), "Second");
    second->Here().SetActive(false);
    // Second was at 300, so Third at 500 is 200 away and First at 0 is 300 away.
    EXPECT_EQ(Current(), "Third") << "the nearest";
    third->View().Kill();
    Frame();
    // Second is still inactive and Third is gone, so First is the one left.
    EXPECT_EQ(Current(), "First");
}

TEST_F(NIMBOInputTest, AMonopolistTakesTheGamepadAlone)
{
    Ref<VNController> common = Add(shop, KELItem::Button, "Common");
    Ref<VNController> alone = Add(shop, KELItem::Button, "Alone", true);
    Ref<VNController> late = Add(shop, KELItem::Button, "Late");
    late->SetPosition({300, 0, 0});
    EXPECT_EQ(Current(), "Alone");
    // It makes no difference whether a control came before the monopolist or after it: both lose
    // their interactability until the monopolist goes.
    EXPECT_FALSE(common->Selectable()->Interactable());
    EXPECT_FALSE(late->Selectable()->Interactable());
    alone->Here().SetActive(false);
    EXPECT_EQ(Current(), "Common");
    EXPECT_TRUE(common->Selectable()->Interactable());
}

TEST_F(NIMBOInputTest, AHotkeyClicksWhoCameLastAndIsReady)
{
    std::string clicked;
    auto add = [&](const std::string& name) {
        Ref<VNController> added = Add(shop, KELItem::Tab, name);
        // The listener outlives this call, so it keeps its own copy of the name. The result is
        // shared by reference and has to live as long as the test sends keys.
        added->View().OnState().Add(&*shop, [&clicked, name](const KELViewEventArgs& e) {
            if (e.viewEvent == KELViewEvent::Click)
                clicked = name;
        });
        return added;
    };
    add("Old");
    Ref<VNController> newest = add("New");
    Press(ButtonKey::Esc);
    EXPECT_EQ(clicked, "New");
    // A disabled control is passed over, and the key goes to the one that came before it.
    newest->View().Disable();
    Press(ButtonKey::Esc);
    EXPECT_EQ(clicked, "Old");
    clicked.clear();
    // Old has just answered the same key when it went down, so the empty result shows that letting
    // go of a key clicks nothing.
    input->Event(Message::Button, {ButtonMode::Up, ButtonKey::Esc});
    EXPECT_EQ(clicked, "");
}

TEST_F(NIMBOInputTest, WithoutAGamepadNobodyIsChosen)
{
    Ref<VNController> button = Add(shop, KELItem::Button, "Button");
    // The field changes before the event is sent, so whoever asks the input while handling the
    // event already gets the new type.
    input->controlsType = ControlsType::MouseAndKeyboard;
    KELGUI::Event(KELEvent::InputTypeChanged, {ControlsType::MouseAndKeyboard});
    // Without a gamepad even an explicit JoyFocus chooses nobody.
    Add(shop, KELItem::Button, "Other")->JoyFocus();
    EXPECT_EQ(Current(), "");
    input->controlsType = ControlsType::Gamepad;
    KELGUI::Event(KELEvent::InputTypeChanged, {ControlsType::Gamepad});
    Add(shop, KELItem::Button, "New")->JoyFocus();
    EXPECT_EQ(Current(), "New");
}

/// The shop has the focus on one control, and another one is clicked by the Esc and UIAction keys. So has a message
/// box.
class OpenWindowsTest : public NIMBOInputTest
{
protected:
    void SetUp() override
    {
        NIMBOInputTest::SetUp();
        m_focus = AddWatched(shop, KELItem::Button, "Focus");
        AddWatched(shop, KELItem::Tab, "HotKey");
    }

    /// Presses the key while these windows are open too. Returns whether the windows hear of it, and what it clicks.
    std::string Reached(const std::vector<KELWindow>& open, ButtonKey key)
    {
        // The windows of the case before may have moved the focus, so each case begins by giving
        // it back to Focus.
        m_focus->JoyFocus();
        for (KELWindow window : open)
            Open(window);
        if (KELGUI::WindowExists(KELWindow::MessageBox))
        {
            const auto box = KELGUI::GetWindowController(KELWindow::MessageBox).As<VNController>();
            // The box gets the same pair as the shop: Yes holds the focus, and No has the hot
            // keys.
            AddWatched(box, KELItem::Button, "Yes")->JoyFocus();
            AddWatched(box, KELItem::Tab, "No");
        }
        Run(DeliberatePress::timeToSee);
        // Clicks and events are counted from here, after the windows have opened and the wait is
        // over, so the result holds what the key itself has done.
        m_clicked.clear();
        Listen();
        Press(key);
        // Names are appended and not replaced, so a key that clicked in the shop and in the box
        // would show both, as in "HotKeyNo".
        const std::string reached = (Count(KELEvent::Input) ? "windows " : "") + m_clicked;
        // The shop stays open while the windows of the case go, so the next case starts from the
        // shop alone.
        KELGUI::Kill(open);
        KELGUI::Kill({KELWindow::MessageBox});   // Esc may have opened it
        Frame();
        return reached;
    }

private:
    Ref<VNController> AddWatched(const Ref<VNController>& window, KELItem item, const std::string& name)
    {
        Ref<VNController> added = Add(window, item, name);
        added->View().OnState().Add(&*window, [this, name](const KELViewEventArgs& e) {
            if (e.viewEvent == KELViewEvent::Click)
                m_clicked += name;
        });
        return added;
    }

    Ref<VNController> m_focus;
    std::string m_clicked;
};

TEST_F(OpenWindowsTest, DecideWhatAKeyReaches)
{
    using enum KELWindow;
    using Key = ButtonKey;
    struct Case
    {
        std::vector<KELWindow> open;
        Key key;
        std::string reached;
    };
    auto expect = [this](const std::vector<Case>& cases) {
        for (const Case& c : cases)
            EXPECT_EQ(Reached(c.open, c.key), c.reached) << testing::PrintToString(c.open) << " " << NameOf(c.key);
    };
    // "windows " means that KELEvent::Input was heard, and the rest is the name of what was
    // clicked. Locker and Tutorial both keep the shop's controls from being clicked, and under
    // Tutorial the windows don't even hear Cancel or UIAction. An open message box takes the key
    // for itself, so "No" stands without the prefix.
    expect({
        {{}, Key::UIFocus, "windows Focus"},
        {{}, Key::Cancel, "windows HotKey"},
        {{}, Key::Space, "windows "},
        {{Locker}, Key::UIFocus, "windows "},
        {{Locker}, Key::Esc, "windows "},
        {{Locker, MessageBox}, Key::Esc, "No"},
        {{Tutorial}, Key::UIFocus, "windows "},
        {{Tutorial}, Key::Esc, "windows "},
        {{Tutorial}, Key::Cancel, ""},
        {{Tutorial}, Key::UIAction, ""},
        {{Tutorial, MessageBox}, Key::Cancel, "No"},
    });
    // From here on the level is a battle, so this has to come after the first table. The same keys
    // now give other results: UIFocus, with no other window open, no longer reaches Focus.
    KELGUI::Event(KELEvent::LevelLoaded, {New<FakeMapEntity>(MapType::Battle), false});
    // EndBattle and Settings bring the focus back to the shop's control, and BattleTutorialTask
    // lets UIAction through to HotKey. With Settings open as well, UIFocus works again and
    // UIAction doesn't.
    expect({
        {{}, Key::Esc, "windows "},   // it asks whether to leave
        {{}, Key::UIFocus, ""},
        {{MapLoader}, Key::Cancel, "windows "},
        {{MapLoader}, Key::UIFocus, ""},
        {{MapLoader, MessageBox}, Key::UIFocus, "Yes"},
        {{EndBattle}, Key::UIFocus, "windows Focus"},
        {{BattleTutorialTask}, Key::UIAction, "windows HotKey"},
        {{BattleTutorialTask}, Key::UIFocus, ""},
        {{BattleTutorialTask, Settings}, Key::UIFocus, "windows Focus"},
        {{BattleTutorialTask, Settings}, Key::UIAction, ""},
    });
}
