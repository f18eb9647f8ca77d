/*
 * Alternates between playing and stopping a particle system by a timer that renews itself.
 * StepCreate starts the chain, and each callback switches the particles and schedules the opposite
 * switch.
 */
#include "game/fx/particles/ParticleBreaker.h"

#include "engine/base/Log.h"
#include "engine/base/maths/Random.h"
#include "engine/base/objects/Creatable.h"
#include "engine/render/Particles.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ParticleBreaker)

void ParticleBreaker::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("workTime", m_workTime)("silenceTime", m_silenceTime)("randomizeRatio", m_randomizeRatio);
}

void ParticleBreaker::StepCreate()
{
    m_particles = Here().Get<Particles>();
    // Without particles no timer starts, so the callback needs no test of its own.
    if (m_particles)
        SwitchLater(false);
    else
        Log::Info("No 'ParticleSystem' component for ParticleBreaker", &Here());
}

void ParticleBreaker::SwitchLater(bool on)
{
    // With a work time of 4 and a ratio of 0.5, the stop comes after 2 to 4 seconds.
    CallAfter((on ? m_silenceTime : m_workTime) * Random::Global().Range(m_randomizeRatio, 1.f), [this, on] {
        on ? m_particles->Play() : m_particles->Stop();
        SwitchLater(!on);
    });
}
}
