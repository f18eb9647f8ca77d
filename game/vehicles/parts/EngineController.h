#pragma once

#include "engine/scene/Component.h"

namespace KV
{
/// A torque that follows the throttle in small steps, and falls more slowly once the throttle is released.
class EngineController final : public engine::Component
{
public:
    /// Moves the torque by one step.
    void SetAcceleration(float value);
    void Stop() { m_requiredTorque = m_torque = 0; }

    float RequiredTorque() const { return m_requiredTorque; }
    float Torque() const { return m_torque; }
    bool IsAccelerating() const;
    bool IsChangingDirection() const { return IsAccelerating() && (m_torque > 0) != (m_requiredTorque > 0); }
    float AccelerationProgress() const;   // 0 to 1

    void Fields(engine::FieldList& fields) override;

private:
    float m_accelerationRatio = 0.0125f;
    float m_idleSpeedMultiplier = 8;

    float m_requiredTorque = 0;
    float m_torque = 0;
};
}
