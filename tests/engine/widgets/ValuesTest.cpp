/*
 * Drives sliders, text fields, drop-downs and focus with simulated input and checks the values
 * they end up with. A test calls Show first, then feeds keys, text or clicks through the helpers,
 * which run a frame after each change so that the widgets can react before the next one. Clicks
 * are given in canvas units from the lower left corner, so they depend on the rects in the
 * templates. Focus is shared through Selection, which the slider, the field and plain selectables
 * all use.
 */
#include "engine/input/Gamepads.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Pointer.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/controls/DropDown.h"
#include "engine/widgets/controls/Slider.h"
#include "engine/widgets/controls/TextField.h"
#include "tests/engine/widgets/WidgetsTest.h"

using namespace engine;

class WidgetValuesTest : public WidgetsTest
{
protected:
    void Type(const std::string& text)
    {
        Keyboard::Type(text);
        Frame();
    }
    // Feeds both the held state and the editing stroke, since sliders and text fields are tested
    // with the same helper. The frame after the release lets the next Press of the same key count
    // as a new one.
    void Press(Key key)
    {
        Keyboard::Set(key, true);
        Keyboard::Edit(key);
        Frame();
        Keyboard::Set(key, false);
        Frame();
    }
    // The button going down and coming up get a frame each, so the widgets see two separate
    // changes.
    void Click(Vec2 place)
    {
        Pointer::MoveTo(place);
        for (bool isDown : {true, false})
        {
            Pointer::Set(0, isDown);
            Frame();
        }
    }
};

// The slider covers 0 to 200 across and 0 to 50 up, the field the same width from 100 to 150 up.
// The clicks in the tests rely on these places.
constexpr const char* controls = R"(
    { "name": "Slider", "rect": { "anchor": "bottomLeft", "pivot": [0, 0], "size": [200, 50] }, "Image": {},
      "Slider": { "maximum": 100, "wholeNumbers": true, "handle": "Slider/Handle" }, "children": [{ "name": "Handle" }] },
    { "name": "Field", "rect": { "anchor": "bottomLeft", "pivot": [0, 0], "position": [0, 100], "size": [200, 50] }, "Image": {},
      "TextField": { "text": "0", "label": "Field/Label", "hint": "Field/Hint" }, "children": [
        { "name": "Label", "rect": { "anchor": "fill", "pivot": [0, 0.5] }, "Text": {} }, { "name": "Hint", "Text": { "text": "?" } }] })";

TEST_F(WidgetValuesTest, SliderAndFieldMaySetEachOther)
{
    Show(controls);
    Slider& slider = Get<Slider>("Slider");
    TextField& field = Get<TextField>("Field");
    int changes = 0;
    // The two handlers call each other, and this ends only because setting a value that is already
    // there raises no Changed. For 30.4 the slider rounds to 30, the field becomes "30" and sets
    // the slider to 30 again, where it stops.
    slider.Changed.Add(&slider, [&](float value) { ++changes, field.SetContent(std::to_string(int(value))); });
    field.Changed.Add(&field, [&](std::string text) { ++changes, slider.SetValue(float(std::atoi(text.c_str()))); });

    slider.SetValue(30.4f);
    EXPECT_EQ(field.Content(), "30");
    // The slider cuts 140 to 100 and reports that, so the field is set a second time from within
    // its own change.
    field.SetContent("140");   // more than the slider has
    EXPECT_EQ(slider.Value(), 100);
    EXPECT_EQ(field.Content(), "100");
    changes = 0;
    // 170 is cut to the 100 that the slider already has, so neither call counts as a change.
    slider.SetValue(170);
    slider.SetValue(100);
    EXPECT_EQ(changes, 0);
    // A lower maximum pulls the value down with it and reports the new one.
    slider.SetMaximum(60);
    EXPECT_EQ(field.Content(), "60");

    // 50 of 200 units is a quarter, and a quarter of the new maximum 60 is 15.
    Click({50, 25});   // a quarter of the way
    EXPECT_EQ(slider.Value(), 15);
    EXPECT_EQ(Selection::Current(), Ref<Selectable>(slider));
}

