#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

namespace engine
{
class SceneObject;
}

namespace Navigation
{
class IObstacle;

/// A vehicle as navigation sees it.
class IMovable
{
public:
    virtual ~IMovable() = default;

    virtual int64_t ID() const = 0;   // differs with every spawn
    virtual float MaxVelocity() const = 0;
    virtual float MaxVelocityRotate() const = 0;
    virtual engine::Vec3 CurrentVelocity() const = 0;
    virtual engine::Vec3 CurrentAngularVelocity() const = 0;
    virtual engine::Ref<engine::SceneObject> Transform() const = 0;
    virtual const std::vector<engine::Vec3>& GabaritPoints() const = 0;   // its outline
    virtual const std::vector<engine::Vec3>& GabaritPointsMove() const = 0;   // what it is about to sweep
    virtual engine::Ref<IObstacle> Obstacle() const = 0;
    virtual engine::Ref<IObstacle> ObstacleOuter() const = 0;   // the same, enlarged
    virtual float Size(engine::Vec3 axis) const = 0;
};
}
