#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Action.h"

namespace KV
{
/// The target that a bot drives to or aims at: a vehicle, a base, a bonus or a point.
class ITarget
{
public:
    virtual ~ITarget() = default;

    virtual bool AimTargetable() const = 0;
    virtual bool UseApproachPoint() const = 0;
    virtual void SetUseApproachPoint(bool value) = 0;
    virtual float PathUpdateInterval() const = 0;   // seconds
    virtual engine::Vec3 DestinationPoint() const = 0;
    virtual engine::Vec3 ApproachPoint() const = 0;
    virtual engine::Action<>& TargetDestroyed() = 0;   // it is gone or reached
};
}
