#pragma once

#include "engine/base/Enum.h"
#include "engine/base/objects/Action.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/IPointerTarget.h"

namespace engine
{
ENGINE_ENUM(JoystickAxes, Both, Horizontal, Vertical)

/// An on-screen joystick. A finger moves its knob, and the value goes to two axes of a CodeDevice.
class TouchJoystick final : public RectPart, public virtual IPointerTarget, public virtual IDragTarget
{
public:
    Vec2 Value() const { return m_value; }   // -1 to 1 each
    /// Releases the joystick, even while it is touched.
    void Clear();
    bool IsVisible() const { return Here().IsActive(); }
    void SetVisible(bool visible) { Here().SetActive(visible); }
    JoystickAxes Axes() const { return m_axes; }
    void SetAxes(JoystickAxes axes) { m_axes = axes; }
    /// A floating joystick moves to the finger that touches its region.
    void SetMovesToTouch(bool moves) { m_movesToTouch = moves; }
    void SetAnimatesMove(bool animates) { m_animatesMove = animates; }
    void SetAnimatesReturn(bool animates) { m_animatesReturn = animates; }

    Action<> TouchedDown, TouchedUp;

    void PointerPressed(Vec2 position) override;
    void PointerReleased() override;
    bool TakesDrag(Vec2 way) const override { return true; }
    void Dragged(Vec2 from, Vec2 to) override;

    void Fields(FieldList& fields) override;
    void StepCreate() override;
    void StepDeactivate() override { Clear(); }

private:
    void SetValue(Vec2 value);
    void MoveTo(Vec2 position, bool isAnimated);

    Ref<LayoutRect> m_knob;
    float m_radius = 100;   // how far the knob goes, in canvas units
    std::string m_device = "touchController";
    int m_axisX = 0, m_axisY = 1;   // of the device
    JoystickAxes m_axes = JoystickAxes::Both;
    bool m_movesToTouch = false;
    bool m_animatesMove = true;
    bool m_animatesReturn = true;

    Vec2 m_value;
    Vec2 m_home;   // the rest position
    Vec2 m_zero;   // the neutral touch position, in pixels
    bool m_isTouched = false;
};

/// An invisible area whose touches belong to a joystick.
class TouchRegion final : public Graphic, public virtual IPointerTarget, public virtual IDragTarget
{
public:
    void Paint(Painter& painter) const override {}
    void PointerPressed(Vec2 position) override;
    void PointerReleased() override;
    bool TakesDrag(Vec2 way) const override { return true; }
    void Dragged(Vec2 from, Vec2 to) override;
    void Fields(FieldList& fields) override;

private:
    Ref<TouchJoystick> m_joystick;
};
}
