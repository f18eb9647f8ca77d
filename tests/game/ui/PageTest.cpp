/*
 * Operates a whole page with simulated mouse, keyboard and gamepad, and checks which views become
 * selected, which events are raised and where the views lie on the screen. Each test opens the
 * page, acts on it and lets some frames pass before it looks, because input and animation need
 * time to take effect. The message box is requested through an event, like any other part of the
 * interface would do it, and its answer is read from the recorded events.
 */
#include "engine/input/Gamepads.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Pointer.h"
#include "engine/render/Screen.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/controls/ScrollView.h"
#include "engine/widgets/controls/Slider.h"
#include "engine/widgets/controls/TextField.h"
#include "game/core/bus/Message.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/ButtonMode.h"
#include "game/interfaces/vehicles/ControlsType.h"
#include "game/ui/framework/core/KELManager.h"
#include "game/ui/framework/core/NIMBOInput.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/framework/views/KELWidget.h"
#include "tests/game/ui/UIPageTest.h"

using namespace engine;
using namespace KV;

/// The page as a player uses it.
class PageTest : public UIPageTest
{
protected:
    std::string Shown(std::string_view view, const std::string& widget)
    {
        return View(view).GetWidget(widget)->Content();
    }
    void AskForSlot()
    {
        // The type travels with the question and comes back in MessageBoxResult, so the asker can
        // tell which question was answered. The two button texts are followed by the price.
        KELGUI::Event(KELEvent::MessageBox,
            {MessageBoxType::BuySlot, "UI_MB_BuySlot_Title", "UI_MB_BuySlot_Message", "UI_MB_Buy", "UI_MB_Cancel",
                New<CurrencyValue>(CurrencyType::Gold, 100)});
        // Gives the box time to open before a test clicks or presses anything.
        Run(0.5);
    }
    // Finds a view by its path below the box, such as "Main/Accept". Call it only while the box is
    // open, since each step of the look-up is dereferenced at once.
    KELView& Box(std::string_view path)
    {
        return *KELGUI::GetWindowController(KELWindow::MessageBox)->Here().Find(path)->Get<KELView>();
    }
};

TEST_F(PageTest, TheMouseUsesEveryElement)
{
    OpenPage();
    EXPECT_TRUE(View("Tabs/Day").IsSelected());
    Click(View("Tabs/Week"));
    EXPECT_TRUE(View("Tabs/Week").IsSelected());
    EXPECT_FALSE(View("Tabs/Day").IsSelected()) << "one tab at a time";
    Run(0.3);
    Click(View("Tabs/Year"));
    EXPECT_FALSE(View("Tabs/Year").IsSelected()) << "it is switched off";

    // Forgets the sounds of the tab clicks, so that the count of 1 below belongs to Buy alone.
    events->heard.clear();
    Run(0.3);
    Click(View("Panel/Buy"));
    EXPECT_EQ(events->Last(KELEvent::SoundRequestUI)->Int(), 1);
    EXPECT_EQ(events->Count(KELEvent::SoundRequestUI), 1);

    Ref<Slider> slider = View("Panel/Volume").Here().GetBelow<Slider>(Inactive::Skip);
    float before = slider->Value();
    Pointer::MoveTo(Pointer::Position());
    Vec3 place = slider->Here().Position();
    // A press 60 to the left of the slider's middle must lower its value. The test compares with
    // the value from before and so does not depend on the slider's range.
    Pointer::MoveTo({place.x - 60, place.y});
    Pointer::Set(0, true);
    // The press and the release get a frame each, so that the slider sees both states.
    Frame();
    Pointer::Set(0, false);
    Frame();
    EXPECT_LT(slider->Value(), before);

    Ref<ScrollView> list = View("List").Here().Get<ScrollView>();
    // The wheel acts on what lies under the pointer, so the pointer has to be over the list first.
    MoveTo(View("List"));
    Pointer::Turn(-3);
    Run(0.1);
    EXPECT_LT(list->Position().y, 1);
    Save("page-mouse");
}

