/*
 * Passes steering and spin on to the wheels found at creation, and keeps the eased steering value
 * between calls.
 */
#include "game/vehicles/parts/TransmissionController.h"

#include "engine/base/objects/Creatable.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/vehicles/Wheel.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(TransmissionController)
ENGINE_CLASS(TransmissionControllerVN)

void TransmissionController::StepCreate() { m_wheels = Here().AllBelow<Wheel>(Inactive::Include); }

void TransmissionController::InitComponents()
{
    for (const Ref<Wheel>& wheel : m_wheels)
        wheel->Init();
}

void TransmissionController::EaseTurn(float required, float share)
{
    m_requiredTurnValue = required;
    // The share applies to each call, whatever time has passed: with 0.5, a turn from 0 towards 1
    // goes 0.5, 0.75, 0.875.
    m_currentTurnValue = Lerp(m_currentTurnValue, required, share);
    Turn(m_currentTurnValue);
}

void TransmissionController::Turn(float value)
{
    for (const Ref<Wheel>& wheel : m_wheels)
        wheel->Turn(value);
}

void TransmissionController::Spin(float velocity, float angularVelocity)
{
    // A damp speed of 0 leaves wheels without a wheel collider at their current local position.
    for (const Ref<Wheel>& wheel : m_wheels)
        wheel->WheelUpdate(0, velocity, angularVelocity);
}
}
