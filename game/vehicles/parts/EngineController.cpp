/*
 * Moves a torque towards the requested one by a fixed step per call, so its pace depends on how
 * often SetAcceleration runs, not on elapsed time.
 */
#include "game/vehicles/parts/EngineController.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(EngineController)

void EngineController::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("accelerationRatio", m_accelerationRatio)("idleSpeedMultiplier", m_idleSpeedMultiplier);
}

void EngineController::SetAcceleration(float value)
{
    m_requiredTorque = value;
    // With the defaults, a rise from 0 to 1 takes about 80 calls and the fall back to 0 about 640.
    m_torque = StepTowards(
        m_torque, value, IsAccelerating() ? m_accelerationRatio : m_accelerationRatio / m_idleSpeedMultiplier);
}

bool EngineController::IsAccelerating() const { return std::abs(m_requiredTorque) >= 1e-6f; }

float EngineController::AccelerationProgress() const
{
    return IsAccelerating() ? Limit01(m_torque / m_requiredTorque) : 0;
}
}
