/*
 * Fills an aim record with a point and, where a living vehicle stands behind it, that vehicle as
 * the target.
 */
#include "game/interfaces/vehicles/AimPointInfo.h"

#include "engine/scene/SceneObject.h"
#include "game/interfaces/battle/ICollider.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
AimPointInfo::AimPointInfo(Vec3 point, Ref<IUnitBehaviour> unit) : Point(point), IsCameraOnTarget(true)
{
    if (unit && !unit->IsDestroyed())
        m_target = m_currentTarget = unit;
}

AimPointInfo::AimPointInfo(Vec3 point, ICollider& collider)
    : AimPointInfo(point, collider.Transform() ? collider.Unit() : nullptr)
{
}

// Null clears the target, zeroes the point and drops the camera flag. The unit's state is not
// tested here.
void AimPointInfo::SetTarget(Ref<IUnitBehaviour> target)
{
    constexpr float hullHeight = 0.85f;
    m_target = m_currentTarget = target;
    Point = target ? target->Position() + Vec3::Up * hullHeight : Vec3::Zero;
    IsCameraOnTarget = bool(target);
}
}
