#pragma once

#include "engine/base/maths/Math.h"

#include <optional>

namespace Navigation
{
class IBotMovable;

/// Finds a free point beside what blocks a bot's way.
class ISeekerPointAvoidance
{
public:
    virtual ~ISeekerPointAvoidance() = default;

    virtual std::optional<engine::Vec3> GetPointAvoidanceObstacle(const IBotMovable& unit) = 0;
};
}
