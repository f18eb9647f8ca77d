#include "engine/base/Global.h"
#include "engine/input/Gamepads.h"
#include "engine/input/Keyboard.h"
#include "engine/scene/World.h"
#include "engine/widgets/Canvas.h"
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
    double moveAgain = 0;
};
Global<State> state;

template<class F> void Tell(const Ref<Selectable>& selectable, F call)
{
    if (selectable)
        for (const Ref<ISelectTarget>& part : selectable->Here().GetAll<ISelectTarget>())
            World::Guard("a notice of the selection failed", &*part.template As<Object>(), [&] { call(*part); });
}

/// On the canvas.
Rectangle Place(const LayoutRect& rect)
{
    const Rectangle local = rect.Rect();
    const Vec3 min = rect.Here().ToWorld({local.x, local.y, 0});
    const Vec3 max = rect.Here().ToWorld({local.x + local.width, local.y + local.height, 0});
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

/// Whether the focus would leave its row, and how far it would go.
using Way = std::pair<bool, float>;

/// Returns none when the other control doesn't lie in that direction. Left and right leave a row only where it ends,
/// for a control that is near.
std::optional<Way> WayTo(const Rectangle& other, const Rectangle& from, Vec2 direction)
{
    constexpr float asideCost = 2;   // a step aside seems longer than one ahead
    constexpr float offCentreCost = 0.001f;   // of equally near ones the straightest
    constexpr float nearRow = 600;   // pixels of the canvas
    const Vec2 sideways{direction.y, direction.x};
    const Vec2 between = other.Centre() - from.Centre(), reach = (other.Size() + from.Size()) / 2;
    const auto gap = [&](Vec2 axis) { return std::abs(Dot(between, axis)) - std::abs(Dot(reach, axis)); };

    const float ahead = gap(direction), aside = gap(sideways);
    const float way =
        std::max(ahead, 0.f) + asideCost * std::max(aside, 0.f) + offCentreCost * std::abs(Dot(between, sideways));
    const bool leavesRow = direction.x != 0 && aside > 0;
    if (Dot(between, direction) <= 0 || (aside > 0 && ahead < 0) || (leavesRow && way > nearRow))
        return std::nullopt;
    return Way{leavesRow, way};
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
    Vec2 place = Place(selectable.Rect()).Centre();
    const SceneObject* wanted = &selectable.Here();
    for (Ref<SceneObject> above = selectable.Here(); above; above = above->Parent())
        if (const Ref<ScrollView> list = above->Get<ScrollView>(); list && !list->View().Contains(place))
        {
            place = Place(list->View()).Centre();   // the list would follow the focus
            wanted = &*above;
        }
    const Ref<Graphic> hit = Pointers::HitAt(place / selectable.Rect().TheCanvas()->UnitsPerPixel());
    return hit && hit->Here().IsBelow(*wanted);
}

void Move(Vec2 direction)
{
    Ref<Selectable> from = Current();
    if (!from || from->TakesMove(direction))
        return;
    const Rectangle start = Place(from->Rect());
    Ref<Selectable> nearest;
    Way shortest{true, std::numeric_limits<float>::infinity()};
    for (const Ref<Selectable>& other : FindAll<Selectable>(Inactive::Skip))
    {
        const std::optional<Way> way = WayTo(Place(other->Rect()), start, direction);
        if (way && *way < shortest && TakesFocus(other) && IsInReach(*other))
        {
            nearest = other;
            shortest = *way;
        }
    }
    if (nearest)
        Select(nearest);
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
