#include "engine/base/Global.h"
#include "engine/input/Gamepads.h"
#include "engine/input/Keyboard.h"
#include "engine/render/Screen.h"
#include "engine/scene/World.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/Pointers.h"
#include "engine/widgets/Selectable.h"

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
    double moveAgain = 0;
};
Global<State> state;

template<class F> void Tell(const Ref<Selectable>& selectable, F call)
{
    if (selectable)
        for (const Ref<ISelectTarget>& part : selectable->Here().GetAll<ISelectTarget>())
            World::Guard("a notice of the selection failed", &*part.template As<Object>(), [&] { call(*part); });
}

Vec2 Middle(const Selectable& selectable)
{
    Vec2 middle = selectable.Rect().Rect().Centre();
    Vec3 place = selectable.Here().ToWorld({middle.x, middle.y, 0});
    return {place.x, place.y};
}

/// Returns the topmost graphic that takes the pointer on the whole screen, such as the sheet behind a dialog.
Ref<Graphic> TopmostSheet()
{
    const Vec2 screen{float(Screen::Size().width - 1), float(Screen::Size().height - 1)};
    for (Vec2 corner : {Vec2{1, 1}, screen})   // a bar along one edge may lie over the sheet
        if (Ref<Graphic> hit = Pointers::HitAt(corner))
        {
            const Vec2 needed = screen * hit->Rect().TheCanvas()->UnitsPerPixel();
            if (hit->Rect().Width() >= needed.x && hit->Rect().Height() >= needed.y)
                return hit;
        }
    return {};
}

/// Returns the sibling indices from the root down to the object. They sort in drawing order.
std::vector<int> DrawingOrder(const SceneObject& object)
{
    std::vector<int> path = object.Parent() ? DrawingOrder(*object.Parent()) : std::vector<int>();
    path.push_back(object.SiblingIndex());
    return path;
}

bool IsCovered(const Selectable& selectable, const Ref<Graphic>& sheet)
{
    return sheet && sheet->Rect().TheCanvas() == selectable.Rect().TheCanvas() &&
        !sheet->Here().IsBelow(selectable.Here()) && DrawingOrder(selectable.Here()) < DrawingOrder(sheet->Here());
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

void Move(Vec2 direction)
{
    Ref<Selectable> from = Current();
    if (!from || from->TakesMove(direction))
        return;
    const Ref<Graphic> sheet = TopmostSheet();   // the focus doesn't go where the pointer can't
    Ref<Selectable> best;
    float bestScore = 0;
    for (const Ref<Selectable>& other : FindAll<Selectable>(Inactive::Skip))
    {
        Vec2 way = Middle(*other) - Middle(*from);
        float score = Dot(way, direction) / std::max(SqrLength(way), 0.001f);   // prefers near controls straight ahead
        if (other != from && other->IsLive() && other->Interactable() && score > bestScore && !IsCovered(*other, sheet))
        {
            best = other;
            bestScore = score;
        }
    }
    if (best)
        Select(best);
}

void Frame()
{
    Vec2 direction = Direction();
    double now = Time().RealTime();
    bool isNew = std::exchange(state->direction, direction) != direction;
    if (direction == Vec2() || (!isNew && now < state->moveAgain))
        return;
    state->moveAgain = now + (isNew ? firstRepeat : nextRepeat);
    Move(direction);
}
}
