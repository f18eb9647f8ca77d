/*
 * Keeps a value and a visible share, and shows both by the anchors of the handle. Moves, presses
 * and drags all end in SetValue, which limits the value, places the handle and then raises
 * Changed. An unchanged value stops there, so a listener may set the same value again without a
 * loop.
 */
#include "engine/widgets/controls/ScrollBar.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Canvas.h"

namespace engine
{
ENGINE_CLASS(ScrollBar)

namespace
{
/// Returns the handle's share of the bar. In a long list it stays large enough to grab.
float HandleLength(float seen) { return std::max(seen, 0.05f); }
}

void ScrollBar::Fields(FieldList& fields)
{
    Selectable::Fields(fields);
    fields("value", m_value)("vertical", m_isVertical)("handle", m_handle)("changed", Changed);
}

void ScrollBar::StepCreate()
{
    Selectable::StepCreate();
    Show();
}

void ScrollBar::SetValue(float value)
{
    value = Limit01(value);
    if (value == m_value)
        return;
    m_value = value;
    Show();
    Changed(m_value);
}

void ScrollBar::SetSeen(float share)
{
    if (share == m_seen)
        return;
    m_seen = Limit01(share);
    Show();
}

void ScrollBar::Show()
{
    if (!m_handle)
        return;
    m_handle->Here().SetActive(m_seen < 1);   // hidden when the whole content is visible
    float length = HandleLength(m_seen);
    // The handle travels over what its length leaves free, so value 1 ends exactly at the end of
    // the bar. With a length of 0.25 and a value of 0.5 it covers 0.375 to 0.625.
    float begin = m_value * (1 - length);
    if (m_isVertical)
        m_handle->SetAnchors({m_handle->AnchorMin().x, begin}, {m_handle->AnchorMax().x, begin + length});
    else
        m_handle->SetAnchors({begin, m_handle->AnchorMin().y}, {begin + length, m_handle->AnchorMax().y});
}

float ScrollBar::AlongWay(Vec2 pixel) const
{
    // The handle's parent is the track. The pixel is turned into canvas units and then into the
    // track's own coordinates.
    const LayoutRect* way = m_handle ? m_handle->Above() : nullptr;
    Ref<Canvas> canvas = Rect().TheCanvas();
    if (!way || !canvas)
        return 0;
    Rectangle place = way->Rect();
    Vec2 point = way->ToLocal(pixel * canvas->UnitsPerPixel());
    return m_isVertical ? Share(place.y, place.Max().y, point.y) : Share(place.x, place.Max().x, point.x);
}

bool ScrollBar::TakesMove(Vec2 direction)
{
    const float way = m_isVertical ? direction.y : direction.x;
    const float before = m_value;
    // The value spans only the hidden part of the content. With 0.2 seen, half of it is 0.1, and
    // 0.1 / 0.8 moves the value by 0.125. The check for a share below 1 also prevents a division
    // by zero.
    if (Interactable() && m_seen < 1)
        SetValue(m_value + way * m_seen / 2 / (1 - m_seen));
    return m_value != before;
}

/// A press beside the handle centres the handle there.
void ScrollBar::PointerPressed(Vec2 position)
{
    Selectable::PointerPressed(position);
    float at = AlongWay(position);
    float length = HandleLength(m_seen);
    float begin = m_value * (1 - length);
    // This reverses the calculation in Show. A press on the handle itself changes nothing, so a
    // drag can begin there without a jump.
    if (Interactable() && m_seen < 1 && (at < begin || at > begin + length))
        SetValue((at - length / 2) / (1 - length));
}

void ScrollBar::Dragged(Vec2 from, Vec2 to)
{
    // With a handle of 0.25, a drag over 0.15 of the track changes the value by 0.15 / 0.75 = 0.2,
    // which keeps the handle under the pointer.
    if (Interactable() && m_seen < 1)
        SetValue(m_value + (AlongWay(to) - AlongWay(from)) / (1 - HandleLength(m_seen)));
}
}
