/*
 * Gives bots a plain position as a destination, behind the same interface as other targets. The
 * constructor starts the arrival checks, so no separate start call is needed.
 */
#pragma once

#include "game/interfaces/bots/ITarget.h"

namespace KV
{
class IUnitBehaviour;

/// A fixed point. It counts as destroyed, once, when the vehicle has come close to it.
class TargetPoint final : public engine::Object, public virtual ITarget
{
public:
    static constexpr float PATH_UPDATE_INTERVAL = 5;

    TargetPoint(engine::Vec3 point, IUnitBehaviour& unit, float sqrAchievementPoint);

    bool AimTargetable() const override { return false; }
    bool UseApproachPoint() const override { return false; }
    // Ignored, because the approach point and the destination are the same point here.
    void SetUseApproachPoint(bool value) override {}
    float PathUpdateInterval() const override { return PATH_UPDATE_INTERVAL; }
    engine::Vec3 DestinationPoint() const override { return m_destinationPoint; }
    engine::Vec3 ApproachPoint() const override { return m_destinationPoint; }
    engine::Action<>& TargetDestroyed() override { return m_targetDestroyed; }

private:
    void ScheduleCheck();
    void CheckArrival();

    engine::Vec3 m_destinationPoint;
    engine::Ref<IUnitBehaviour> m_unit;
    // A squared distance, compared with SqrLength without a root.
    float m_sqrAchievementPoint;
    engine::Action<> m_targetDestroyed;
};
}
