/*
 * Keeps track of the control that has the focus and moves it by arrow keys, gamepad cross and
 * stick. Once a frame, Follow turns each held direction into single moves with repeats. Move
 * gathers the controls that can be reached, lets FocusWay choose among them and passes the choice
 * to Select, which notifies both sides. They share one State, which also remembers the last step
 * so that it can be undone.
 */
#include "engine/base/Global.h"
#include "engine/input/Gamepads.h"
#include "engine/input/Keyboard.h"
#include "engine/scene/World.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/FocusWay.h"
#include "engine/widgets/Pointers.h"
#include "engine/widgets/Selectable.h"
#include "engine/widgets/controls/ScrollView.h"

namespace engine::Selection
{
namespace
{
constexpr double firstRepeat = 0.4;   // seconds
constexpr double nextRepeat = 0.1;

struct Held
{
    Vec2 direction;
    Ref<Selectable> ledTo;   // by that direction
    double moveAgain = 0;
};
struct Step
{
    Ref<Selectable> from, to;
    Vec2 direction;
};
struct State
{
    Ref<Selectable> selected;
    Step last;
    Held keys, stick;   // apart, since a driver goes on steering with the stick while he uses the cross
};
Global<State> state;

template<class F> void Tell(const Ref<Selectable>& selectable, F call)
{
    if (selectable)
        for (const Ref<ISelectTarget>& part : selectable->Here().GetAll<ISelectTarget>())
            World::Guard("a notice of the selection failed", &*part.template As<Object>(), [&] { call(*part); });
}

/// A scroll bar that can't show the focus is for pointers only, since lists follow the focus.
bool TakesFocus(const Ref<Selectable>& control)
{
    // One part that refuses the press is enough to rule the control out.
    return control->IsLive() && control->Interactable() && (control->Target() || !control.As<ScrollBar>()) &&
        std::ranges::all_of(control->Here().GetAll<ISelectTarget>(), &ISelectTarget::TakesPress);
}

/// Of the arrow keys and a gamepad's cross: one of four directions, or none.
Vec2 KeysDirection()
{
    const auto way = [](Key negative, Key positive, PadButton padNegative, PadButton padPositive) {
        // Opposite inputs cancel each other, and the limit keeps an arrow key and the cross from
        // adding up to more than one step.
        const int moved = Keyboard::Held(positive) - Keyboard::Held(negative) + Gamepads::Held(padPositive) -
            Gamepads::Held(padNegative);
        return float(Limit(moved, -1, 1));
    };
    const float x = way(Key::Left, Key::Right, PadButton::Left, PadButton::Right);
    // Sideways wins over up and down, so a diagonal never comes out.
    return x != 0 ? Vec2{x, 0} : Vec2{0, way(Key::Down, Key::Up, PadButton::Down, PadButton::Up)};
}

Vec2 StickDirection()
{
    constexpr float farEnough = 0.5f;
    const auto way = [](PadAxis axis) {
        const float moved = Gamepads::Axis(axis);
        // Rounding to a full step keeps the direction equal from frame to frame while the stick
        // trembles: 0.7 and 0.8 both give 1, and 0.4 gives 0.
        return std::abs(moved) < farEnough ? 0 : std::copysign(1.f, moved);
    };
    const float x = way(PadAxis::LeftX);
    return x != 0 ? Vec2{x, 0} : Vec2{0, way(PadAxis::LeftY)};
}

/// A direction that is held goes on only from where it has led, so whoever still steers when a window opens doesn't
/// move its focus.
void Follow(Held& held, Vec2 direction)
{
    const double now = Time().RealTime();
    // Letting go is stored too, so the next push in the same direction counts as new.
    const bool isNew = std::exchange(held.direction, direction) != direction;
    const bool mayRepeat = now >= held.moveAgain && Current() == held.ledTo;
    if (direction == Vec2() || (!isNew && !mayRepeat))
        return;
    // Held from second 0, a direction moves the focus at 0, at about 0.4, and then about every 0.1
    // seconds.
    held.moveAgain = now + (isNew ? firstRepeat : nextRepeat);
    Move(direction);
    // Read back after the move, since Move may find nothing and a handler may select something
    // else.
    held.ledTo = Current();
}
}

Ref<Selectable> Current() { return state->selected && !state->selected->IsDying() ? state->selected : nullptr; }

void Select(const Ref<Selectable>& selected)
{
    if (state->selected == selected)
        return;
    // The state changes before the notices, so a handler that asks for the current selection gets
    // the new one.
    Ref<Selectable> old = std::exchange(state->selected, selected);
    Tell(old, [](ISelectTarget& part) { part.Deselected(); });
    if (state->selected == selected)   // unless the handler has selected another
        Tell(selected, [](ISelectTarget& part) { part.Selected(); });
}

bool IsInReach(const Selectable& selectable)
{
    // Tests one point, the control's centre. If a list has scrolled it out of view, the centre of
    // that view stands for it, and a hit on anything in the list will do. Lists further up are
    // then tested with the replaced point.
    Vec3 place = selectable.Rect().OnCanvas().Centre();
    const SceneObject* wanted = &selectable.Here();
    for (Ref<SceneObject> above = selectable.Here(); above; above = above->Parent())
        if (const Ref<ScrollView> list = above->Get<ScrollView>())
            if (const Bounds view = list->View().OnCanvas(); !view.Contains(place))
            {
                place = view.Centre();   // the list would follow the focus
                wanted = &*above;
            }
    // HitAt takes pixels, so the canvas units are converted back.
    const Ref<Graphic> hit = Pointers::HitAt(Vec2{place.x, place.y} / selectable.Rect().TheCanvas()->UnitsPerPixel());
    return hit && hit->Here().IsBelow(*wanted);
}

void Move(Vec2 direction)
{
    Ref<Selectable> from = Current();
    if (!from || from->TakesMove(direction))
        return;
    std::vector<Ref<Selectable>> controls = FindAll<Selectable>(Inactive::Skip);
    std::erase_if(
        controls, [](const Ref<Selectable>& control) { return !TakesFocus(control) || !IsInReach(*control); });
    const Step last = state->last;
    // Only sideways moves are undone, and only while the focus is still where the last step led.
    // After a step right from one control to another, left returns to the first even if a
    // different one is nearer.
    const bool goesBack = direction.x != 0 && direction == -last.direction && from == last.to &&
        std::ranges::find(controls, last.from) != controls.end();
    if (const Ref<Selectable> next = goesBack ? last.from : FocusWay(*from, direction, controls))
    {
        state->last = {from, next, direction};
        Select(next);
    }
}

void Frame()
{
    Follow(state->keys, KeysDirection());
    Follow(state->stick, StickDirection());
}
}
