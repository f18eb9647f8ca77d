#include "game/bots/movement/BotMoverComplex.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "game/interfaces/bots/navigation/IBotMovable.h"

using namespace engine;

namespace Navigation
{
InputAxes BotMoverComplex::GetAxes(bool ignoreProjectionsComparation)
{
    if (!m_unit)
        return {};
    StuckCheck();
    if (!Advance(ignoreProjectionsComparation))
        return {};
    if (BotStuck())
        return EscapeAxes();
    // At a base the car has to go round with the arm that it pushes.
    Vec3 heading = !ignoreProjectionsComparation && WouldOrbit(CurrentWaypoint())
        ? m_unit->Transform()->Forward()
        : Normalised(CurrentWaypoint() - m_unit->Transform()->Position());
    return {heading.x, heading.z};
}

/// A car can't reach a point inside its turning circle: it would drive round it for ever, so it gains distance first.
bool BotMoverComplex::WouldOrbit(Vec3 point) const
{
    float radius = Length(m_unit->CurrentVelocity()) / (m_unit->MaxVelocityRotate() * Clock::FixedStep());
    Vec3 way = m_unit->Transform()->ToLocal(point);
    return Length(Vec2{std::abs(way.x) - radius, way.z}) < radius;
}

void BotMoverComplex::StuckCheck()
{
    constexpr double updateInterval = 0.2;
    constexpr double stuckTimeLimit = 2;   // then it looks for a new path
    constexpr float leastDistance = 1;   // over all samples

    double now = Time().Time();
    if (BotStuck() && now - *m_stuckSince >= stuckTimeLimit)
    {
        RecalculateCurrentSection();
        m_passedDistanceArray.Clear();
        EndStuck();
    }
    if (now - m_lastUpdateTime < updateInterval)
        return;
    m_lastUpdateTime = now;
    Vec3 position = m_unit->Transform()->Position();
    m_passedDistanceArray.AddNew(Distance(position, std::exchange(m_lastSamplePosition, position)));
    if (m_passedDistanceArray.GetSumm() >= leastDistance)
        EndStuck();
    else if (!BotStuck())
        m_stuckSince = now;
}

void BotMoverComplex::EndStuck()
{
    m_stuckSince.reset();
    m_stuckRotateDirection = 0;
}

/// The unit's sideways axis, on the side where the waypoint lay when it got stuck.
InputAxes BotMoverComplex::EscapeAxes()
{
    const SceneObject& transform = *m_unit->Transform();
    if (m_stuckRotateDirection == 0)
        m_stuckRotateDirection = transform.ToLocal(CurrentWaypoint()).x > 0 ? -1 : 1;
    Vec3 side = Cross(transform.Forward(), transform.Up()) * float(m_stuckRotateDirection);

    // The larger component gives way, so that the two sum to 1 at most.
    InputAxes axes{side.x, side.z};
    float excess = std::abs(side.x) + std::abs(side.z) - 1;
    if (excess > 0 && std::abs(side.x) != std::abs(side.z))
    {
        float& larger = std::abs(side.x) > std::abs(side.z) ? axes.AxisX : axes.AxisY;
        larger -= std::copysign(excess, larger);
    }
    return axes;
}

void BotMoverComplex::OnNoNextPoint() const { Log::Info("Не удалось взять следующую точку"); }
}
