#pragma once

#include "engine/base/Math.h"

namespace engine
{
/// A part that the pointer acts on: the mouse, or any finger. The nearest object at or above the graphic under it that
/// has such parts is told. Positions are in pixels from the lower left corner of the screen.
class IPointerTarget
{
public:
    virtual ~IPointerTarget() = default;

    virtual void PointerEntered() {}
    virtual void PointerLeft() {}
    virtual void PointerPressed(Vec2 position) {}
    virtual void PointerReleased() {}   // wherever it happens
    virtual void PointerClicked() {}   // pressed and released on the same one, and not dragged
};

/// A part that follows a pressed pointer, or its wheel.
class IDragTarget
{
public:
    virtual ~IDragTarget() = default;

    /// Whether it wants a drag that has gone this way, in pixels, so far. If not, those above it are asked.
    virtual bool TakesDrag(Vec2 way) const = 0;
    virtual void Dragged(Vec2 from, Vec2 to) = 0;
    /// A press that becomes a drag of this one is no click any more.
    virtual bool EndsClicks() const { return false; }
    virtual bool Scrolled(float notches) { return false; }   // false: not for this one
};
}
