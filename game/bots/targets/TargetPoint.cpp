/*
 * Polls the distance between a vehicle and a fixed point and raises the target's destroyed event
 * on arrival. Each check that fails schedules the next one, so the polling stops by itself after
 * the event.
 */
#include "game/bots/targets/TargetPoint.h"

#include "engine/navigation/ThinkingScope.h"
#include "engine/scene/Component.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
TargetPoint::TargetPoint(Vec3 point, IUnitBehaviour& unit, float sqrAchievementPoint)
    : m_destinationPoint(point),
      m_unit(unit),
      m_sqrAchievementPoint(sqrAchievementPoint)
{
    ScheduleCheck();
}

/// The checks end with the vehicle, and with this target.
void TargetPoint::ScheduleCheck()
{
    constexpr double checkInterval = 0.25;
    // The callback holds a weak reference, so a pending check doesn't keep a dropped target alive.
    m_unit.As<Component>()->CallAfter(checkInterval, [weak = Weak<TargetPoint>(this)] {
        if (Ref<TargetPoint> self = weak.Lock())
            self->CheckArrival();
    });
}

void TargetPoint::CheckArrival()
{
    ThinkingScope thinking("arrival");
    // Both sides are squared: 25 means closer than 5.
    if (SqrLength(m_unit->Position() - m_destinationPoint) < m_sqrAchievementPoint)
        m_targetDestroyed();
    else
        ScheduleCheck();
}
}
