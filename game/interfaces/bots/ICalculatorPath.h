#pragma once

#include "engine/base/Math.h"

#include <vector>

namespace Navigation
{
class IBotMovable;

/// Finds ways over the navigation mesh, as their corners. No corners: there is no way.
class ICalculatorPath
{
public:
    virtual ~ICalculatorPath() = default;

    virtual std::vector<engine::Vec3> Calculate(const IBotMovable& unit, engine::Vec3 target) = 0;
    virtual std::vector<engine::Vec3> Calculate(
        const IBotMovable& unit, engine::Vec3 fromPoint, engine::Vec3 target) = 0;
};
}
