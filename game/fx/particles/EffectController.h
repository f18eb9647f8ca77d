#pragma once

#include "engine/scene/Component.h"
#include "game/fx/effects/EffectPhases.h"

namespace KV
{
/// For trying out a phased effect: the A key begins it, the S key ends it.
class EffectController final : public engine::Component
{
public:
    void Play() { m_phases.Play(); }
    void EndPlay() { m_phases.EndPlay(); }

    void Fields(engine::FieldList& fields) override;
    void StepFrame() override;

private:
    EffectPhases m_phases;
};
}
