#pragma once

#include "engine/base/objects/Object.h"
#include "game/core/bus/SubscriberComponent.h"
#include "game/core/values/Clamper.h"
#include "game/fx/sounds/SoundControllerBase.h"

namespace engine
{
class FieldList;
class MixerGroup;
class SoundClip;
class SoundSource;
}

namespace KV
{
class IUnitBehaviour;

/// One loop of an engine. It fades in from the minimum of its band to the current value, is full up to the maximum, and
/// fades out above it.
struct EngineSoundItem
{
    Clamper rpm{0, 0.1f, 0.2f};
    float pitch = 0.05f;   // its swing to either side within the band
    engine::Ref<engine::SoundClip> clip;
    engine::Ref<engine::SoundSource> source;   // stored only: EngineSound makes its own sources

    void Fields(engine::FieldList& fields);
};

/// A vehicle's engine: loops that take over from each other as the engine speed rises.
class EngineSound final : public SubscriberComponent<SoundControllerBase>
{
public:
    float RPM() const { return m_rpm; }   // 0 to 1
    /// A higher value is taken at once; a lower one is approached smoothly.
    void SetRPM(float value);
    float Pitch() const { return m_rpmQ; }   // stored only: each layer takes its pitch from the RPM
    void SetPitch(float pitch) { m_rpmQ = pitch; }
    engine::Ref<IUnitBehaviour> Unit() const;

    void Play();
    void Stop();

    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepFrame() override;

private:
    void UpdateLayer(size_t index);

    std::vector<EngineSoundItem> m_items;   // by rising engine speed
    float m_rangeDivider = 4;   // above its band a layer fades out over 1 / this of the way to the next band's end
    float m_rpm = 0.5f;
    float m_lerpSpeed = 10;
    engine::Ref<engine::MixerGroup> m_mixer;

    std::vector<engine::Ref<AudioWrapper>> m_audioSources;
    float m_rpmQ = 0;
    float m_minRPM = 0;
    float m_maxRPM = 0;
};
}
