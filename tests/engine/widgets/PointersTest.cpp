/*
 * Drives mouse, fingers and wheel through the widgets and compares what listeners, scroll views
 * and a joystick make of them. Input is set first and takes effect in the next frame, so the
 * helpers run one after each change. Listeners append to `told`, and Told() hands that text over
 * and empties it, so each check sees just the events since the one before. The order within the
 * text counts too.
 */
#include "engine/base/objects/Creatable.h"
#include "engine/input/InputPlayer.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Pointer.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/OpacityGroup.h"
#include "engine/widgets/controls/ScrollView.h"
#include "engine/widgets/controls/TouchJoystick.h"
#include "tests/engine/widgets/WidgetsTest.h"

using namespace engine;

namespace
{
std::string told;   // "+" entered, "-" left, "p" pressed, "r" released, "c" clicked, each behind the object's name

class Listener final : public Component, public virtual IPointerTarget
{
public:
    void PointerEntered() override { Tell("+"); }
    void PointerLeft() override { Tell("-"); }
    void PointerPressed(Vec2) override { Tell("p"); }
    void PointerReleased() override { Tell("r"); }
    void PointerClicked() override { Tell("c"); }

private:
    void Tell(const char* what) { told += Here().Name + what + " "; }
};
ENGINE_CLASS(Listener)
}

class PointersTest : public WidgetsTest
{
protected:
    void MoveTo(Vec2 place)
    {
        Pointer::MoveTo(place);
        Frame();
    }
    void Hold(bool isDown)
    {
        Pointer::Set(0, isDown);
        Frame();
    }
    // Moving first gives the target a frame in which it is entered before it is pressed.
    void Click(Vec2 place)
    {
        MoveTo(place);
        Hold(true);
        Hold(false);
    }
    static std::string Told() { return std::exchange(told, ""); }
};

// A is 400 × 400 at (0, 0); in it B, 200 × 200, with a picture C of its own above a part of it; D lies beside A.
constexpr const char* nested = R"(
    { "name": "A", "rect": { "anchor": "bottomLeft", "pivot": [0, 0], "size": [400, 400] }, "Image": {}, "Listener": {}, "children": [
        { "name": "B", "rect": { "anchor": "bottomLeft", "pivot": [0, 0], "size": [200, 200] }, "Image": {}, "Listener": {}, "children": [
            { "name": "C", "rect": { "anchor": "bottomLeft", "pivot": [0, 0], "size": [100, 300] }, "Image": {} } ] } ] },
    { "name": "D", "rect": { "anchor": "bottomLeft", "pivot": [0, 0], "position": [500, 0], "size": [100, 100] }, "Image": {}, "Listener": {} })";

TEST_F(PointersTest, TheNearestTargetAtOrAboveTheTopmostGraphicIsTold)
{
    Show(nested);
    // A lies under the pointer as well, but only the nearest listener is told.
    MoveTo({150, 150});
    EXPECT_EQ(Told(), "B+ ");
    // The point is outside B's own square, yet C hangs in B. B therefore stays the target and
    // hears nothing new.
    MoveTo({50, 250});   // on C, which has no part that listens
    EXPECT_EQ(Told(), "");
    MoveTo({350, 350});
    EXPECT_EQ(Told(), "B- A+ ");
    MoveTo({1000, 500});
    EXPECT_EQ(Told(), "A- ");
}

TEST_F(PointersTest, ThePressedOneGetsTheReleaseAndAClickWhenItHappensThere)
{
    Show(nested);
    Click({150, 150});
    EXPECT_EQ(Told(), "B+ Bp Br Bc ");
    // The press belongs to B until the button is up: B gets the release even over A, but no click.
    Hold(true);
    MoveTo({350, 350});
    Hold(false);
    EXPECT_EQ(Told(), "Bp B- A+ Br ");
    Hold(true);
    // An inactive object still gets its leave and its release, so that it can end what the press
    // began.
    root->Find("A")->SetActive(false);
    Hold(false);
    EXPECT_EQ(Told(), "Ap A- Ar ");
}

