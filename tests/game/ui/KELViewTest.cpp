/*
 * Runs short scripts on views and compares the events and finished animations with an expected
 * text. Make opens one window on first use, adds a view with the given fields and has Record
 * listen to it; Play then turns each word of a script into a call, a tap or a wait. The listeners
 * append to told and ended, which all recorded views share, so tests with several views clear them
 * in between. Tests about parents, widgets or a held button call the view and the pointer
 * directly.
 */
#include "engine/input/Pointer.h"
#include "engine/scene/World.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/controls/TextField.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"
#include "tests/game/ui/UITest.h"

#include <sstream>

using namespace engine;
using namespace KV;

/// Runs a script of events on a view. An event with ! is toggled. "on" and "off" switch its object; "click" is a
/// simulated click, "tap" a quick mouse click; a number waits that many seconds.
class KELViewTest : public UITest
{
protected:
    /// Creates an item in an open window. It isn't a puppet, so it starts closed.
    KELView& Make(const std::string& fields = "")
    {
        if (!window)
        {
            Window(KELWindow::Stat, R"("VNController": {})", R"("animationBlocksInputLocal": false)");
            window = Open(KELWindow::Stat);
        }
        // The counter is raised first, so the first value of the enumeration is left out. Each
        // call uses up one item type.
        KELItem item = Members<KELItem>()[size_t(++made)];   // a new item type, because templates are cached
        Item(item, R"("rect": { "size": [100, 100] }, "Image": {}, "VNController": {})",
            R"("puppet": false)" + (fields.empty() ? "" : ", " + fields));
        KELView& view = window->AddChild(item)->View();
        // Comes before Record, so what the view does in its first frame isn't recorded.
        Frame();
        Record(view);
        return view;
    }

    void Record(KELView& view)
    {
        view.OnState().Add(&*window, [this](const KELViewEventArgs& e) {
            told += (told.empty() ? "" : " ") + NameOf(e.viewEvent) + (e.Simulated() ? "*" : "");
        });
        view.OnAnimationCompleted().Add(&*window, [this](KELController&, KELAnimationEvent event) {
            // Times count from start and are cut to tenths, so a set that ends a frame late, at
            // 0.41 s, still reads 0.4. Play sets start; a test that doesn't use Play has to set it
            // itself.
            ended += (ended.empty() ? "" : " ") + NameOf(event) + "@" +
                ToText(std::floor((Time().Time() - start) * 10) / 10);
        });
    }

    void Play(KELView& view, const std::string& script)
    {
        start = Time().Time();
        std::istringstream words(script);
        // No time passes between words unless one is a number or a tap, so "Open Select" asks for
        // both in the same frame. A word that is none of the special ones has to be the name of an
        // event.
        for (std::string word; words >> word;)
            if (word == "on" || word == "off")
                view.Here().SetActive(word == "on");
            else if (word == "click")
                view.Click();
            else if (word == "tap")
                Tap(view);
            else if (std::isdigit(word[0]))
                Run(std::stod(word));
            else
                view.Perform(*Parse<KELViewEvent>(word.substr(0, word.find('!'))), word.back() == '!');
    }

    void Tap(const KELView& view)
    {
        // The position of the view is used as the pointer's without conversion.
        Vec3 place = view.Here().Position();
        Pointer::MoveTo({place.x, place.y});
        Pointer::Set(0, true);
        // The press and the release need frames of their own to be noticed, hence the wait and the
        // Frame after it.
        Run(0.1);
        Pointer::Set(0, false);
        Frame();
    }

    Ref<KELController> window;
    std::string told;   // events that reached the controller; * marks simulated ones
    std::string ended;   // completed animation sets, with their times
    double start = 0;
    int made = 0;
};

struct RuleCase
{
    const char* what;
    // JSON fields for the view, or in the test of animation sets the name of the superposition.
    const char* fields;
    const char* script;
    // Compared with told, or in the test of animation sets with ended.
    const char* told;
};

