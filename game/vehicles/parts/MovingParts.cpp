/*
 * Turns rotors, propellers and control surfaces by changing the rotation of their own objects.
 * Rotors and propellers add an angle at each call, while an aileron is set to an absolute angle
 * from its rest pose. A rotor scales its angle by the frame time; the other two don't.
 */
#include "game/vehicles/parts/MovingParts.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "game/core/tools/TransformTools.h"
#include "game/vehicles/parts/Steering.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Rotor)
ENGINE_CLASS(Propeller)
ENGINE_CLASS(Aileron)

void Rotor::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("inverseSpinning", m_inverseSpinning)("idleSpinning", m_idleSpinning);
    fields("turnOver", m_turnOver)("spinRatio", m_spinRatio);
}

void Rotor::StepFrame()
{
    // This runs whether or not Rotate is called in the same frame, so the two angles add up.
    if (m_idleSpinning)
        Spin(MIN_SPIN_SPEED * IDLE_SPIN_RATIO);
}

void Rotor::Rotate(float value) { Spin(Lerp(MIN_SPIN_SPEED, MAX_SPIN_SPEED, value)); }

void Rotor::Spin(float speed)
{
    const Vec3 axis = m_turnOver == TurnAxis::X ? Vec3::Right : m_turnOver == TurnAxis::Y ? Vec3::Up : Vec3::Forward;
    // At half throttle the speed is 792 degrees a second, which makes 15.84 degrees in a frame of
    // 0.02 seconds.
    const float angle = (m_inverseSpinning ? -speed : speed) * m_spinRatio * Time().FrameTime();
    TurnAbout(Here(), axis, angle);
}

void Propeller::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("inverseSpinning", m_inverseSpinning);
}

void Propeller::Rotate(float value)
{
    const float angle = (m_inverseSpinning ? -value : value) * SPIN_RATIO;
    TurnAbout(Here(), Vec3::Forward, angle);
}

void Aileron::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("reverseTurning", m_reverseTurning)("turnOverY", m_turnOverY)("steering", m_steering);
}

// The rest pose must be stored before the first Turn, which builds on it.
void Aileron::StepCreate() { m_defaultLocalRotation = Here().LocalTurn(); }

void Aileron::Turn(Steering steering, float value)
{
    if (m_reverseTurning)
        value = -value;
    // The comparison is with the last value shown, so slow changes add up until they are large
    // enough to draw.
    if (steering != m_steering || std::abs(value - m_storedTurningValue) < KV::Steering::leastChange)
        return;
    m_storedTurningValue = value;
    Here().SetLocalTurn(
        m_defaultLocalRotation * Rotation::About(m_turnOverY ? Vec3::Up : Vec3::Right, KV::Steering::Angle(value)));
}
}
