/*
 * Restarts an effect's root particles for a pool, or switches the effect on and off for a holder.
 * Play() schedules its callback under a name by which SetPlay() cancels it, so a held effect is
 * not reported as ended.
 */
#include "game/fx/effects/PoolableEffect.h"

#include "engine/render/Particles.h"
#include "engine/scene/SceneObject.h"
#include "game/fx/effects/StartEndParticleSystemEffect.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr const char* ending = "ending";
}

void PoolableEffect::StepCreate()
{
    m_emitter = Here().Get<Particles>();
    m_startEndEffect = Here().Get<StartEndParticleSystemEffect>();
}

void PoolableEffect::Play(std::function<void()> onEnd)
{
    // Without root particles onEnd is dropped and never called.
    if (!m_emitter)
        return;
    m_emitter->Clear();   // particles emitted before it was placed
    m_emitter->Restart();
    if (!m_emitter->Loops())
        CallAfter(m_emitter->Duration(), std::move(onEnd), ending);
}

void PoolableEffect::SetPlay(bool on)
{
    CancelCalls(ending);
    // The phased effect takes precedence; the root particles are switched directly only where
    // there is none.
    if (m_startEndEffect)
        on ? m_startEndEffect->Play() : m_startEndEffect->End();
    else if (m_emitter)
        on ? m_emitter->Play() : m_emitter->Stop();
}
}
