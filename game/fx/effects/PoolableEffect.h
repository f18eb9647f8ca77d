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
    /// Returns true for an effect without particles on its root.
    bool TryGetData() const { return !m_emitter; }
    /// Restarts the effect, and calls back when its duration has passed. A looping effect never calls back.
    void Play(std::function<void()> onEnd);
    /// Switches the effect on or off for a holder that keeps it. Cancels the callback of Play.
    void SetPlay(bool on);

    void StepCreate() override;

private:
    engine::Ref<engine::Particles> m_emitter;
    engine::Ref<StartEndParticleSystemEffect> m_startEndEffect;
};
}