TEST_F(KELViewTest, FollowsTheRulesOfItsState)
{
    // A view starts closed and enabled, so in the first case the second Open and the Enable are
    // already in effect and leave no trace. In the case with follow-ups, the second opening adds
    // nothing because the view is still disabled and selected. Scripts wait 0.3 s before a tap
    // because a press that comes too soon after the last change makes no click, as the case with
    // two taps shows.
    const RuleCase cases[] = {
        {"what is in effect is not performed again", "", "Open Open Enable Disable Disable", "Open Disable"},
        {"a toggle turns it round", "", "Open! Open! Select! Select!", "Open Close Select Deselect"},
        {"closing always happens", "", "Close Close", "Close Close"},
        {"what is no state is only performed", "", "Open Hold! Hold!", "Open Hold Hold"},
        {"switched off, it only hears Enable and Kill", "", "off Open Select Disable Enable Open", "Open"},
        {"dead, it hears nothing", "", "Kill Open Select Kill", "Kill"},
        {"a click selects", "", "Open Click Click", "Open Click Select Click"},
        {"a switch is deselected by the next click", R"("isSwitch": true)", "Open Click Click",
            "Open Click Select Click Deselect"},
        {"some can't be selected", R"("isSelectable": false)", "Open Click", "Open Click"},
        {"follow-ups of every opening", R"("isSelectedOnStart": true, "disableOnStart": true)", "Open Close Open",
            "Open Disable Select* Close Open"},
        {"a click by code has three parts", "", "Open click", "Open MouseDown* Click* Select* MouseUp*"},
        {"one on a closed view comes with the next opening, once", R"("isSelectable": false)", "click Open Close Open",
            "Open MouseDown* Click* MouseUp* Close Open"},
        {"a disabled one can't be clicked", "", "Open Disable click tap", "Open Disable"},
        {"a quick tap clicks", R"("isSelectable": false)", "Open 0.3 tap", "Open MouseDown MouseUp Click"},
        {"a press that comes too early makes no click", R"("isSelectable": false)", "Open 0.3 tap tap",
            "Open MouseDown MouseUp Click MouseUp"},
        {"a closed one takes no mouse", "", "0.3 tap", ""},
    };
    for (const RuleCase& test : cases)
    {
        told.clear();
        KELView& view = Make(test.fields);
        Play(view, test.script);
        EXPECT_EQ(told, test.told) << test.what;
        // All these views have the same rect in the same window, so one that stayed could take the
        // tap meant for the next.
        view.Destroy();
        Frame();
    }
}

TEST_F(KELViewTest, AnimationSetsPlayOneAfterAnotherOrTogether)
{
    const std::string sets = R"("sets": {
        "Open": { "items": [{ "time": 0.4, "newValue": [1] }] }, "Select": { "items": [{ "time": 0.2, "newValue": [0.5] }] },
        "Deselect": { "items": [{ "time": 0.2, "newValue": [1] }] },
        "Disable": { "items": [{ "time": 0.2, "newValue": [0] }] }, "Enable": { "items": [{ "time": 0.2, "newValue": [1] }] } })";
    // In a stack the 0.2 s of Select follow the 0.4 s of Open and end at 0.6; merged, both start
    // at once. A set that is broken off is never reported as completed. Behind Disable, Select and
    // Open are dropped, but an Enable in between keeps the view on, and Open ends at 0.2 + 0.2 +
    // 0.4 = 0.8.
    const RuleCase cases[] = {
        {"the second waits", "Stack", "Open Select 1", "Open@0.4 Select@0.6"},
        {"opposites that wait cancel each other", "Stack", "Open Select Deselect 1", "Open@0.4"},
        {"both at once", "Merge", "Open Select 1", "Select@0.2 Open@0.4"},
        {"the first is broken off", "Break", "Open Select 1", "Select@0.2"},
        {"what waits behind a switched off view is dropped", "Stack", "Disable Select Open 1", "Disable@0.2"},
        {"but not its return", "Stack", "Disable Enable Open 1", "Disable@0.2 Enable@0.4 Open@0.8"},
    };
    for (const RuleCase& test : cases)
    {
        ended.clear();
        KELView& view = Make(R"("superposition": ")" + std::string(test.fields) + "\", " + sets);
        Play(view, test.script);
        EXPECT_EQ(ended, test.told) << test.what;
        view.Destroy();
        Frame();
    }
}

