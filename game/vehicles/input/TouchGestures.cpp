/*
 * Recognises double taps and two-finger pinches from the pointer and touches of the current frame.
 * Both share m_area, and each keeps its own memory between frames.
 */
#include "game/vehicles/input/TouchGestures.h"

#include "engine/input/Pointer.h"
#include "engine/render/Screen.h"

using namespace engine;

namespace KV
{
void TouchGestures::Fields(FieldList& fields)
{
    fields("tapTimer", m_tapTimer)("zoomSpeed", m_zoomSpeed)("tapOffsets", m_tapOffsets);
}

void TouchGestures::FitScreen()
{
    const PixelSize screen = Screen::Size();
    m_area = {m_tapOffsets.x * screen.width, m_tapOffsets.y * screen.height, m_tapOffsets.z * screen.width,
        m_tapOffsets.w * screen.height};
}

/// The template's offsets count as pixels here, not as shares of the screen, so nearly the whole screen takes the taps,
/// and from now on also the pinch.
bool TouchGestures::FindDoubleTap(double now)
{
    const PixelSize screen = Screen::Size();
    m_area = {m_tapOffsets.x, m_tapOffsets.y, screen.width - m_tapOffsets.x, screen.height - m_tapOffsets.y};
    if (!Pointer::Pressed(0))
        return false;
    // With 0.1 s allowed, taps at 10.00 and 10.08 make a pair; after 10.00 and 10.15 the second
    // counts as a new first tap.
    if (now - m_lastTap <= m_tapTimer)
        return m_area.Contains(Pointer::Position());
    m_lastTap = now;
    return false;
}

float TouchGestures::FindPinch(bool isAllowed)
{
    constexpr float smallestPinch = 0.01f;   // pixels
    const std::vector<Touch>& touches = Touches::All();
    if (!isAllowed || touches.size() != 2 || !m_area.Contains(touches[0].Position) ||
        !m_area.Contains(touches[1].Position))
    {
        m_spread.reset();
        return 0;
    }
    const float spread = Distance(touches[0].Position, touches[1].Position);
    if (!m_spread)
        m_spread = spread;
    // The stored distance stays as it was, so slow movement adds up until it counts. From 200 to
    // 210 pixels gives 0.2, back to 205 gives -0.2.
    if (std::abs(spread - *m_spread) <= smallestPinch)
        return 0;
    return std::exchange(*m_spread, spread) < spread ? m_zoomSpeed : -m_zoomSpeed;
}
}
