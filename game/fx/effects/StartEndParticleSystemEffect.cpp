/*
 * Passes a switch to the phases only when the state really changes. The flag starts as false, so
 * End() before the first Play() leaves the phases alone.
 */
#include "game/fx/effects/StartEndParticleSystemEffect.h"

#include "engine/base/objects/Creatable.h"
#include "engine/render/Particles.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(StartEndParticleSystemEffect)

void StartEndParticleSystemEffect::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("_root", m_phases.root)("_start", m_phases.start)("_main", m_phases.main)("_end", m_phases.end);
}

void StartEndParticleSystemEffect::Play()
{
    if (!std::exchange(m_isPlaying, true))
        m_phases.Play();
}

void StartEndParticleSystemEffect::End()
{
    if (std::exchange(m_isPlaying, false))
        m_phases.EndPlay();
}
}
