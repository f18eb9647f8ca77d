#pragma once

#include "engine/base/WatchedList.h"
#include "engine/base/objects/Action.h"
#include "engine/physics/Physics.h"
#include "game/core/bus/SubscriberBase.h"

namespace KV
{
class IUIBuff;
class IUnitBehaviour;

/// What a battle's camera, aim and screens share.
class BattleDataContainer final : public SubscriberBase
{
public:
    /// The buffs on the own vehicle, last started or refreshed last.
    engine::WatchedList<engine::Ref<IUIBuff>> ActiveBuffs;
    engine::Action<> CameraPointChangedAction;
    engine::Action<> TargetAimed;

    engine::Vec3 CameraHitPoint() const { return m_cameraHitPoint; }
    void SetCameraHitPoint(engine::Vec3 point) { m_cameraHitPoint = point; }
    const engine::Hit& CameraRaycastHit() const { return m_cameraRaycastHit; }
    void SetCameraRaycastHit(const engine::Hit& hit) { m_cameraRaycastHit = hit; }
    /// Sets both and raises CameraPointChangedAction, which the two plain setters don't.
    void SetCameraRaycastHit(const engine::Hit& hit, engine::Vec3 point);

    engine::Ref<IUnitBehaviour> Target() const { return m_target; }
    void SetTarget(engine::Ref<IUnitBehaviour> target) { m_target = std::move(target); }
    /// Also raises TargetAimed when the target is another one.
    void SetAimedTarget(engine::Ref<IUnitBehaviour> target);

    void Reaction(Message message, engine::Params& parameters) override;

private:
    engine::Vec3 m_cameraHitPoint;
    engine::Hit m_cameraRaycastHit;
    engine::Ref<IUnitBehaviour> m_target;
};
}
