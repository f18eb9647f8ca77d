/*
 * Turns a finger's drag into a limited value and writes it to two axes of a CodeDevice.
 * PointerPressed fixes m_zero, the pixel that means zero; Dragged measures from there, and
 * SetValue moves the knob and the axes together. Clear resets the value on release and on
 * deactivation. TouchRegion passes its own pointer events on, so that a touch in its area drives
 * the joystick.
 */
#include "engine/widgets/controls/TouchJoystick.h"

#include "engine/base/objects/Creatable.h"
#include "engine/input/InputPlayer.h"
#include "engine/resources/Fields.h"
#include "engine/scene/Tween.h"
#include "engine/widgets/Canvas.h"

namespace engine
{
ENGINE_CLASS(TouchJoystick)
ENGINE_CLASS(TouchRegion)

void TouchJoystick::Fields(FieldList& fields)
{
    RectPart::Fields(fields);
    fields("knob", m_knob)("radius", m_radius)("device", m_device)("axisX", m_axisX)("axisY", m_axisY)("axes", m_axes);
    fields("movesToTouch", m_movesToTouch)("animatesMove", m_animatesMove)("animatesReturn", m_animatesReturn);
    fields("touchedDown", TouchedDown)("touchedUp", TouchedUp);
}

void TouchJoystick::StepCreate() { m_home = Rect().AnchoredPosition(); }

void TouchJoystick::SetValue(Vec2 value)
{
    m_value = Limited(value, 1);
    if (m_axes == JoystickAxes::Horizontal)
        m_value.y = 0;
    else if (m_axes == JoystickAxes::Vertical)
        m_value.x = 0;
    if (m_knob)
        m_knob->SetAnchoredPosition(m_value * m_radius);
    CodeDevice& device = InputPlayer::Get().DeviceFromCode(m_device);
    device.SetAxis(m_axisX, m_value.x);
    device.SetAxis(m_axisY, m_value.y);
}

void TouchJoystick::MoveTo(Vec2 position, bool isAnimated)
{
    constexpr double seconds = 0.1;
    LayoutRect& rect = Rect();
    std::string id = "TouchJoystick" + std::to_string(Serial());
    // Otherwise a return that is still running and a new move would both set the position.
    Tweens::Kill(id);
    if (!isAnimated)
        return rect.SetAnchoredPosition(position);
    Tween::To<Vec2>([&rect] { return rect.AnchoredPosition(); },
        [&rect](Vec2 place) { rect.SetAnchoredPosition(place); }, position, seconds)
        .Bound(*this)
        .Named(id);
}

void TouchJoystick::PointerPressed(Vec2 position)
{
    Ref<Canvas> canvas = Rect().TheCanvas();
    // A second press during a touch is ignored, or it would shift the zero under the first finger.
    if (!canvas || m_isTouched)
        return;
    m_isTouched = true;
    Vec2 way = Rect().ToLocal(position * canvas->UnitsPerPixel()) - Rect().Rect().Centre();
    // A fixed joystick has its zero at its centre, so an off-centre press counts at once: 80
    // pixels to the right, with 0.5 units per pixel and a radius of 100, give 0.4. A floating one
    // starts at 0 under the finger.
    m_zero = m_movesToTouch ? position : position - way / canvas->UnitsPerPixel();
    if (m_movesToTouch)
        MoveTo(Rect().AnchoredPosition() + way, m_animatesMove);
    // Needs m_isTouched and m_zero to be set already.
    Dragged(position, position);
    TouchedDown();
}

void TouchJoystick::Dragged(Vec2, Vec2 to)
{
    if (Ref<Canvas> canvas = Rect().TheCanvas(); canvas && m_isTouched)
        SetValue((to - m_zero) * (canvas->UnitsPerPixel() / m_radius));
}

void TouchJoystick::PointerReleased()
{
    if (!m_isTouched)
        return;
    Clear();
    if (m_movesToTouch)
        MoveTo(m_home, m_animatesReturn);
}

void TouchJoystick::Clear()
{
    SetValue({});
    // The flag is cleared before the event, so a handler that calls Clear again doesn't raise it
    // twice.
    if (std::exchange(m_isTouched, false))
        TouchedUp();
}

// The region

void TouchRegion::Fields(FieldList& fields)
{
    Graphic::Fields(fields);
    fields("joystick", m_joystick);
}

void TouchRegion::PointerPressed(Vec2 position)
{
    if (m_joystick)
        m_joystick->PointerPressed(position);
}

void TouchRegion::PointerReleased()
{
    if (m_joystick)
        m_joystick->PointerReleased();
}

void TouchRegion::Dragged(Vec2 from, Vec2 to)
{
    if (m_joystick)
        m_joystick->Dragged(from, to);
}
}
