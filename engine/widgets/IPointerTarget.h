#pragma once

#include "engine/base/maths/Math.h"

namespace engine
{
/// Receives mouse and touch events. They go to the nearest object at or above the hit graphic that has such components.
/// Positions are in pixels from the lower left corner of the screen.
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

/// Receives drags and the mouse wheel.
class IDragTarget
{
public:
    virtual ~IDragTarget() = default;

    /// Returns whether it accepts a drag with this movement so far, in pixels. If not, its ancestors are asked.
    virtual bool TakesDrag(Vec2 way) const = 0;
    virtual void Dragged(Vec2 from, Vec2 to) = 0;
    /// Returns whether its drag cancels the click.
    virtual bool EndsClicks() const { return false; }
    virtual bool Scrolled(float notches) { return false; }   // returns whether it was handled
};
}
