#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class Particles;
}

namespace KV
{
/// Switches the particles of its object on and off in a randomised rhythm.
class ParticleBreaker final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;

private:
    void SwitchLater(bool on);

    float m_workTime = 0;   // seconds
    float m_silenceTime = 0;
    float m_randomizeRatio = 1;   // each wait is scaled by a random factor between this and 1
    engine::Ref<engine::Particles> m_particles;
};
}
