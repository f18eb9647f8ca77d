#pragma once

#include "engine/base/objects/Object.h"
#include "game/bots/movement/SteeringBehavior.h"

namespace Navigation
{
class IBotMovable;
class IObstacle;

/// Computes corrections of a wanted direction, in the ground plane. All movers of a battle share one instance, so each
/// sets its unit and its wanted direction right before its own calls. A weight stays until another unit replaces it.
class SteeringBehaviors final : public engine::Object
{
public:
    using Steerings = std::vector<SteeringBehavior>;

    engine::Ref<IBotMovable> Unit() const { return m_unit; }
    void SetUnit(engine::Ref<IBotMovable> unit) { m_unit = unit; }
    engine::Vec3 UnitTargetDirection() const { return m_unitTargetDirection; }
    void SetUnitTargetDirection(engine::Vec3 direction);

    SteeringBehavior Seek(engine::Vec3 target);
    SteeringBehavior Flee(engine::Vec3 target);
    /// Pushes away from the obstacle's centre, at right angles to the unit's course.
    SteeringBehavior Avoidance(const IObstacle& obstacle);
    /// The push from the wanted direction towards the target. It is at full strength from AngleSlowingRotate on.
    engine::Vec3 SeekFlee(engine::Vec3 target) const;

    static engine::Vec3 SumSteerings(const Steerings& steerings, bool useWeight);
    /// The vector stays as it is when either length is 0.
    static engine::Vec3 ChangeLengthVector(engine::Vec3 vector, float length);
    /// The weighted sum, scaled to the given length.
    static engine::Vec3 ResultSteering(const Steerings& steerings, float max);
    /// The weighted sum, scaled to the length of the unweighted one.
    static engine::Vec3 ResultSteeringByIgnoreWeight(const Steerings& steerings);

private:
    const SteeringBehavior& Weighted(SteeringBehavior& entry, engine::Vec3 steering) const;

    engine::Ref<IBotMovable> m_unit;
    engine::Vec3 m_unitTargetDirection;
    SteeringBehavior m_seek{"Seek", 1};
    SteeringBehavior m_flee{"Flee", 1};
    SteeringBehavior m_avoidance{"Avoidance", 10};
};
}
