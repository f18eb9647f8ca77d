#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class Particles;
}

namespace KV
{
class StartEndParticleSystemEffect;

/// An effect that is played again and again. It sits on each copy that a pool makes.
class PoolableEffect final : public engine::Component
{
public:
    /// Without particles on its root there is nothing that could end.
    bool HasParticles() const { return bool(m_emitter); }

    /// From the beginning. Calls back when it is over, which a looping one never is.
    void Play(std::function<void()> onEnd);
    /// For a holder that switches the effect itself: from now on it doesn't end by itself.
    void SetPlay(bool on);

    void StepCreate() override;

private:
    engine::Ref<engine::Particles> m_emitter;
    engine::Ref<StartEndParticleSystemEffect> m_startEndEffect;
};
}
