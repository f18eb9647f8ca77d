#pragma once

#include "engine/base/OrderedMap.h"
#include "game/interfaces/bots/navigation/IMovable.h"

namespace Navigation
{
/// A vehicle that a bot drives.
class IBotMovable : public virtual IMovable
{
public:
    virtual engine::Vec3 SeeAhead() const = 0;   // a point on its way
    virtual const engine::OrderedMap<std::string, float>& SteeringScalers() const = 0;   // weights by steering
    virtual float SqrAchievementPoint() const = 0;
    virtual float SqrSlowingRadius() const = 0;
    virtual float AngleEndRotate() const = 0;
    virtual float AngleSlowingRotate() const = 0;
    virtual int AreaMask() const = 0;
    virtual std::string TypeAgentName() const = 0;
    virtual float RadiusSearchPointOnNavmesh() const = 0;
};
}
