#pragma once

#include "engine/base/Format.h"

namespace Navigation
{
/// What a mover hands to a vehicle: turn and throttle for tank controls, or the x and z of a wanted heading.
struct InputAxes
{
    float AxisX = 0;
    float AxisY = 0;

    void ToZero() { *this = {}; }
    std::string ToString() const { return engine::Format("x: {0}; y: {1};", AxisX, AxisY); }
    bool operator==(const InputAxes&) const = default;
};
}
