#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

namespace KV
{
class ICollider;
class IUnitBehaviour;

/// Where a vehicle aims, and at whom.
class AimPointInfo
{
public:
    engine::Vec3 LocalPoint;   // seen from the target
    engine::Vec3 Point;
    engine::Vec2 ScreenPoint;   // the middle of the screen, as a share of the target's rectangle
    engine::Rectangle LockArea;
    bool IsCameraOnTarget = false;

    AimPointInfo() = default;
    /// A destroyed vehicle is no target.
    AimPointInfo(engine::Vec3 point, engine::Ref<IUnitBehaviour> unit);
    AimPointInfo(engine::Vec3 point, ICollider& collider);

    const engine::Ref<IUnitBehaviour>& Target() const { return m_target; }   // locked
    const engine::Ref<IUnitBehaviour>& CurrentTarget() const { return m_currentTarget; }   // aimed at
    bool IsEmpty() const { return !m_target; }

    void SetTarget(engine::Ref<IUnitBehaviour> target);
    void ResetCurrentTarget() { m_currentTarget = nullptr; }

private:
    engine::Ref<IUnitBehaviour> m_target;
    engine::Ref<IUnitBehaviour> m_currentTarget;
};
}