TEST_F(PointersTest, WhatCannotBeSeenOrCaughtIsPassedOver)
{
    struct Case
    {
        const char* parts;
        const char* told;
    };
    // A picture of 100 × 100 above the left half of one of 200 × 200, in a parent of 100 × 200.
    for (auto [parts, expected] : {Case{R"("Image": {}, "Listener": {})", "Top+ "},
             {R"("Image": { "takesPointer": false }, "Listener": {})", "Low+ "},
             {R"("Image": {}, "active": false, "Listener": {})", "Low+ "},
             {R"("Image": {}, "OpacityGroup": { "catchesPointer": false }, "Listener": {})", "Low+ "},
             {R"("Image": { "switchedOn": false }, "Listener": {})", "Low+ "}, {R"("Image": {})", ""}})
    {
        Show(
            R"({ "name": "Low", "rect": { "anchor": "bottomLeft", "pivot": [0, 0], "size": [200, 200] }, "Image": {}, "Listener": {} },
                { "name": "Clip", "rect": { "anchor": "bottomLeft", "pivot": [0, 0], "size": [100, 200] }, "Clip": {}, "children": [
                    { "name": "Top", "rect": { "anchor": "bottomLeft", "pivot": [0, 0], "size": [200, 200] }, )" +
            std::string(parts) + "} ] }");
        MoveTo({50, 50});
        // The last case expects nothing: Top catches the pointer although neither it nor a parent
        // listens, and Low beneath it is not told.
        EXPECT_EQ(Told(), expected) << parts;
        MoveTo({150, 50});   // cut off there
        // Where Low was the target from the start, moving on within it tells nothing new, hence
        // the second condition.
        EXPECT_TRUE(Told().ends_with("Low+ ") || std::string(expected) == "Low+ ") << parts;
        Stop();
    }
}

TEST_F(PointersTest, ALockedCursorTouchesNothing)
{
    Show(nested);
    MoveTo({150, 150});
    Hold(true);
    // Locking ends the press without a click and leaves the target, although the button is still
    // down.
    Cursor::SetLocked(true);
    Frame();
    EXPECT_EQ(Told(), "B+ Bp Br B- ");
    Hold(false);
    Click({150, 150});
    EXPECT_EQ(Told(), "");
}

TEST_F(PointersTest, APressThatIsCancelledClicksNothing)
{
    Show(nested);
    MoveTo({150, 150});
    Hold(true);
    Pointer::Cancel();   // the window has lost the focus
    Frame();
    Hold(false);
    EXPECT_EQ(Told(), "B+ Bp Br B- B+ ");
    Click({150, 150});
    EXPECT_EQ(Told(), "Bp Br Bc ");
}

TEST_F(PointersTest, AButtonThatWentDownWhileTheCursorWasLockedClicksNothing)
{
    Show(nested);
    MoveTo({150, 150});
    Cursor::SetLocked(true);
    // The button goes down while nothing can be touched. Once unlocked, B is entered again, but a
    // button that is already down is no press, so its release is not told either.
    Hold(true);
    Cursor::SetLocked(false);
    Frame();
    Hold(false);
    EXPECT_EQ(Told(), "B+ B- B+ ");
    Click({150, 150});
    EXPECT_EQ(Told(), "Bp Br Bc ");
}

TEST_F(PointersTest, EachFingerIsAPointerOfItsOwn)
{
    Show(nested);
    // Takes the mouse to an empty spot, so that only the fingers tell something.
    MoveTo({1900, 1000});
    Touches::Set(1, {150, 150});
    Touches::Set(2, {550, 50});
    Frame();
    EXPECT_EQ(Told(), "B+ Bp D+ Dp ");
    Touches::Lift(2);
    Frame();
    EXPECT_EQ(Told(), "Dr Dc D- ");
    // A lifted finger ends as a pointer, so after release and click it leaves its target; a mouse
    // would stay on it.
    Touches::Lift(1);
    Frame();
    EXPECT_EQ(Told(), "Br Bc B- ");
}

class ScrollViewTest : public PointersTest
{
protected:
    /// A view of 100 × 200 at the lower left corner, on a list of ten rows of 50.
    ScrollView& ShowList()
    {
        Show(
            R"({ "name": "View", "rect": { "anchor": "bottomLeft", "pivot": [0, 0], "size": [100, 200] }, "Image": {}, "Clip": {},
            "ScrollView": { "content": "View/List", "verticalBar": "Bar" }, "children": [
                { "name": "List", "rect": { "anchor": "topLeft", "pivot": [0, 1], "size": [100, 0] }, "Image": {}, "FitContent": { "height": true },
                  "RowLayout": { "vertical": true }, "Listener": {}, "many": { "rect": { "size": [100, 50] }, "at": [[0], [0], [0], [0], [0], [0], [0], [0], [0], [0]] } } ] },
            { "name": "Bar", "rect": { "anchor": "bottomLeft", "pivot": [0, 0], "position": [200, 0], "size": [10, 200] }, "Image": {},
              "ScrollBar": { "handle": "Bar/Handle" }, "children": [{ "name": "Handle", "rect": { "anchor": "fill" }, "Image": {} }] })");
        ScrollView& view = Get<ScrollView>("View");
        view.Moved.Add(&view, [this](Vec2 position) { moves.push_back(position.y); });
        // Lets the view and its bar settle, so that the records cleared below hold nothing from
        // the setup.
        Frame();
        moves.clear();
        told.clear();
        return view;
    }
    std::vector<float> moves;
};

TEST_F(ScrollViewTest, ThePositionRunsFromTheLowerEndToTheUpperOne)
{
    ScrollView& view = ShowList();
    EXPECT_EQ(view.Position(), Vec2(0, 1));
    EXPECT_FLOAT_EQ(Get<ScrollBar>("Bar").Seen(), 0.4f);
    // The list is 500 high in a view of 200, so 300 are hidden, and half of that lies below the
    // view: -150.
    view.SetPosition({0, 0.5f});
    EXPECT_EQ(Place("View/List").y, -150);
    view.SetPosition({0.7f, 0.5f});   // nothing is hidden on that axis
    EXPECT_EQ(moves, std::vector{0.5f});
    EXPECT_EQ(Get<ScrollBar>("Bar").Value(), 0.5f);
    Get<ScrollBar>("Bar").SetValue(0.25f);
    EXPECT_EQ(view.Position().y, 0.25f);

    // A destroyed row leaves the children at once, so Child(0) is the next one. At 0.25 the list
    // stood at -75 with its top at 425; now 400 high, it begins at 25, and with 200 hidden that is
    // -25 / 200 = -0.125.
    for (int i = 0; i < 2; ++i)
        Destroy(root->Find("View/List")->Child(0));
    canvas->UpdateNow();
    EXPECT_EQ(Place("View/List").y + Place("View/List").height, 425);   // the upper end has not moved
    EXPECT_FLOAT_EQ(view.Position().y, -0.125f);

    for (int i = 0; i < 5; ++i)
        Destroy(root->Find("View/List")->Child(0));
    canvas->UpdateNow();
    EXPECT_EQ(view.Position().y, 0);   // all of it could be seen
    Frame();
    EXPECT_EQ(Place("View/List").y + Place("View/List").height, 200) << "no row may stay above the view";
}

TEST_F(ScrollViewTest, ScaledContentScrollsToItsEndsAndFollowsTheMouse)
{
    ScrollView& view = ShowList();
    root->Find("View")->SetLocalScale({0.5f, 0.5f, 1});
    // On the screen both scales cancel out: the list is 500 high in a view of 100, so at the upper
    // end it begins at -400. A drag must convert the mouse's way into the view's units to stay in
    // step.
    view.Content().Here().SetLocalScale({2, 2, 1});   // 1000 high in a view of 200
    Frame();
    EXPECT_FLOAT_EQ(Get<ScrollBar>("Bar").Seen(), 0.2f);
    view.SetPosition({0, 0});
    EXPECT_FLOAT_EQ(Place("View/List").y, 0) << "the lower end can be seen";
    view.SetPosition({0, 1});
    MoveTo({25, 50});
    Hold(true);
    MoveTo({25, 70});
    EXPECT_FLOAT_EQ(Place("View/List").y, -400 + 20) << "it stays under the mouse";
}

TEST_F(ScrollViewTest, TheBarIsDraggedByItsHandleAndJumpsToAPressBesideIt)
{
    ScrollView& view = ShowList();   // the handle covers 120 to 200 of the bar
    MoveTo({205, 160});
    Hold(true);
    EXPECT_EQ(view.Position().y, 1);
    // The handle is 80 high and has 120 to travel, so 60 down is half the way.
    MoveTo({205, 100});
    Hold(false);
    EXPECT_NEAR(view.Position().y, 0.5f, 0.01f);

    // The handle now covers 60 to 140, so this press is beside it and moves the view without any
    // drag.
    MoveTo({205, 10});
    Hold(true);
    EXPECT_EQ(view.Position().y, 0);
}

TEST_F(ScrollViewTest, TheHandleOfALongListFollowsTheMouse)
{
    Show(R"({ "name": "Bar", "rect": { "anchor": "bottomLeft", "pivot": [0, 0], "size": [10, 200] }, "Image": {},
        "ScrollBar": { "handle": "Bar/Handle" }, "children": [{ "name": "Handle", "rect": { "anchor": "fill" }, "Image": {} }] })");
    ScrollBar& bar = Get<ScrollBar>("Bar");
    bar.SetSeen(0.001f);
    bar.SetValue(1);
    Frame();
    // A share of 0.001 would make the handle 0.2 high, but it keeps 10 and travels 190. Grabbed 2
    // above its lower edge, it must keep that distance: 97 - 2 = 95.
    EXPECT_FLOAT_EQ(Place("Bar/Handle").y, 190);
    MoveTo({5, 192});
    Hold(true);
    EXPECT_EQ(bar.Value(), 1);
    MoveTo({5, 97});
    EXPECT_NEAR(Place("Bar/Handle").y, 95, 0.01f);
}

