/*
 * Keeps hover, press and selection as flags and tints a target graphic to match. Pointer and
 * selection calls only set the flags; StepFrame reads them through Wanted and moves the shade
 * towards the result. Activation starts at the wanted colour without a fade, and deactivation
 * gives up the focus.
 */
#include "engine/widgets/Selectable.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"

namespace engine
{
ENGINE_CLASS(Selectable)

void Selectable::Look::Fields(FieldList& fields)
{
    fields("normal", normal)("highlighted", highlighted)("pressed", pressed)("disabled", disabled);
    fields("multiplier", multiplier)("fadeTime", fadeTime);
}

void Selectable::Fields(FieldList& fields)
{
    RectPart::Fields(fields);
    fields("interactable", m_isInteractable)("target", m_target)("colors", m_look);
}

void Selectable::SetInteractable(bool interactable)
{
    m_isInteractable = interactable;
    if (!interactable)
        m_isHovered = m_isPressed = m_isSelected = false;   // the highlight does not come back by itself
}

void Selectable::SetTarget(const Ref<Graphic>& target)
{
    // The old graphic would otherwise keep its last tint.
    if (m_target)
        m_target->SetShade(Colour::White);
    m_target = target;
    m_shown = Wanted();
}

void Selectable::SetColours(const Look& look)
{
    m_look = look;
    m_shown = Wanted();
}

Colour Selectable::Wanted() const
{
    // The order ranks the states: disabled beats pressed, and pressed beats highlighted.
    Colour wanted = !m_isInteractable ? m_look.disabled
        : m_isPressed                 ? m_look.pressed
        : m_isHovered || m_isSelected ? m_look.highlighted
                                      : m_look.normal;
    return {wanted.r * m_look.multiplier, wanted.g * m_look.multiplier, wanted.b * m_look.multiplier, wanted.a};
}

void Selectable::StepActivate()
{
    // The pointer may have left or let go while the control was inactive.
    m_isHovered = m_isPressed = false;
    m_shown = Wanted();
}

void Selectable::StepDeactivate()
{
    if (m_isSelected)
        Selection::Select(nullptr);
}

/// Fades towards the colour of the state.
void Selectable::StepFrame()
{
    if (!m_target)
        return;
    Colour wanted = Wanted();
    // The largest change of a channel in this frame. With a fadeTime of 0.1 and a frame of 0.02
    // seconds it is 0.2, so going from 0 to 1 takes five frames.
    float most = m_look.fadeTime > 0 ? Time().RealFrameTime() / m_look.fadeTime : 1;
    m_shown = {StepTowards(m_shown.r, wanted.r, most), StepTowards(m_shown.g, wanted.g, most),
        StepTowards(m_shown.b, wanted.b, most), StepTowards(m_shown.a, wanted.a, most)};
    m_target->SetShade(m_shown);
}

void Selectable::PointerEntered() { m_isHovered = true; }
void Selectable::PointerLeft() { m_isHovered = false; }
void Selectable::PointerPressed(Vec2) { m_isPressed = true; }
void Selectable::PointerReleased() { m_isPressed = false; }
void Selectable::Selected() { m_isSelected = true; }
void Selectable::Deselected() { m_isSelected = false; }
}
