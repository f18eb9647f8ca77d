#pragma once

#include "engine/scene/Component.h"

namespace KV
{
class PseudoDecal;
class RingCaster;

/// A zone on the ground: it gives a decal and the ring around it the same radius and opacity.
class ClanEffect final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;

private:
    engine::Ref<PseudoDecal> m_pseudoDecal;
    engine::Ref<RingCaster> m_ringCaster;
    float m_radius = 20;
    float m_opacity = 1;
};
}
