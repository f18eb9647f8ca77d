/*
 * Computes pushes such as seeking or avoiding from the unit's position and its wanted direction,
 * and combines them into one vector. Each push goes through Weighted, which stores it with its
 * weight in the entry of its kind; callers get a copy, collect such copies and pass them to the
 * static sums.
 */
#include "game/bots/movement/SteeringBehaviors.h"

#include "engine/scene/SceneObject.h"
#include "game/bots/obstacles/Line2D.h"
#include "game/bots/obstacles/VectorHelp2D3D.h"
#include "game/interfaces/bots/navigation/IBotMovable.h"
#include "game/interfaces/bots/navigation/IObstacle.h"

using namespace engine;

namespace Navigation
{
using namespace VectorHelp2D3D;

void SteeringBehaviors::SetUnitTargetDirection(Vec3 direction) { m_unitTargetDirection = ToZero(direction); }

// Needs a unit, whose scalers are asked by the entry's name and current weight. The result is
// written back, so the next call starts from it.
const SteeringBehavior& SteeringBehaviors::Weighted(SteeringBehavior& entry, Vec3 steering) const
{
    entry.Steering = steering;
    entry.SetWeight(m_unit->SteeringScalers().Get(entry.Name, entry.Weight));
    return entry;
}

SteeringBehavior SteeringBehaviors::Seek(Vec3 target) { return Weighted(m_seek, SeekFlee(target)); }

SteeringBehavior SteeringBehaviors::Flee(Vec3 target) { return Weighted(m_flee, -SeekFlee(target)); }

SteeringBehavior SteeringBehaviors::Avoidance(const IObstacle& obstacle)
{
    // For a course along x and a centre at (5, 2), the foot of the perpendicular is (5, 0). The
    // push is then (0, -1), to the side away from the obstacle.
    Line2D course(From3DTo2D(m_unit->Transform()->Position()), From3DTo2D(m_unit->SeeAhead()));
    Vec2 center = From3DTo2D(obstacle.Center());
    return Weighted(
        m_avoidance, Normalised(From2DTo3D(course.GetIntersectWithPerpendicularFromPoint(center) - center)));
}

Vec3 SteeringBehaviors::SeekFlee(Vec3 target) const
{
    Vec3 desired = Normalised(ToZero(target - m_unit->Transform()->Position()));
    if (m_unitTargetDirection == Vec3::Zero)
        return desired;
    float angle = Angle(desired, m_unitTargetDirection);
    float fullStrengthAngle = m_unit->AngleSlowingRotate();
    // With a full-strength angle of 40, a deviation of 10 gives a quarter of the push, which eases
    // the turn near the wanted direction. An angle of 0 takes the other branch, so nothing is
    // divided by it.
    return Normalised(desired - m_unitTargetDirection) * (angle < fullStrengthAngle ? angle / fullStrengthAngle : 1);
}

Vec3 SteeringBehaviors::SumSteerings(const Steerings& steerings, bool useWeight)
{
    Vec3 sum;
    for (const SteeringBehavior& steering : steerings)
        sum += steering.Steering * (useWeight ? steering.Weight : 1);
    return sum;
}

Vec3 SteeringBehaviors::ChangeLengthVector(Vec3 vector, float length)
{
    return length == 0 || vector == Vec3::Zero ? vector : vector * (length / Length(vector));
}

Vec3 SteeringBehaviors::ResultSteering(const Steerings& steerings, float max)
{
    // ChangeLengthVector leaves the vector as it is for length 0, so a maximum of 0 has to be
    // handled here.
    return max == 0 ? Vec3::Zero : ChangeLengthVector(SumSteerings(steerings, true), max);
}

Vec3 SteeringBehaviors::ResultSteeringByIgnoreWeight(const Steerings& steerings)
{
    Vec3 unweighted = SumSteerings(steerings, false);
    if (SqrLength(unweighted) == SqrLength(SumSteerings(steerings, true)))
        return unweighted;
    return ResultSteering(steerings, Length(unweighted));
}
}
