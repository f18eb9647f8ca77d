/*
 * Describes a ground outline that can be tested against points and bots, measured, joined with
 * others and moved. Combine is const and answers with an obstacle, whereas ToMerge may change the
 * obstacle it is called on.
 */
#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

namespace Navigation
{
class IBotMovable;
class IMovable;

/// What a bot must not drive through, as an outline on the ground.
class IObstacle
{
public:
    virtual ~IObstacle() = default;

    virtual bool BlockedNavMesh() const = 0;
    virtual void SetBlockedNavMesh(bool value) = 0;
    virtual engine::Vec3 Center() const = 0;
    // Returned by value, so editing the list leaves the obstacle's own corners as they were.
    virtual std::vector<engine::Vec3> Points() const = 0;
    virtual engine::Vec3 Direction() const = 0;
    virtual bool Check(engine::Vec3 point) const = 0;   // lies inside
    virtual bool Check(const IBotMovable& unit) const = 0;   // is about to cross the outline
    virtual engine::Ref<IObstacle> Combine(const IObstacle& obstacle) const = 0;
    virtual engine::Ref<IObstacle> Combine(const std::vector<engine::Ref<IObstacle>>& obstacles) const = 0;
    virtual bool ToMerge(const IObstacle& obstacle) = 0;
    virtual bool ToMerge(const std::vector<engine::Ref<IObstacle>>& obstacles, bool deleteThis) = 0;
    virtual engine::Ref<IObstacle> Clone() const = 0;
    virtual void Move(engine::Vec3 position, engine::Vec3 direction) = 0;
    // This and the two overloads below give squared distances, so compare them with a squared
    // limit: corners 3 and 4 apart along two axes give 25, not 5.
    virtual float SqrDistance(const IObstacle& obstacle) const = 0;   // from corner to corner
    virtual float SqrDistance(const IMovable& unit) const = 0;
    virtual float SqrDistance(engine::Vec3 point) const = 0;
    virtual void DrawDebug(engine::Colour color) const = 0;
};
}