TEST_F(PageTest, TheKeyboardTypesIntoTheField)
{
    OpenPage();
    // The click gives the field the focus, without which the typed letters would have no target.
    Click(View("Panel/Name"));
    Keyboard::Type("Marlo");
    Frame();
    EXPECT_EQ(View("Panel/Name").Here().GetBelow<TextField>(Inactive::Skip)->Content(), "Marlo");
    Save("page-typing");
}

TEST_F(PageTest, AMessageBoxCoversThePageUntilItIsAnswered)
{
    OpenPage();
    AskForSlot();
    Save("message");
    events->heard.clear();
    // The same click selects the tab at the end of the test, once the box is gone, which shows
    // that the box was what stopped it here.
    Click(View("Tabs/Week"));
    EXPECT_FALSE(View("Tabs/Week").IsSelected());

    Run(0.3);
    Click(Box("Main/Accept"));
    // Leaves time for the box to close, since the window must no longer exist below.
    Run(0.5);
    Ref<KELParams> answer = events->Last(KELEvent::MessageBoxResult);
    EXPECT_EQ(answer->Get<MessageBoxType>(), MessageBoxType::BuySlot);
    EXPECT_TRUE(answer->Bool());
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::MessageBox));
    Click(View("Tabs/Week"));
    EXPECT_TRUE(View("Tabs/Week").IsSelected());
}

TEST_F(PageTest, AGamepadReachesEveryElement)
{
    // The gamepad is chosen before the navigator is added and the page is opened, so the page
    // starts with an element already current.
    input->controlsType = ControlsType::Gamepad;
    NIMBOInput& navigator = Manager().Here().Add<NIMBOInput>();
    Frame();
    OpenPage();
    // Asks the navigator anew on each call, because every move changes the current element.
    auto current = [&] { return navigator.Current()->Here().Name; };
    EXPECT_EQ(current(), "Day");
    auto move = [&](PadButton button) {
        Gamepads::Set(button, true);
        Frame();
        // Without the release, a later press of the same button would not be a new one.
        Gamepads::Set(button, false);
        Run(0.1);
    };
    move(PadButton::Right);
    EXPECT_EQ(current(), "Week");
    Save("page-gamepad");
    // Being current and being selected are different states: the move made Week current, and the
    // UIFocus button then selects it.
    input->Event(Message::Button, {ButtonMode::Down, ButtonKey::UIFocus});
    EXPECT_TRUE(View("Tabs/Week").IsSelected());

    AskForSlot();
    input->Event(Message::Button, {ButtonMode::Down, ButtonKey::Esc});
    EXPECT_FALSE(events->Last(KELEvent::MessageBoxResult)->Bool()) << "the key of the button that cancels";
    // One press gives one answer, so the key must not be handled twice.
    EXPECT_EQ(events->Count(KELEvent::MessageBoxResult), 1);
}

TEST_F(PageTest, FitsEveryScreenInBothLanguages)
{
    OpenPage();
    for (PixelSize size : {PixelSize{1280, 720}, {1920, 1080}, {2400, 1080}})
        for (int language : {0, 1})
        {
            // Three sizes in two languages make six passes. Size and language are both set before
            // the wait, so the layout settles once with the final texts.
            Screen::SetSize(size);
            Tell(*Services::Project().Get<ILocalization>(), Message::SettingsChanged,
                {GameSettingsParameter::Language, language});
            Run(0.2);
            EXPECT_EQ(Shown("Panel/Buy", "Text"), language == 0 ? "Купить" : "Buy");
            // The page's rectangle is in its own coordinates, so each view's position is converted
            // with ToLocal before the two are compared.
            Rectangle page = Page().Rect().Rect();
            for (const Ref<KELView>& view : Page().Here().AllBelow<KELView>(Inactive::Skip))
            {
                if (view->Item() == KELItem::Rating)
                    continue;   // the list is longer than the screen
                Vec2 middle = Page().Rect().ToLocal({view->Here().Position().x, view->Here().Position().y});
                // Only the middle is checked, so a view whose edge sticks out still passes.
                EXPECT_TRUE(page.Contains(middle)) << view->FullName() << " at " << size.width;
            }
            // The suffix keeps the two languages apart: page-1280-ru and page-1280.
            Save("page-" + std::to_string(size.width) + (language == 0 ? "-ru" : ""));
        }
}
