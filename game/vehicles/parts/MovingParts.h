#pragma once

#include "engine/base/Enum.h"
#include "engine/base/maths/Math.h"
#include "engine/scene/Component.h"

/// Moving parts of flying vehicles. Whoever drives such a vehicle calls them every frame.
namespace KV
{
ENGINE_ENUM(RotorAxis, X = 0, Y = 1, Z = 2)
ENGINE_ENUM(AileronSteering, Horizontal = 0, Vertical = 1)

class Rotor final : public engine::Component
{
public:
    using TurnAxis = RotorAxis;

    /// Turns by one frame's angle; the value is the throttle from 0 to 1.
    void Rotate(float value);

    void Fields(engine::FieldList& fields) override;
    void StepFrame() override;

private:
    static constexpr float MIN_SPIN_SPEED = 576;   // degrees a second
    static constexpr float MAX_SPIN_SPEED = 1008;
    static constexpr float IDLE_SPIN_RATIO = 0.25f;

    void Spin(float speed);

    bool m_inverseSpinning = false;
    bool m_idleSpinning = false;   // it turns slowly by itself
    TurnAxis m_turnOver = TurnAxis::X;
    float m_spinRatio = 1;
};

class Propeller final : public engine::Component
{
public:
    /// Turns in proportion to the value, whatever the frame's length.
    void Rotate(float value);

    void Fields(engine::FieldList& fields) override;

private:
    static constexpr float SPIN_RATIO = 0.8f;

    bool m_inverseSpinning = false;
};

/// A control surface.
class Aileron final : public engine::Component
{
public:
    using Steering = AileronSteering;

    /// Shows a value from -1 to 1, if this surface belongs to that kind of steering.
    void Turn(Steering steering, float value);

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;

private:
    bool m_reverseTurning = false;
    bool m_turnOverY = false;
    Steering m_steering = Steering::Horizontal;

    float m_storedTurningValue = 0;
    engine::Rotation m_defaultLocalRotation;
};
}
