#pragma once

#include "engine/base/maths/Math.h"

namespace Navigation
{
class IBotMovable;
struct InputAxes;

/// Turns a wanted direction into steering and throttle.
class ICalculatorAxes
{
public:
    virtual ~ICalculatorAxes() = default;

    virtual InputAxes Calculate(const IBotMovable& unit, engine::Vec3 steering) = 0;
    virtual InputAxes CalculateOnlyRotate(const IBotMovable& unit, engine::Vec3 steering, bool rotateOnlyFront) = 0;
};
}
