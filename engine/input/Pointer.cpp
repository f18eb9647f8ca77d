/*
 * Gathers what devices report about the mouse and touches, and publishes it once a frame.
 * Pointer's setters note changes in the shared Mouse, and Pointer::BeginFrame turns them into the
 * values that the getters read. Touches builds its list from the fingers, with the mouse as one of
 * them. Touches::BeginFrame reads the pointer's new state, so it must run after
 * Pointer::BeginFrame. The cursor's flags change at once.
 */
#include "engine/input/Pointer.h"

#include "engine/base/Global.h"
#include "engine/input/DeviceButton.h"

namespace engine
{
namespace
{
struct Mouse
{
    Vec2 position;
    Vec2 movement;
    float wheel = 0;
    std::array<DeviceButton, 3> buttons;
    bool isCancelled = false;

    // for the next frame
    Vec2 place;
    Vec2 way;
    float turned = 0;
    bool cancels = false;
    std::optional<Vec2> changedAt;   // where a button was pressed or released that this frame has yet to show
    Vec2 lastChange;

    bool isCursorVisible = true;
    bool isCursorLocked = false;
};
Global<Mouse> mouse;
}

Vec2 Pointer::Position() { return mouse->position; }
Vec2 Pointer::Movement() { return mouse->movement; }
float Pointer::Wheel() { return mouse->wheel; }
bool Pointer::Held(int button) { return mouse->buttons.at(size_t(button)).Held(); }
bool Pointer::Pressed(int button) { return mouse->buttons.at(size_t(button)).Pressed(); }
bool Pointer::Released(int button) { return mouse->buttons.at(size_t(button)).Released(); }
bool Pointer::Cancelled() { return mouse->isCancelled; }

void Pointer::MoveTo(Vec2 position)
{
    // A press reports a position too, and that of a locked cursor contains movement which MoveBy has already counted.
    if (!mouse->isCursorLocked)
        mouse->way += position - mouse->place;
    // Updated even while locked, so that the first move after unlocking is measured from the
    // latest reported position.
    mouse->place = position;
}

void Pointer::MoveBy(Vec2 movement) { mouse->way += movement; }

void Pointer::Set(int button, bool isDown)
{
    mouse->buttons.at(size_t(button)).Set(isDown);
    // Uses the place as it is now, so MoveTo has to come before Set. Below, changedAt keeps the
    // first change since the last frame, while lastChange is the latest.
    mouse->lastChange = mouse->place;
    if (!mouse->changedAt)
        mouse->changedAt = mouse->place;
}

void Pointer::Turn(float notches) { mouse->turned += notches; }

void Pointer::Cancel() { mouse->cancels = true; }

void Pointer::BeginFrame()
{
    // After a press at x = 10 and a move to 50, this frame gives 10 and the next one 50.
    mouse->position = std::exchange(mouse->changedAt, std::nullopt).value_or(mouse->place);
    mouse->movement = std::exchange(mouse->way, {});
    mouse->wheel = std::exchange(mouse->turned, 0.f);
    mouse->isCancelled = std::exchange(mouse->cancels, false);
    for (DeviceButton& button : mouse->buttons)
    {
        button.BeginFrame();
        // A change that is left for the next frame needs its place there too: a button pressed at
        // 10 and released at 30 gives 10 first, then 30.
        if (button.IsBehind())
            mouse->changedAt = mouse->lastChange;
    }
}

// Touches

namespace
{
struct Finger
{
    int id;
    Vec2 place;
    bool isLifted = false;
    bool wasSeen = false;
};

struct Screen
{
    std::vector<Finger> fingers;
    std::vector<Touch> touches;
};
Global<Screen> screen;
}

const std::vector<Touch>& Touches::All() { return screen->touches; }

void Touches::Set(int id, Vec2 position)
{
    auto known = std::ranges::find_if(
        screen->fingers, [&](const Finger& finger) { return finger.id == id && !finger.isLifted; });
    if (known == screen->fingers.end())
        screen->fingers.push_back({id, position});
    else
        known->place = position;
}

void Touches::Lift(int id)
{
    for (Finger& finger : screen->fingers)
        finger.isLifted |= finger.id == id;
}

void Touches::BeginFrame()
{
    if (Pointer::Held(0) && !Cursor::IsLocked())
        Set(MouseId, Pointer::Position());
    else
        Lift(MouseId);

    // Goes before the loop, so a finger that was lifted before any frame saw it is still shown
    // once and erased in the next frame.
    std::erase_if(screen->fingers, [](const Finger& finger) { return finger.isLifted && finger.wasSeen; });
    std::vector<Touch> touches;
    for (Finger& finger : screen->fingers)
    {
        // A finger that was seen has a touch from the last frame. For a new one this may be the
        // end, which is then not read.
        auto before = std::ranges::find(screen->touches, finger.id, &Touch::Id);
        Vec2 movement = std::exchange(finger.wasSeen, true) ? finger.place - before->Position : Vec2();
        touches.push_back({finger.id, finger.place, movement, movement != Vec2()});
    }
    screen->touches = std::move(touches);
}

// The cursor

bool Cursor::IsVisible() { return mouse->isCursorVisible; }
bool Cursor::IsLocked() { return mouse->isCursorLocked; }
void Cursor::SetVisible(bool visible) { mouse->isCursorVisible = visible; }
void Cursor::SetLocked(bool locked) { mouse->isCursorLocked = locked; }
}
