#pragma once

#include "engine/scene/Component.h"

namespace KV
{
class Wheel;

/// Steers and spins the visible wheels below its object.
class TransmissionController : public engine::Component
{
public:
    /// Eases the steering towards the wanted turn. It is called every physics step.
    virtual void Receive(float turn) { EaseTurn(m_requiredTurnValue, 0.125f); }
    virtual float SpinRatio() const { return 2.8f; }
    void InitComponents();   // switches the wheel colliders on
    void Turn(float value);
    void Spin(float velocity, float angularVelocity);
    float CurrentTurn() const { return m_currentTurnValue; }

    void StepCreate() override;

protected:
    void EaseTurn(float required, float share);

private:
    std::vector<engine::Ref<Wheel>> m_wheels;
    float m_currentTurnValue = 0;
    float m_requiredTurnValue = 0;
};

/// The transmission of the arcade car.
class TransmissionControllerVN final : public TransmissionController
{
public:
    void Receive(float turn) override { EaseTurn(turn, 0.5f); }
    float SpinRatio() const override { return 8; }
};
}