TEST_F(ScrollViewTest, DraggingAndTheWheelStopAtTheEnds)
{
    ScrollView& view = ShowList();
    MoveTo({50, 100});
    Hold(true);
    MoveTo({50, 105});   // not yet a drag
    EXPECT_EQ(view.Position().y, 1);
    Hold(false);
    EXPECT_EQ(Told(), "Listp Listr Listc ");

    Hold(true);
    // From 105 to 165 are 60 of the 300 hidden, so 1 becomes 0.8. The way back is longer and stops
    // at 1.
    MoveTo({50, 165});
    EXPECT_FLOAT_EQ(view.Position().y, 0.8f);
    MoveTo({50, 2});
    EXPECT_FLOAT_EQ(view.Position().y, 1);
    Hold(false);
    EXPECT_EQ(Told(), "Listp Listr ");   // it was no click
    // Two steps of the wheel move 0.8 of the hidden 300, so the next two would pass the lower end.
    Pointer::Turn(-2);
    Frame();
    EXPECT_FLOAT_EQ(view.Position().y, 0.2f);
    Pointer::Turn(-2);
    Frame();
    EXPECT_FLOAT_EQ(view.Position().y, 0);
}

TEST_F(PointersTest, AJoystickGivesItsValueToTheTouchDevice)
{
    Show(
        R"({ "name": "Region", "rect": { "anchor": "bottomLeft", "pivot": [0, 0], "size": [800, 800] }, "TouchRegion": { "joystick": "Stick" } },
        { "name": "Stick", "rect": { "anchor": "bottomLeft", "position": [200, 200], "size": [200, 200] }, "Image": {},
          "TouchJoystick": { "knob": "Stick/Knob", "animatesMove": false, "animatesReturn": false }, "children": [{ "name": "Knob" }] })");
    TouchJoystick& stick = Get<TouchJoystick>("Stick");
    CodeDevice& device = InputPlayer::Get().DeviceFromCode("touchController");
    // The stick is centred on (200, 200) and reaches 100 to each side, so 50 to the right is half.
    MoveTo({250, 200});
    Hold(true);
    EXPECT_EQ(stick.Value(), Vec2(0.5f, 0));
    // Far above both stick and region, the finger still holds the stick; value and knob stop at
    // the rim.
    MoveTo({200, 900});
    EXPECT_EQ(device.Axis(1), 1);
    EXPECT_EQ(Rect("Stick/Knob").AnchoredPosition(), Vec2(0, 100));
    MoveTo({200, 250});
    EXPECT_EQ(device.Axis(1), 0.5f);   // it follows the finger at once
    stick.SetAxes(JoystickAxes::Horizontal);
    MoveTo({230, 250});
    EXPECT_TRUE(SameAs(stick.Value(), Vec2{0.3f, 0})) << stick.Value();
    Hold(false);
    EXPECT_EQ(device.Axis(0), 0);

    stick.SetAxes(JoystickAxes::Both);
    stick.SetMovesToTouch(true);
    // This touch is in the region but far from the stick, which jumps there, starts from zero and
    // returns on release.
    MoveTo({600, 500});
    Hold(true);
    EXPECT_EQ(Rect("Stick").AnchoredPosition(), Vec2(600, 500));
    EXPECT_EQ(stick.Value(), Vec2(0, 0));
    MoveTo({600, 550});
    EXPECT_EQ(stick.Value(), Vec2(0, 0.5f));
    Hold(false);
    EXPECT_EQ(Rect("Stick").AnchoredPosition(), Vec2(200, 200));
}
