/*
 * Evaluates a piecewise cubic through sorted keys. The constructor sorts them once, so At can find
 * the segment by binary search and blend its two end values with the tangents that Slope takes
 * from neighbouring keys.
 */
#include "engine/base/maths/Curve.h"

namespace engine
{
Curve::Curve(std::vector<Key> keys) : m_keys(std::move(keys)) { std::ranges::stable_sort(m_keys, {}, &Key::at); }

float Curve::At(float place) const
{
    auto next = std::ranges::upper_bound(m_keys, place, {}, &Key::at);
    if (m_keys.empty())
        return 0;
    if (next == m_keys.begin())
        return next->value;
    // Of several keys at one place the last starts the segment, so its length is above 0.
    size_t from = size_t(next - m_keys.begin()) - 1;
    const Key& a = m_keys[from];
    if (next == m_keys.end())
        return a.value;

    const Key& b = *next;
    float length = b.at - a.at;
    float t = (place - a.at) / length;
    float rest = 1 - t;
    return a.value * (1 + 2 * t) * rest * rest + b.value * (3 - 2 * t) * t * t +
        length * t * rest * (Slope(from) * rest - Slope(from + 1) * t);
}

/// The harmonic mean of the slopes on both sides; level where they point in different directions.
float Curve::Slope(size_t key) const
{
    auto slopeAfter = [&](size_t i) {
        float length = m_keys[i + 1].at - m_keys[i].at;
        return length > 0 ? (m_keys[i + 1].value - m_keys[i].value) / length : 0;
    };
    if (key == 0)
        return slopeAfter(0);
    float before = slopeAfter(key - 1);
    if (key + 1 == m_keys.size())
        return before;
    float after = slopeAfter(key);
    // Slopes 1 and 3 give 6 / 4 = 1.5, nearer the flatter side, which prevents overshooting.
    return before * after <= 0 ? 0 : 2 * before * after / (before + after);
}
}
