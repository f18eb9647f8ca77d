#pragma once

#include "engine/base/maths/Math.h"

#include <vector>

namespace Navigation
{
class IBotMovable;

/// Finds paths over the navigation mesh and returns their corners. An empty list means that there is no path.
class ICalculatorPath
{
public:
    virtual ~ICalculatorPath() = default;

    virtual std::vector<engine::Vec3> Calculate(const IBotMovable& unit, engine::Vec3 target) = 0;
    virtual std::vector<engine::Vec3> Calculate(
        const IBotMovable& unit, engine::Vec3 fromPoint, engine::Vec3 target) = 0;
};
}
