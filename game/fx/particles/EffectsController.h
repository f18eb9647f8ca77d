#pragma once

#include "game/core/bus/SubscriberComponent.h"

namespace KV
{
class Clamper;
class IUnitBehaviour;

/// Starts a vehicle's engine smoke when its hit points run low. The smoke stays for the vehicle's life.
class EffectsController final : public SubscriberComponent<>
{
public:
    void SetDamageEffects(const Clamper& hp);

    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepStart() override;

private:
    float m_smokeByLowHealthTreshold = 0.4f;   // share of the hit points
    engine::Ref<IUnitBehaviour> m_unitBehavior;
    bool m_smokeIsActive = false;
};
}
