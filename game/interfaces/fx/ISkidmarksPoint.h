#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class PhysicsWheel;
}

namespace KV
{
/// Leaves the track of one wheel.
class ISkidmarksPoint
{
public:
    virtual ~ISkidmarksPoint() = default;

    virtual engine::Ref<engine::PhysicsWheel> WheelCollider() const = 0;
    virtual void SetGround(bool onGround) = 0;
    virtual void Draw() = 0;   // again and again while the car moves
    virtual void Chop() = 0;   // the next Draw begins a new track
};
}
