#pragma once

#include "engine/base/maths/Math.h"
#include "engine/scene/Component.h"

namespace engine
{
class RigidBody;
}

namespace KV
{
/// The wreck of a vehicle. Pieces with a RigidBody fly off when it appears. It blocks the way for a while, then sinks
/// into the ground and is removed.
class CrashTransformVehicle final : public engine::Component
{
public:
    /// Lets its navigation obstacle, if it has one, cut a hole in the navigation mesh.
    void Init();
    /// Detaches the wreck from its vehicle and shows it, on the ground.
    void Crash(engine::Rotation turretRotation);

    void Fields(engine::FieldList& fields) override;

private:
    void Land();
    void Throw(engine::RigidBody& piece) const;
    engine::Routine Clear();

    engine::Ref<engine::SceneObject> m_turret;
    float m_speedFall = 0.5f;   // metres a second
};
}
