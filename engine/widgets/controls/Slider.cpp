#include "engine/widgets/controls/Slider.h"

#include "engine/base/App.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "engine/widgets/Canvas.h"

namespace engine
{
ENGINE_CLASS(Slider)

namespace
{
/// Returns the next of 1, 2, 5, 10, 20, 50 and so on, also below 1.
float RoundNumber(float atLeast)
{
    const float ten = std::pow(10.f, std::floor(std::log10(atLeast)));
    for (const float digit : {1.f, 2.f, 5.f})
        if (digit * ten >= atLeast)
            return digit * ten;
    return 10 * ten;
}
}

void Slider::Fields(FieldList& fields)
{
    Selectable::Fields(fields);
    fields("minimum", m_minimum)("maximum", m_maximum)("value", m_value)("wholeNumbers", m_isWhole);
    fields("fill", m_fill)("handle", m_handle)("changed", Changed);
}

void Slider::StepCreate()
{
    Selectable::StepCreate();
    m_value = Limit(m_value, m_minimum, std::max(m_minimum, m_maximum));
    Show();
}

void Slider::SetMinimum(float minimum)
{
    m_minimum = minimum;
    SetValue(m_value);
    Show();
}

void Slider::SetMaximum(float maximum)
{
    m_maximum = maximum;
    SetValue(m_value);
    Show();
}

void Slider::SetValue(float value)
{
    value = Limit(m_isWhole ? float(Rounded(value)) : value, m_minimum, std::max(m_minimum, m_maximum));
    if (value == m_value)
        return;
    m_value = value;
    Show();
    Changed(m_value);
}

void Slider::Show()
{
    float share = Share(m_minimum, m_maximum, m_value);
    if (m_fill)
        m_fill->SetAnchorMax({share, m_fill->AnchorMax().y});
    if (m_handle)
        m_handle->SetAnchors({share, m_handle->AnchorMin().y}, {share, m_handle->AnchorMax().y});
}

/// By round numbers, so a sum of silver can be given exactly.
bool Slider::TakesMove(Vec2 direction)
{
    if (direction.x == 0 || !Interactable())
        return false;
    if (m_maximum <= m_minimum)
        return true;
    constexpr float fineSteps = 100, wideSteps = 20;   // through the whole range
    constexpr int fineMoves = 5;   // before a held key goes on in wide steps
    constexpr double longestRepeat = 0.2;   // seconds; whoever presses again takes longer
    const double now = Time().RealTime();
    m_quickMoves = now - std::exchange(m_lastMove, now) < longestRepeat ? m_quickMoves + 1 : 0;
    float step = RoundNumber((m_maximum - m_minimum) / (m_quickMoves < fineMoves ? fineSteps : wideSteps));
    if (m_isWhole)
        step = std::max(step, 1.f);
    constexpr float nearEnough = 0.01f;   // to count as a multiple of the step
    const float steps = m_value / step;
    SetValue(step * (direction.x > 0 ? std::floor(steps + nearEnough) + 1 : std::ceil(steps - nearEnough) - 1));
    return true;
}

/// A finger may be about to scroll the list around the slider, so it moves the slider only with a tap, or a drag along
/// the slider.
void Slider::PointerPressed(Vec2 position)
{
    Selectable::PointerPressed(position);
    m_pressedAt = position;
    if (!App::IsTouch())
        SetFrom(position);
}

void Slider::PointerClicked() { SetFrom(m_pressedAt); }

bool Slider::TakesDrag(Vec2 way) const
{
    const float from = App::IsTouch() ? 10 : 0;   // pixels; the first ones of a finger may lead anywhere
    return Interactable() && std::abs(way.x) > std::max(std::abs(way.y), from);
}

void Slider::Dragged(Vec2, Vec2 to)
{
    m_pressedAt = to;
    SetFrom(to);
}

void Slider::SetFrom(Vec2 pixel)
{
    const LayoutRect* way = m_handle ? m_handle->Above() : &Rect();
    Ref<Canvas> canvas = Rect().TheCanvas();
    if (!Interactable() || !way || !canvas)
        return;
    Rectangle place = way->Rect();
    Vec2 point = way->ToLocal(pixel * canvas->UnitsPerPixel());
    SetValue(m_minimum + Share(place.x, place.Max().x, point.x) * (m_maximum - m_minimum));
}
}
