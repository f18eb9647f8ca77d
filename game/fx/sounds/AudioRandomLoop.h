#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class MixerGroup;
class SoundClip;
class SoundSource;
}

namespace KV
{
/// Plays random clips with random pauses and pitch, from each time that it is enabled.
class AudioRandomLoop final : public engine::Component
{
public:
    /// Puts the next clip and pitch on the source.
    void MyPlayMethod();

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepActivate() override;
    void StepDeactivate() override;

private:
    engine::Routine Cycle();

    std::vector<engine::Ref<engine::SoundClip>> m_clips;
    engine::Ref<engine::MixerGroup> m_output;
    float m_minDelay = 1;   // seconds before each clip
    float m_maxDelay = 2;
    float m_minPitch = 0.95f;
    float m_maxPitch = 1.05f;
    float m_spatialBlend = 0;
    bool m_loop = false;   // the first clip loops
    bool m_singlePlay = false;
    engine::Ref<engine::SoundSource> m_source;
};
}
