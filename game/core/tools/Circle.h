#pragma once

#include "engine/base/maths/Math.h"

struct Circle
{
    engine::Vec2 Center;
    float Radius = 0;

    float SqrRadius() const { return Radius * Radius; }
    /// A point on the rim is inside.
    bool Inside(engine::Vec2 point) const { return engine::SqrLength(point - Center) <= SqrRadius(); }
};