TEST_F(KELViewTest, WhatIsShownFollowsTheLatestRequest)
{
    struct Case
    {
        const char* script;
        bool isShown;
    };
    // Each script sends a request while an earlier one may still be playing. In the first, Enable
    // comes 0.05 s into a Disable of 0.2 s, and the end of that Disable must not hide the view
    // again. The last one brings back an object that was switched off directly.
    const Case cases[] = {{"Open 0.1 Disable 0.05 Enable 0.5", true}, {"Open Disable 0.05 Enable! 0.5", true},
        {"Open Disable 0.5 Enable 0.02 Disable 0.5", false}, {"Open Disable 0.05 Enable 0.05 Disable 0.5", false},
        {"Open off Enable! 0.5", true}};
    // The way animations overlap may change how the view gets there, but not where it ends.
    for (const char* superposition : {"Merge", "Stack", "Break"})
        for (const Case& test : cases)
        {
            KELView& view = Make(R"("superposition": ")" + std::string(superposition) + R"(", "sets": {
                "Disable": { "items": [{ "time": 0.2 }] }, "Enable": { "items": [{ "time": 0.1 }] } })");
            Play(view, test.script);
            EXPECT_EQ(view.IsEnabled(), test.isShown) << superposition << ": " << test.script;
            // The state of the view and that of its object are checked separately, because an
            // animation that ends late could switch off just the object.
            EXPECT_EQ(view.Here().IsActive(), test.isShown) << superposition << ": " << test.script;
            view.Destroy();
            Frame();
        }
}

TEST_F(KELViewTest, AViewDiesAfterItsLastAnimation)
{
    const std::string kill =
        R"("sets": { "Kill": { "items": [{ "time": 0.2 }] }, "Disable": { "items": [{ "time": 0.2 }] } })";
    struct Case
    {
        const char* script;
        double lives;
    };
    // Kill after Disable still takes 0.2 s and not 0.4, so the two don't play one after the other.
    // A view whose object is off can't play anything and goes at once.
    for (Case test : {Case{"Kill", 0.2}, {"Disable Kill", 0.2}, {"off Kill", 0}})
    {
        KELView& view = Make(kill);
        Ref<KELView> ref = view;
        Play(view, test.script);
        // Stops at 0.16 s, shortly before a set of 0.2 s ends, or at 0.02 s if no animation is
        // expected. The next 0.1 s carries every case past its end.
        Run(std::max(test.lives - 0.04, 0.02));
        EXPECT_EQ(bool(ref), test.lives > 0) << test.script;
        Run(0.1);
        EXPECT_FALSE(ref) << test.script;
    }
    // The controllers have to leave the window along with their views.
    EXPECT_TRUE(window->Children().empty());
}

TEST_F(KELViewTest, ACyclicSetRepeatsUntilItIsStopped)
{
    KELView& view = Make(R"("sets": { "Custom1": { "cyclic": true, "items": [{ "time": 0.2, "newValue": [0] }] },
        "Custom2": { "cyclic": true, "items": [] } })");
    // A cyclic set without items takes no time, so repeating it would never end. It has to be
    // given up at once.
    view.PlayAnimation(KELAnimationEvent::Custom2);   // an empty set
    view.PlayAnimation(KELAnimationEvent::Custom1);
    // A cyclic set doesn't count as animating, although one has just been started.
    EXPECT_FALSE(view.IsAnimating());
    ended.clear();
    start = Time().Time();
    // Ends in the middle of the third round. Stopping lets that round finish at 0.6 s, and the
    // second that follows brings no fourth.
    Run(0.5);
    view.StopCyclicAnimations();
    Run(1);
    EXPECT_EQ(ended, "Custom1@0.2 Custom1@0.4 Custom1@0.6");
}

