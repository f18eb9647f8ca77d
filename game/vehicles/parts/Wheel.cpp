/*
 * Poses one visible wheel from its steering, its spin and its suspension. Turn stores the steering
 * and WheelUpdate the spin, and both call ShowRotation, which joins the two, so neither overwrites
 * the other. The position follows the physics wheel if there is one, and otherwise returns to
 * where it stood at creation.
 */
#include "game/interfaces/vehicles/Wheel.h"

#include "engine/base/objects/Creatable.h"
#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsWheel.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "game/vehicles/parts/Steering.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Wheel)

void Wheel::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("transform", m_transform)("collider", m_collider)("wheelCollider", m_wheelCollider)("joint", m_joint);
    fields("spinRatio", m_spinRatio)("isGeneral", m_isGeneral)("position", m_position)("mode", m_mode);
}

void Wheel::StepCreate()
{
    if (!m_transform)
        m_transform = Here();
    // The physics wheel is looked for beside the collider if one is set, and otherwise on this
    // object.
    if (!m_wheelCollider)
        m_wheelCollider = (m_collider ? m_collider->Here() : Here()).Get<PhysicsWheel>();
    m_startPosition = m_transform->LocalPosition();
}

void Wheel::Init()
{
    if (m_wheelCollider)
        m_wheelCollider->SwitchOn(true);
}

void Wheel::Turn(float value)
{
    // The mode is a set of bits, so a wheel may have others besides Turning.
    bool steers = int(m_mode) & int(Mode::Turning);
    if (!steers || std::abs(value - m_storedTurnValue) < Steering::leastChange)
        return;
    m_storedTurnValue = value;
    m_steering = Rotation::About(Vec3::Up, Steering::Angle(value));
    ShowRotation();
}

void Wheel::WheelUpdate(float dampSpeed, float speed, float angularSpeed)
{
    constexpr float followSpeed = 50;
    const float frameTime = Time().FrameTime();

    // Smoothed in the parent's space: in the world's, the wheels would trail behind a fast car.
    Vec3 goal = m_startPosition;
    if (m_wheelCollider)
    {
        Rotation unused;
        m_wheelCollider->Pose(goal, unused);
        goal = m_transform->Parent()->ToLocal(goal);
    }
    float share = frameTime * (m_wheelCollider ? followSpeed : dampSpeed);
    m_transform->SetLocalPosition(Lerp(m_transform->LocalPosition(), goal, share));

    // Yaw acts on the two sides in opposite ways: a speed of 10 with an angular speed of 4 gives
    // 14 on the left and 6 on the right.
    float sideSpeed = m_position == Position::Left ? speed + angularSpeed : speed - angularSpeed;
    // Wrapping at 360 keeps the angle small, so that it doesn't lose precision on a long drive.
    m_spin = Repeat(m_spin + frameTime * m_spinRatio * sideSpeed, 360);
    ShowRotation();

    if (m_joint)
        m_joint->SetPosition(m_transform->Position());
}

// The spin is applied first and the steering after it; the other way round, the steering axis
// would roll with the wheel.
void Wheel::ShowRotation() { m_transform->SetLocalTurn(m_steering * Rotation::About(Vec3::Right, m_spin)); }
}
