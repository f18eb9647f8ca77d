/*
 * Records the particle systems below its object with their start colours, then changes those
 * colours on request.
 */
#include "game/fx/particles/ParticleSystemWrapper.h"

#include "engine/base/objects/Creatable.h"
#include "engine/render/Particles.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ParticleSystemWrapper)

void ParticleSystemWrapper::StepCreate()
{
    // Systems that are inactive now are not recorded, so later calls pass them by.
    for (const Ref<Particles>& particles : Here().AllBelow<Particles>(Inactive::Skip))
        m_children.push_back({particles, particles->StartColour()});
}

void ParticleSystemWrapper::SetChildrenAlpha(float value)
{
    for (const auto& [particles, initial] : m_children)
    {
        Colour colour = particles->StartColour();
        // Starting from the recorded alpha keeps repeated calls from compounding: 0.8 at a value
        // of 0.5 gives 0.4 each time.
        colour.a = initial.a * value;
        particles->SetStartColour(colour);
    }
}

void ParticleSystemWrapper::SetChildrenColor(Colour color)
{
    for (const ParticleSystemChild& child : m_children)
        child.ParticleSystem->SetStartColour(color);
}
}