TEST_F(KELViewTest, ARadioGroupHasOneSelectedChild)
{
    Item(KELItem::Tab, R"("VNController": {})", R"("isRadioGroup": true)");
    Window(KELWindow::Stat, R"("VNController": {})");
    window = Open(KELWindow::Stat);
    Ref<KELController> group = window->AddChild(KELItem::Tab);
    Item(KELItem::Button, R"("VNController": {})");
    KELView& first = group->AddChild(KELItem::Button)->View();
    KELView& second = group->AddChild(KELItem::Button)->View();
    Run(0.1);
    first.Select();
    // Nothing deselects the first child directly; the group has to do it when the second is
    // selected.
    second.Select();
    EXPECT_FALSE(first.IsSelected());
    EXPECT_TRUE(second.IsSelected());
}

TEST_F(KELViewTest, PuppetsFollowTheirParent)
{
    // Called for the window that it opens; the view itself isn't used.
    Make();
    Item(KELItem::Tab, R"("VNController": {})");
    // Added after the window has opened, so the puppet has to catch up with its parent's state by
    // itself. Items made by Make are no puppets and stay closed.
    KELView& puppet = window->AddChild(KELItem::Tab)->View();
    KELView& own = Make();
    EXPECT_TRUE(puppet.IsOpened()) << "it has missed the opening";
    EXPECT_FALSE(own.IsOpened());
    // Disabling reaches the puppet but not the view with a state of its own.
    window->View().Disable();
    EXPECT_FALSE(puppet.IsEnabled());
    EXPECT_TRUE(own.IsEnabled());
    window->View().Select();
    EXPECT_FALSE(puppet.IsSelected()) << "nobody passes that on";
}

TEST_F(KELViewTest, HoldingRepeatsFasterAndFaster)
{
    KELView& view = Make(R"("isSelectable": false, "hold": { "enabled": true, "ignoreNextClick": true })");
    view.Open();
    Run(0.3);
    Vec3 place = view.Here().Position();
    Pointer::MoveTo({place.x, place.y});
    Frame();
    told.clear();
    Pointer::Set(0, true);
    // Just short of the 0.8 s after which the first Hold comes.
    Run(0.75);
    EXPECT_EQ(told, "MouseDown");
    // Makes 2 s in all. The events come at 0.8, 1.12, 1.44 and about 1.7 s.
    Run(1.25);   // after 0.8, 0.32, 0.32 and 0.256 s
    EXPECT_EQ(told, "MouseDown Hold Hold Hold Hold");
    Pointer::Set(0, false);
    Frame();
    // With ignoreNextClick the release after a hold sends MouseUp but no Click.
    EXPECT_EQ(told, "MouseDown Hold Hold Hold Hold MouseUp") << "it was no click";
}

