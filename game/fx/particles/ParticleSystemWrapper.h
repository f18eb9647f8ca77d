#pragma once

#include "engine/base/maths/Math.h"
#include "engine/scene/Component.h"

namespace engine
{
class Particles;
}

namespace KV
{
/// Recolours or fades all particles at and below its object.
class ParticleSystemWrapper final : public engine::Component
{
public:
    struct ParticleSystemChild
    {
        engine::Ref<engine::Particles> ParticleSystem;
        engine::Colour InitialColor;
    };

    /// Sets each system's alpha to this share of its initial alpha.
    void SetChildrenAlpha(float value);
    void SetChildrenColor(engine::Colour color);

    void StepCreate() override;

private:
    std::vector<ParticleSystemChild> m_children;
};
}
