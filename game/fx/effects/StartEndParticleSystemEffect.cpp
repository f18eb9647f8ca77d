#include "game/fx/effects/StartEndParticleSystemEffect.h"

#include "engine/base/Creatable.h"
#include "engine/render/Particles.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(StartEndParticleSystemEffect)

void StartEndParticleSystemEffect::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("_root", m_root)("_start", m_start)("_main", m_main)("_end", m_end);
}

void StartEndParticleSystemEffect::Play()
{
    if (std::exchange(m_isPlaying, true))
        return;
    Show(true);
    m_root->Play();
}

void StartEndParticleSystemEffect::End()
{
    if (!std::exchange(m_isPlaying, false))
        return;
    m_root->Stop();
    Show(false);
    m_end->Play();
}

void StartEndParticleSystemEffect::Show(bool isPlaying)
{
    m_start->Here().SetActive(isPlaying);
    m_main->Here().SetActive(isPlaying);
    m_end->Here().SetActive(!isPlaying);
}
}
