#pragma once

#include "engine/scene/Component.h"
#include "game/fx/effects/EffectPhases.h"

namespace KV
{
/// Switches a phased effect on and off. Repeated calls do nothing.
class StartEndParticleSystemEffect final : public engine::Component
{
public:
    void Play();
    void End();

    void Fields(engine::FieldList& fields) override;

private:
    EffectPhases m_phases;
    bool m_isPlaying = false;
};
}
