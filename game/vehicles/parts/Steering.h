#pragma once

#include "engine/base/maths/Math.h"

/// How wheels and control surfaces show a steering value.
namespace KV::Steering
{
constexpr float STEERING_RATIO = 0.3888889f;   // full lock is 35 degrees
constexpr float leastChange = 0.01f;   // smaller changes of the value are not shown

/// The angle in degrees for a value from -1 to 1.
inline float Angle(float value)
{
    return std::asin(engine::Limit(value, -1.f, 1.f)) * engine::toDegrees * STEERING_RATIO;
}
}
