#pragma once

#include "engine/base/maths/Math.h"

#include <span>

namespace engine
{
class Collider;
class SceneObject;

struct ContactPoint
{
    Vec3 Point;
    Vec3 Normal;   // from the other towards this one
    Collider& Own;
};

/// A body, or a collider without one, touches another collider.
struct Contact
{
    SceneObject& Other;   // the object with the other's body, or the other collider's own
    Collider& OtherCollider;
    Vec3 RelativeVelocity;   // of the other, seen from this one, before the impact
    std::span<const ContactPoint> Points;   // none when the contact has ended
};
}
