#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"
#include "game/fx/ground/Skidmarks.h"
#include "game/interfaces/fx/ISkidmarksPoint.h"

namespace engine
{
class PhysicsWheel;
}

namespace KV
{
class IBattleController;
class Wheel;

/// Leaves a track at its object's place, which lies on the ground below a wheel.
class SkidmarksPoint final : public engine::Component, public virtual ISkidmarksPoint
{
public:
    void Init(Wheel& wheel);
    /// Looks for the wheel that belongs to its physics wheel.
    void Init();

    engine::Ref<engine::PhysicsWheel> WheelCollider() const override { return m_wheelCollider; }
    /// A wheel that leaves the ground ends its track, though others may still touch it.
    void SetGround(bool onGround) override;
    void Draw() override;
    void Chop() override { m_lastSkidmarkId = Skidmarks::DEFAULT_SKIDMARK_ID; }

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;

private:
    engine::Ref<engine::PhysicsWheel> m_wheelCollider;   // without one it is always on the ground
    engine::Ref<Wheel> m_wheel;
    bool m_onGround = false;
    engine::Ref<Skidmarks> m_skidmarks;
    int m_lastSkidmarkId = Skidmarks::DEFAULT_SKIDMARK_ID;
    engine::Injected<IBattleController> m_battleController{engine::Optional};
};
}
