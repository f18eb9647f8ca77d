#pragma once

#include "engine/resources/Layers.h"
#include "engine/scene/Component.h"

namespace engine
{
class LowPass;
class SoundSource;
}

namespace KV
{
/// Muffles the source of its object while scenery stands between it and the listener.
class AudioObstacleCutoff final : public engine::Component
{
public:
    static constexpr float INITIAL_FREQUENCY = 21990;   // hertz
    static constexpr float INSTANT_CUTOFF_CLIP_LENGTH = 4;   // seconds; shorter clips switch at once

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepLate() override;
    void StepDeactivate() override;

private:
    float m_speed = 1.5f;   // full ranges a second
    float m_minFrequency = 4186;
    engine::Ref<engine::SoundSource> m_source;
    engine::Ref<engine::LowPass> m_filter;
    engine::LayerMask m_layerMask;
};
}
