#pragma once

#include "engine/base/maths/Math.h"

/// One weighted correction of a bot's wanted direction.
struct SteeringBehavior
{
    SteeringBehavior(std::string name, float weight) : Name(std::move(name)), Weight(weight) {}

    std::string Name;
    engine::Vec3 Steering;
    float Weight;

    void SetWeight(float newWeight) { Weight = newWeight; }
    bool IsNull() const { return Steering == engine::Vec3::Zero; }
};
