/*
 * Ties a visible wheel to the physics wheel that it follows. Steering comes in through Turn and
 * the speeds through WheelUpdate. The two motions are stored apart, steering as a rotation and
 * spin as an angle, so that either can change without disturbing the other.
 */
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/maths/Math.h"
#include "engine/scene/Component.h"

namespace engine
{
class PhysicsWheel;
}

namespace KV
{
ENGINE_ENUM(WheelPosition, Left = 0, Right = 1)
ENGINE_ENUM(WheelMode, Undefined = 0, Driven = 1, Driving = 2, All = 3, Turning = 4)   // flags

/// The visible wheel. It follows the physics wheel, spins and steers.
class Wheel final : public engine::Component
{
public:
    using Position = WheelPosition;
    using Mode = WheelMode;

    void Init();
    void Turn(float value);   // -1 to 1, for wheels that steer
    void WheelUpdate(float dampSpeed, float speed, float angularSpeed);

    engine::Ref<engine::SceneObject> Transform() const { return m_transform; }
    engine::Ref<engine::Collider> Collider() const { return m_collider; }
    engine::Ref<engine::PhysicsWheel> WheelCollider() const { return m_wheelCollider; }
    engine::Ref<engine::SceneObject> Joint() const { return m_joint; }
    bool IsMain() const { return m_isGeneral; }   // leaves tracks
    engine::Vec3 StartPosition() const { return m_startPosition; }

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;

private:
    void ShowRotation();

    engine::Ref<engine::SceneObject> m_transform;
    engine::Ref<engine::Collider> m_collider;
    engine::Ref<engine::PhysicsWheel> m_wheelCollider;
    engine::Ref<engine::SceneObject> m_joint;   // an axle that follows it
    // With the default, a speed of 2 stands for 600 degrees of spin.
    float m_spinRatio = 300;   // degrees for each unit of speed
    bool m_isGeneral = false;
    Position m_position = Position::Left;
    // The values are bits: All is Driven and Driving together, 1 | 2 = 3, and Turning adds 4. Test
    // a role by its bit, since comparing with Driven would miss a wheel set to All.
    Mode m_mode = Mode::Driven;
    float m_storedTurnValue = 0;
    engine::Vec3 m_startPosition;
    engine::Rotation m_steering;
    float m_spin = 0;   // degrees
};
}
