/*
 * Turns the state of the mouse and of each finger into hover, press, drag, click and scroll calls
 * on widgets. Frame hands each pointer's position and button to Follow, which finds the topmost
 * graphic, climbs to the nearest object with a live target, and calls Hover, Drag and then Press
 * or Release as needed. What a pointer hovers, holds and drags stays in its PointerState between
 * frames, so events come from comparing the old state with the new.
 */
#include "engine/widgets/Pointers.h"

#include "engine/base/Global.h"
#include "engine/input/Pointer.h"
#include "engine/scene/World.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Clip.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/IPointerTarget.h"
#include "engine/widgets/OpacityGroup.h"
#include "engine/widgets/Selectable.h"
#include "engine/widgets/controls/ScrollView.h"

namespace engine
{
namespace
{
/// Finds the topmost graphic that contains the point.
void FindHit(const SceneObject& object, Vec2 point, Graphic*& hit)
{
    // Goes depth first and lets each later match overwrite hit, so a child wins over its parent
    // and a later sibling over an earlier one. An object without a LayoutRect hides its whole
    // subtree from the search.
    const LayoutRect* rect = LayoutRect::Find(object);
    if (!rect || !object.IsActive())
        return;
    const LayoutRect::Parts& parts = rect->parts;
    const Ref<OpacityGroup>& group = parts.opacity;
    bool letsThrough = group && group->IsLive() && (!group->CatchesPointer() || group->Alpha() <= 0);
    // Without a live clip, children that stick out of their parent's rectangle can still be hit.
    bool isCutOff = parts.clip && parts.clip->IsLive() && !rect->Contains(point);
    const Vec3 scale = object.LocalScale();
    bool hasNoArea = scale.x == 0 || scale.y == 0;
    if (letsThrough || isCutOff || hasNoArea)
        return;
    for (const Ref<Graphic>& graphic : parts.graphics)
        if (graphic && graphic->IsLive() && graphic->TakesPointer() && rect->Contains(point))
            hit = &*graphic;
    object.ForEachChild([&](const SceneObject& child) { FindHit(child, point, hit); });
}

/// Returns the nearest object at or above the graphic that has a component of this type.
template<class T> Ref<SceneObject> Nearest(const Ref<Graphic>& hit)
{
    // A part that isn't live is passed over, so the search goes on to the objects above.
    for (Ref<SceneObject> object = hit ? Ref<SceneObject>(hit->Here()) : nullptr; object; object = object->Parent())
        for (const Ref<T>& part : object->GetAll<T>())
            if (part.template As<Component>()->IsLive())
                return object;
    return {};
}

/// The mouse, or one finger.
struct PointerState
{
    Ref<SceneObject> hovered;
    Ref<SceneObject> pressed;
    // Stays the same until the release, even if the pointer leaves it.
    Ref<IDragTarget> dragged;
    std::vector<Ref<IDragTarget>> mayBeDragged;   // from the nearest one up
    Vec2 pressedAt;
    // Still the previous frame's place while Drag runs.
    Vec2 position;
    bool isHeld = false;
    bool isOnWidget = false;   // the press was
    bool mayClick = false;
};

struct State
{
    PointerState mouse;
    std::map<int, PointerState> fingers;
};
Global<State> state;

/// Calls each such component of the object, unless it is being destroyed.
template<class F> void Tell(const Ref<SceneObject>& object, F call)
{
    if (!object || object->IsDying())
        return;
    for (const Ref<IPointerTarget>& target : object->GetAll<IPointerTarget>())
        if (target && target.As<Component>()->SwitchedOn())
            World::Guard("a pointer event failed", &*target.As<Object>(), [&] { call(*target); });
}

void Hover(PointerState& pointer, const Ref<SceneObject>& target)
{
    if (pointer.hovered == target)
        return;
    // The new target is stored before the calls, so a handler already finds the state up to date.
    Ref<SceneObject> left = std::exchange(pointer.hovered, target);
    Tell(left, [](IPointerTarget& part) { part.PointerLeft(); });
    Tell(target, [](IPointerTarget& part) { part.PointerEntered(); });
}

void Press(PointerState& pointer, const Ref<Graphic>& hit, const Ref<SceneObject>& target)
{
    pointer.isHeld = true;
    pointer.mayClick = !hit || !Pointers::IsSliding(hit->Here());
    pointer.pressedAt = pointer.position;
    pointer.pressed = target;
    pointer.isOnWidget = bool(target);
    pointer.dragged = nullptr;
    pointer.mayBeDragged.clear();
    // Climbs from the graphic that was hit rather than from target, so a list can also be dragged
    // by a child that is no pointer target.
    for (Ref<SceneObject> object = hit ? Ref<SceneObject>(hit->Here()) : nullptr; object; object = object->Parent())
        for (const Ref<IDragTarget>& part : object->GetAll<IDragTarget>())
            pointer.mayBeDragged.push_back(part);

    // A press on nothing selectable, or on a control that isn't interactable, clears the focus.
    Ref<SceneObject> selected = Nearest<Selectable>(hit);
    Selection::Select(selected && selected->Get<Selectable>()->Interactable() ? selected->Get<Selectable>() : nullptr);
    Tell(target, [&](IPointerTarget& part) { part.PointerPressed(pointer.position); });
}

void Drag(PointerState& pointer, Vec2 to)
{
    // Measured from the press and not from the last frame, so slow movement adds up until a part
    // takes it. Pressed at (100, 100), moves to (103, 100) and (106, 100) ask with (3, 0) and then
    // (6, 0).
    Vec2 way = to - pointer.pressedAt;
    if (!pointer.dragged && way != Vec2())
        for (const Ref<IDragTarget>& part : pointer.mayBeDragged)
            if (part && part->TakesDrag(way))
            {
                pointer.dragged = part;
                // Emptying pressed also keeps Release from clicking it later.
                if (part->EndsClicks())   // what was pressed moves away with the list
                    Tell(std::exchange(pointer.pressed, {}), [](IPointerTarget& target) { target.PointerReleased(); });
                break;
            }
    // The part gets only the step since the last frame, also in the frame in which it takes the
    // drag.
    if (pointer.dragged && to != pointer.position)
        World::Guard(
            "dragging failed", &*pointer.dragged.As<Object>(), [&] { pointer.dragged->Dragged(pointer.position, to); });
}

void Release(PointerState& pointer, const Ref<SceneObject>& target)
{
    // All press state is reset before the handlers run; the local copy keeps the object for the
    // calls below.
    Ref<SceneObject> pressed = std::exchange(pointer.pressed, nullptr);
    pointer.isHeld = false;
    pointer.dragged = nullptr;
    pointer.mayBeDragged.clear();
    Tell(pressed, [](IPointerTarget& part) { part.PointerReleased(); });
    // A click needs the release over the same object as the press. The activity is checked after
    // PointerReleased, whose handler may have switched the object off.
    if (pressed && pressed == target && pressed->IsActiveInTree() && pointer.mayClick)
        Tell(pressed, [](IPointerTarget& part) { part.PointerClicked(); });
}

void Follow(PointerState& pointer, Vec2 position, bool isHeld)
{
    Ref<Graphic> hit = Pointers::HitAt(position);
    Ref<SceneObject> target = Nearest<IPointerTarget>(hit);
    Hover(pointer, target);
    if (pointer.isHeld)
        Drag(pointer, position);
    // Must come after Drag, which needs the old position, and before Press, which stores the new
    // one as pressedAt.
    pointer.position = position;
    if (isHeld && !pointer.isHeld)
        Press(pointer, hit, target);
    else if (!isHeld && pointer.isHeld)
        Release(pointer, target);
}

/// The pointer is gone: releases what it pressed, without a click.
void Leave(PointerState& pointer)
{
    if (pointer.isHeld)
        Release(pointer, nullptr);
    Hover(pointer, nullptr);
}

void Scroll(Vec2 position, float notches)
{
    // The wheel goes to the nearest part first; one that returns false passes it on to those
    // above.
    Ref<Graphic> hit = Pointers::HitAt(position);
    for (Ref<SceneObject> object = hit ? Ref<SceneObject>(hit->Here()) : nullptr; object; object = object->Parent())
        for (const Ref<IDragTarget>& part : object->GetAll<IDragTarget>())
            if (part->Scrolled(notches))
                return;
}
}

Ref<Graphic> Pointers::HitAt(Vec2 pixel)
{
    Graphic* hit = nullptr;
    // All canvases share one hit, so a later canvas in the list wins over an earlier one. The
    // pixel is converted for each: at 0.5 units per pixel, (200, 100) becomes (100, 50).
    for (const Canvas* canvas : Canvas::All())
        FindHit(canvas->Here(), pixel * canvas->UnitsPerPixel(), hit);
    return hit;
}

bool Pointers::IsWidgetHeld() { return state->mouse.isHeld && state->mouse.isOnWidget; }

bool Pointers::IsSliding(const SceneObject& object)
{
    const Ref<ScrollView> list = object.GetAbove<ScrollView>();
    return list && list->IsSliding();
}

void Pointers::Frame()
{
    if (Cursor::IsLocked() || Pointer::Cancelled())
    {
        // A shot must not click what lies in the middle of the screen. Nor must the release of the fire button click a
        // window that has opened meanwhile, so a held button counts as a press on nothing. The same holds after a
        // cancelled press.
        Leave(state->mouse);
        state->mouse.isHeld = Pointer::Held(0);
        // Release leaves this flag alone, so a press that began on a widget still counts as one
        // until the button is let go.
        state->mouse.isOnWidget &= state->mouse.isHeld;
    }
    else
    {
        Follow(state->mouse, Pointer::Position(), Pointer::Held(0));
        if (Pointer::Wheel() != 0)
            Scroll(Pointer::Position(), Pointer::Wheel());
    }

    const std::vector<Touch> touches = Touches::All();
    // The mouse has been followed above and must not act twice. A new finger gets a fresh state
    // that isn't held, so Follow presses at once.
    for (const Touch& touch : touches)
        if (touch.Id != Touches::MouseId)
            Follow(state->fingers[touch.Id], touch.Position, true);
    for (auto finger = state->fingers.begin(); finger != state->fingers.end();)
    {
        bool isThere = std::ranges::find(touches, finger->first, &Touch::Id) != touches.end();
        if (!isThere)
        {
            // A lifted finger is released where it was last seen, which may click; Leave then only
            // has the hover left to end.
            Follow(finger->second, finger->second.position, false);
            Leave(finger->second);
        }
        finger = isThere ? std::next(finger) : state->fingers.erase(finger);
    }
}
}
