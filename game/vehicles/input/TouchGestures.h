#pragma once

#include "engine/base/maths/Math.h"
#include "engine/resources/Fields.h"

namespace KV
{
/// Finds double taps and pinches on the part of the screen where they count.
class TouchGestures
{
public:
    void Fields(engine::FieldList& fields);
    void FitScreen();

    // Once in each frame
    bool FindDoubleTap(double now);
    /// By how much to zoom, 0 without a pinch.
    float FindPinch(bool isAllowed);

private:
    float m_tapTimer = 0.1f;   // seconds between the taps of a double tap, at most
    float m_zoomSpeed = 0.2f;
    engine::Vec4 m_tapOffsets{0.1f, 0.3f, 0.6f, 0.5f};   // left, bottom, width, height as shares of the screen

    engine::Rectangle m_area;   // in pixels
    double m_lastTap = 0;   // of first taps
    std::optional<float> m_spread;   // between the two fingers of a pinch
};
}