TEST_F(WidgetValuesTest, AKeyMovesASliderFinelyAndFastWhileItIsHeld)
{
    Show(controls);
    Slider& slider = Get<Slider>("Slider");
    Selection::Select(slider);
    // Each separate press is worth one whole step, so seven of them give 7. Holding the key for
    // three seconds then has to cover the other 93.
    for (int presses = 0; presses < 7; ++presses)
    {
        Press(Key::Right);
        Run(0.2);
    }
    EXPECT_EQ(slider.Value(), 7);
    Keyboard::Set(Key::Right, true);
    Run(3);
    EXPECT_EQ(slider.Value(), 100);
    Keyboard::Set(Key::Right, false);
    Run(0.2);

    // On a wide range one press takes a coarser step and lands on a round number: 8,123 goes to
    // 8,000, not to 8,122.
    slider.SetMaximum(45'210);
    slider.SetValue(8'123);
    Press(Key::Left);
    EXPECT_EQ(slider.Value(), 8'000);
}

/// The driver still steers when a window opens over the battle.
TEST_F(WidgetValuesTest, AStickThatWasHeldBeforeMovesNoFocusAndHindersNoKey)
{
    Show(controls);
    // The stick is pushed before anything is selected and never let go, so the keys below have to
    // work against it.
    Gamepads::Set(PadAxis::LeftY, 1);
    Run(1);
    Selection::Select(Get<Slider>("Slider"));
    Run(1);
    EXPECT_EQ(Selection::Current()->Here().Name, "Slider");
    for (const auto& [key, name] : {std::pair(Key::Up, "Field"), {Key::Down, "Slider"}})
    {
        Press(key);
        Run(1);
        EXPECT_EQ(Selection::Current()->Here().Name, name);
    }
}

TEST_F(WidgetValuesTest, AFieldIsTypedInWhileItHasTheKeyboard)
{
    Show(controls);
    TextField& field = Get<TextField>("Field");
    std::vector<std::string> sent;
    field.Submitted.Add(&field, [&](std::string text) { sent.push_back(text); });
    // Without focus the typed letter goes nowhere.
    Type("x");
    EXPECT_EQ(field.Content(), "0");

    field.Focus();
    EXPECT_TRUE(Keyboard::WantsText());
    Press(Key::Backspace);
    EXPECT_EQ(field.Content(), "0") << "the key that led to the focus is not for the text";
    Press(Key::Backspace);
    EXPECT_TRUE(root->Find("Field/Hint")->IsActive());
    // The field drops the newline. What is left has 16 letters, with the three of the tag counted,
    // since the label shows typed text without reading markup.
    Type("Маша, <b>ты\n где?");
    EXPECT_EQ(Get<Text>("Field/Label").Lines()[0].letters.size(), 16);   // tags are letters here
    EXPECT_FALSE(root->Find("Field/Hint")->IsActive());
    Click({900, 900});
    EXPECT_FALSE(field.HasFocus());
    EXPECT_TRUE(sent.empty());   // a click elsewhere sends nothing

    // A click at the left edge puts the caret before the first letter, so Delete takes that letter
    // and the typed one replaces it. Enter then sends the text and gives up the focus.
    Click({1, 125});
    EXPECT_EQ(field.Caret(), 0);
    Press(Key::Delete);
    Type("П");
    Press(Key::Enter);
    EXPECT_EQ(sent, std::vector<std::string>{"Паша, <b>ты где?"});
    EXPECT_FALSE(field.HasFocus());
    Click({199, 125});
    EXPECT_TRUE(field.HasFocus());   // again, though it was still selected
}

TEST_F(WidgetValuesTest, ADragMarksWhatTheNextLetterReplaces)
{
    Show(controls);
    TextField& field = Get<TextField>("Field");
    field.SetContent("one two");
    // The frame between the press and the move is needed for the drag to have a start. It runs
    // from edge to edge, so all 7 letters are marked and the next one typed replaces them.
    Pointer::MoveTo({1, 125});
    Pointer::Set(0, true);
    Frame();
    Pointer::MoveTo({199, 125});
    Frame();
    Pointer::Set(0, false);
    Frame();
    EXPECT_EQ(field.Caret(), 7);
    Type("x");
    EXPECT_EQ(field.Content(), "x");
}

TEST_F(WidgetValuesTest, EditingKnowsWordsMarksAndTheClipboard)
{
    Start();
    TextEdit edit;
    edit.SetContent("one two  три");
    // In a stroke the third value extends the selection, and the fourth makes a key work on whole
    // words or as a command. The caret counts letters, not bytes.
    struct Case
    {
        KeyStroke stroke;
        const char* text;
        int caret;
    };
    KeyStroke wordLeft{"", Key::Left, false, true}, markWordLeft{"", Key::Left, true, true},
        cut{"", Key::X, false, true}, paste{"", Key::V, false, true}, markAll{"", Key::A, false, true};
    // Every case goes on from the text, caret, selection and clipboard that the one before left,
    // so their order matters. The caret goes from 12 to 9, then to 4 while marking "two  ". The
    // cut takes these five letters and the paste puts them back at the end, 7 + 5 = 12. Left with
    // a selection only drops it at its left edge, which is why 11 comes twice. Backspace at the
    // start changes nothing.
    for (const auto& [stroke, text, caret] :
        {Case{wordLeft, "one two  три", 9}, {markWordLeft, "one two  три", 4}, {cut, "one три", 4},
            {{"", Key::End}, "one три", 7}, {paste, "one триtwo  ", 12}, {{"", Key::Left, true}, "one триtwo  ", 11},
            {{"", Key::Left}, "one триtwo  ", 11}, {{"ё"}, "one триtwo ё ", 12},
            {{"", Key::Backspace, false, true}, "one триtwo  ", 11}, {markAll, "one триtwo  ", 12}, {{"a"}, "a", 1},
            {{"", Key::Home}, "a", 0}, {{"", Key::Backspace}, "a", 0}, {{"", Key::Delete}, "", 0}})
    {
        edit.Take(stroke);
        EXPECT_EQ(edit.Content(), text);
        EXPECT_EQ(edit.Caret(), caret) << text;
    }
}

TEST_F(WidgetValuesTest, ADropDownListsItsOptions)
{
    // The drop-down names its option template as a resource, so the file is written before the
    // scene that refers to it.
    Write("resources/Item.object.json", R"({ "rect": { "size": [200, 40] }, "Image": {}, "Text": {} })");
    Show(
        R"({ "name": "Down", "rect": { "anchor": "bottomLeft", "pivot": [0, 0], "position": [0, 500], "size": [200, 50] }, "Image": {},
        "DropDown": { "caption": "Down/Caption", "list": "Down/List", "item": "Item" }, "children": [ { "name": "Caption", "Text": {} },
            { "name": "List", "rect": { "anchor": "bottomLeft", "pivot": [0, 1], "size": [200, 0] }, "RowLayout": { "vertical": true }, "FitContent": { "height": true } }] },
        { "name": "Above", "rect": { "anchor": "fill" }, "Image": { "takesPointer": false } })");
    DropDown& down = Get<DropDown>("Down");
    std::vector<int> chosen;
    down.Changed.Add(&down, [&](int index) { chosen.push_back(index); });
    // New options show the first one as the caption without raising Changed: the list of chosen
    // indexes holds only the later click.
    down.SetOptions({"Dustfinch", "Kettle", "Brushfox"});
    EXPECT_EQ(Get<Text>("Down/Caption").Content(), "Dustfinch");

    Click({100, 525});
    EXPECT_TRUE(down.IsShown());
    // The list hangs down from 500 and each option is 40 high, so the second spans 420 to 460.
    Click({100, 440});   // the second one
    EXPECT_EQ(down.Caption(), "Kettle");
    EXPECT_FALSE(down.IsShown());
    Click({100, 525});
    // A click outside closes the list without a choice, and its options are removed when it
    // closes.
    Click({900, 900});
    EXPECT_FALSE(down.IsShown());
    EXPECT_EQ(chosen, std::vector{1});
    EXPECT_EQ(root->Find("Down/List")->ChildCount(), 0);

    // Twenty options of 40 make 800 units, but only 500 lie below the button. The list is moved up
    // to fit, and the place noted here shows that Hide puts it back.
    down.SetOptions(std::vector<std::string>(20, "Saltfox"));
    const Vec2 place = Rect("Down/List").AnchoredPosition();
    Click({100, 525});
    // While it is open, the list is found directly under the root and no longer under Down.
    const Bounds list = root->Find("List")->Get<LayoutRect>()->OnCanvas();
    EXPECT_EQ(list.Min.y, 0) << "it would reach below the screen";
    EXPECT_EQ(list.Size().y, 800);
    down.Hide();
    EXPECT_EQ(Rect("Down/List").AnchoredPosition(), place);
}

TEST_F(WidgetValuesTest, TheSelectionMovesToTheNearestInTheDirection)
{
    Show(R"({ "name": "A", "rect": { "size": [40, 40] }, "Selectable": { "target": "A" }, "Image": {} },
        { "name": "B", "rect": { "position": [200, 0] }, "Selectable": { "interactable": false } },
        { "name": "C", "rect": { "position": [300, 50], "size": [40, 40] }, "Selectable": {}, "Image": {} },
        { "name": "D", "rect": { "position": [100, 200], "size": [40, 40] }, "Selectable": {}, "Image": {} })");
    auto selected = [] { return Selection::Current() ? Selection::Current()->Here().Name : ""; };
    Selection::Select(Get<Selectable>("A"));
    // B lies straight to the right of A but is not interactable, so C is chosen. Down from D goes
    // to A, about 224 units away, and not to C at 250. Where nothing lies in the direction, the
    // selection stays.
    for (auto [key, name] :
        {std::pair(Key::Right, "C"), {Key::Up, "D"}, {Key::Up, "D"}, {Key::Down, "A"}, {Key::Left, "A"}})
    {
        Press(key);
        EXPECT_EQ(selected(), name);
    }
    // Switching off the selected object also clears the selection.
    root->Find("A")->SetActive(false);
    EXPECT_EQ(selected(), "");
}

TEST_F(WidgetValuesTest, AGraphicShowsTheStateOfItsSelectable)
{
    Show(R"({ "name": "A", "Image": { "color": "#808080" }, "Selectable": { "target": "A", "colors":
        { "highlighted": "#FF0000", "disabled": "#00FF00", "fadeTime": 0 } } })");
    Selectable& a = Get<Selectable>("A");
    // The fade time is 0, so one frame is enough for the new state to show.
    auto shown = [&] {
        Frame();
        return Get<Image>("A").Shown();
    };
    // The state's colour multiplies the image's own, so a red highlight leaves only the red part
    // of the grey.
    float grey = 128 / 255.f;
    EXPECT_EQ(shown(), Colour(grey, grey, grey));
    Selection::Select(a);
    EXPECT_EQ(shown(), Colour(grey, 0, 0));
    // The object is still selected when it is disabled, and the disabled colour wins.
    a.SetInteractable(false);
    EXPECT_EQ(shown(), Colour(0, grey, 0));
    a.SetInteractable(true);
    EXPECT_EQ(shown(), Colour(grey, grey, grey));   // the highlight was dropped
}
