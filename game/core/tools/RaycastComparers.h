#pragma once

#include "engine/physics/Physics.h"

#include <cmath>

// Three-way comparisons of ray-cast hits by distance: negative when the first hit is nearer.
namespace KV
{
/// A distance that is NaN compares equal to every other, so this is no order to sort by.
struct RaycastComparer
{
    static int Compare(const engine::Hit& a, const engine::Hit& b)
    {
        return int(a.Distance > b.Distance) - int(a.Distance < b.Distance);
    }
};

/// A distance that is NaN comes before all numbers. As a predicate it sorts the nearest hit first.
struct RaycastHitComparer
{
    static int Compare(const engine::Hit& a, const engine::Hit& b)
    {
        if (std::isnan(a.Distance) || std::isnan(b.Distance))
            return int(std::isnan(b.Distance)) - int(std::isnan(a.Distance));
        return RaycastComparer::Compare(a, b);
    }

    bool operator()(const engine::Hit& a, const engine::Hit& b) const { return Compare(a, b) < 0; }
};
}
