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

struct State
{
    Ref<Selectable> selected;
    Vec2 direction;
    Ref<Selectable> ledTo;   // by that direction
    double moveAgain = 0;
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
    return control->IsLive() && control->Interactable() && (control->Target() || !control.As<ScrollBar>());
}

/// One of four directions, or none.
Vec2 Direction()
{
    auto way = [](Key negative, Key positive, PadButton padNegative, PadButton padPositive, PadAxis stick) {
        float moved = float(Keyboard::Held(positive)) - float(Keyboard::Held(negative)) +
            float(Gamepads::Held(padPositive)) - float(Gamepads::Held(padNegative)) + Gamepads::Axis(stick);
        return std::abs(moved) < 0.5f ? 0 : std::copysign(1.f, moved);
    };
    float x = way(Key::Left, Key::Right, PadButton::Left, PadButton::Right, PadAxis::LeftX);
    return x != 0 ? Vec2{x, 0} : Vec2{0, way(Key::Down, Key::Up, PadButton::Down, PadButton::Up, PadAxis::LeftY)};
}
}

Ref<Selectable> Current() { return state->selected && !state->selected->IsDying() ? state->selected : nullptr; }

void Select(const Ref<Selectable>& selected)
{
    if (state->selected == selected)
        return;
    Ref<Selectable> old = std::exchange(state->selected, selected);
    Tell(old, [](ISelectTarget& part) { part.Deselected(); });
    if (state->selected == selected)   // unless the handler has selected another
        Tell(selected, [](ISelectTarget& part) { part.Selected(); });
}

bool IsInReach(const Selectable& selectable)
{
    Vec3 place = PlaceOf(selectable.Rect()).Centre();
    const SceneObject* wanted = &selectable.Here();
    for (Ref<SceneObject> above = selectable.Here(); above; above = above->Parent())
        if (const Ref<ScrollView> list = above->Get<ScrollView>())
            if (const Bounds view = PlaceOf(list->View()); !view.Contains(place))
            {
                place = view.Centre();   // the list would follow the focus
                wanted = &*above;
            }
    const Ref<Graphic> hit = Pointers::HitAt(Vec2{place.x, place.y} / selectable.Rect().TheCanvas()->UnitsPerPixel());
    return hit && hit->Here().IsBelow(*wanted);
}

void Move(Vec2 direction)
{
    Ref<Selectable> from = Current();
    if (!from || from->TakesMove(direction))
        return;
    std::vector<Ref<Selectable>> controls = FindAll<Selectable>(Inactive::Skip);
    std::erase_if(controls, [&](const Ref<Selectable>& control) {
        return control == from || !TakesFocus(control) || !IsInReach(*control);
    });
    if (const Ref<Selectable> next = FocusWay(*from, direction, controls))
        Select(next);
}

/// A direction that is held goes on only from where it has led, so whoever still steers when a window opens doesn't
/// move its focus.
void Frame()
{
    const Vec2 direction = Direction();
    const double now = Time().RealTime();
    const bool isNew = std::exchange(state->direction, direction) != direction;
    const bool mayRepeat = now >= state->moveAgain && Current() == state->ledTo;
    if (direction == Vec2() || (!isNew && !mayRepeat))
        return;
    state->moveAgain = now + (isNew ? firstRepeat : nextRepeat);
    Move(direction);
    state->ledTo = Current();
}
}
