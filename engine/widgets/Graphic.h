#pragma once

#include "engine/base/maths/Math.h"
#include "engine/widgets/RectPart.h"

namespace engine
{
class Painter;

/// The base of the interface's visible components: images and texts.
class Graphic : public RectPart
{
public:
    Colour Tint() const { return m_colour; }
    void SetTint(Colour colour);   // each part is limited to 0..1
    /// A tint on top of its colour, which shows the state of its control.
    void SetShade(Colour shade) { m_shade = shade; }
    Colour Shown() const { return m_colour * m_shade; }
    bool TakesPointer() const { return m_takesPointer; }
    void SetTakesPointer(bool takes) { m_takesPointer = takes; }
    /// Whether its object is painted over the rest of the window, with all below it, neither clipped nor dimmed. The
    /// frame of the focus is, and so are the badges above it.
    bool IsOnTop() const { return m_isOnTop; }

    /// Returns its preferred size along an axis, or none when any size will do.
    virtual std::optional<float> Preferred(int axis) const { return std::nullopt; }
    virtual void Paint(Painter& painter) const = 0;

    void Fields(FieldList& fields) override;

protected:
    void Join(LayoutRect::Parts& parts) override { parts.graphics.push_back(*this); }

private:
    Colour m_colour;
    Colour m_shade;
    bool m_takesPointer = true;
    bool m_isOnTop = false;
};
}
