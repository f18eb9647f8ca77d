#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class Particles;
}

namespace KV
{
/// For trying out an effect with three phases: the A key begins it, the S key ends it.
class EffectController final : public engine::Component
{
public:
    void Play();
    void EndPlay();

    void Fields(engine::FieldList& fields) override;
    void StepFrame() override;

private:
    void ShowPhases(bool isPlaying);

    engine::Ref<engine::Particles> m_root, m_start, m_main, m_end;
};
}