TEST_F(KELViewTest, ItRepeatsOnlyWhileItIsHeld)
{
    KELView& view = Make(R"("isSelectable": false, "hold": { "enabled": true })");
    Vec3 place = view.Here().Position();
    Pointer::MoveTo({place.x, place.y});
    Frame();
    view.Open();   // opens under the pointer, without a MouseIn
    Run(0.3);
    Pointer::Set(0, true);
    // Long enough for the first Hold at 0.8 s and too short for the second at 1.12 s.
    Run(0.9);
    EXPECT_EQ(told, "Open MouseDown Hold");

    for (bool byObject : {false, true})   // as when an amount reaches its limit
    {
        // Goes off while the button is down, either through the view or through its object. The
        // release and the move away then happen unseen, so the view has to forget the press by
        // itself.
        byObject ? view.Here().SetActive(false) : view.Disable();
        Pointer::Set(0, false);
        Pointer::MoveTo({0, 0});
        Frame();
        byObject ? view.Here().SetActive(true) : view.Enable();
        told.clear();
        // If the press were still remembered, Hold would come again in these 2 s with no button
        // down.
        Run(2);
        EXPECT_EQ(told, "");
        Pointer::MoveTo({place.x, place.y});
        Frame();
        Pointer::Set(0, true);
        // A new press has to start a hold from the beginning, so forgetting the old one hasn't
        // turned holding off.
        Run(0.9);
        EXPECT_EQ(told, "MouseDown Hold");
    }
}

TEST_F(KELViewTest, AWindowThatClosesBeforeItHasOpenedIsGone)
{
    Window(KELWindow::Kit, R"("VNController": {})", R"("sets": { "Actuate": { "items": [{ "time": 0.3 }] },
        "Open": { "items": [{ "time": 0.3 }] }, "Close": { "items": [{ "time": 0.3 }] } })");
    KELGUI::Show(KELWindow::Kit, ValueList());
    Ref<KELController> kit = KELGUI::GetWindowController(KELWindow::Kit);
    kit->View().PlayAnimation(KELAnimationEvent::Actuate);
    Frame();   // its Open is queued behind that animation
    KELGUI::Hide({KELWindow::Kit});
    // Shorter than the 0.6 s that Actuate and Close would take in a row, and far shorter than the
    // 0.9 s with Open between them. The queued Open must not keep the window alive.
    Run(0.5);
    EXPECT_FALSE(kit);
}

TEST_F(KELViewTest, NamesOfOtherPlayersAreNoTexts)
{
    localization->texts["UI_OK"] = "Fine";
    Item(KELItem::Rating,
        R"("VNController": {}, "children": [{ "name": "Text", "rect": { "size": [100, 20] }, "Text": {} }])");
    Make();
    KELView& line = window->AddChild(KELItem::Rating)->View();
    // SetWidget takes its text as a key and shows the translation. SetPlainWidget shows it as it
    // is, even if it happens to be a key.
    line.SetWidget("Text", "UI_OK");
    EXPECT_EQ(line.GetWidget("Text")->Content(), "Fine");
    line.SetPlainWidget("Text", "UI_OK");
    EXPECT_EQ(line.GetWidget("Text")->Content(), "UI_OK");
    // The widget has to remember that its text is plain, or localizing the view again would turn
    // it into "Fine".
    line.Localize();
    EXPECT_EQ(line.GetWidget("Text")->Content(), "UI_OK");
    // The height of one line in the normal size, as a measure for the text with the tag.
    float height = line.GetWidget("Text")->Text()->PreferredHeight();
    line.SetPlainWidget("Text", "<size=90>Big</size>");
    EXPECT_LE(line.GetWidget("Text")->Text()->PreferredHeight(), height) << "the tag must not enlarge the text";
}

TEST_F(KELViewTest, WhatIsTypedIntoAFieldIsNoText)
{
    localization->texts["UI_OK"] = "Fine";
    Item(
        KELItem::Rating, R"("VNController": {}, "children": [{ "name": "Field", "TextField": { "label": "Field/Label" },
        "children": [{ "name": "Label", "Text": {} }] }])");
    Make();
    KELView& line = window->AddChild(KELItem::Rating)->View();
    // The content is the same as a key, so a translation of the label would show.
    line.Here().GetBelow<TextField>(Inactive::Skip)->SetContent("UI_OK");
    Frame();
    // The label shows what was typed, so localizing has to leave it alone although it is a text of
    // this view.
    line.Localize();
    EXPECT_EQ(line.GetWidget("Label")->Content(), "UI_OK");
}
