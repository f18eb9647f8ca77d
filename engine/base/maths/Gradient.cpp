/*
 * Finds the keys around a place by binary search, which relies on the constructor's sorting, and
 * blends their colours linearly; outside the keys the nearest end colour holds.
 */
#include "engine/base/maths/Gradient.h"

namespace engine
{
Gradient::Gradient(std::vector<Key> keys) : m_keys(std::move(keys)) { std::ranges::stable_sort(m_keys, {}, &Key::at); }

Colour Gradient::At(float place) const
{
    auto next = std::ranges::upper_bound(m_keys, place, {}, &Key::at);
    if (m_keys.empty())
        return Colour::White;
    if (next == m_keys.begin())
        return next->colour;
    const Key& before = *std::prev(next);
    return next == m_keys.end() ? before.colour : Lerp(before.colour, next->colour, Share(before.at, next->at, place));
}
}
