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
/// A component that plays on sources of its own, without the sound service.
class SoundControllerBase : public engine::Component
{
public:
    static constexpr float MAX_DISTANCE = 65;

    /// A source with a volume that can fade. Speeds are in full volumes a second.
    class AudioWrapper final : public engine::Object
    {
    public:
        AudioWrapper(engine::SoundSource& source, float maxVolume);

        float Volume() const { return m_selfVolume; }
        void SetVolume(float volume);
        /// Writes the own volume to the source.
        void UpdateVolume();
        float Pitch() const;
        void SetPitch(float pitch);
        bool IsPlaying() const;
        bool IsStarting() const { return m_isStarting; }
        bool IsStopping() const { return m_isStopping; }

        void Play();
        void Stop();
        void Play(float fadingSpeed);
        void Stop(float fadingSpeed);
        /// Fades in again without starting the clip anew.
        void Resume(float fadingSpeed);

    private:
        engine::Routine Starting(float fadingSpeed);
        engine::Routine Stopping(float fadingSpeed);

        engine::Ref<engine::SoundSource> m_source;
        float m_initialSelfVolume;
        float m_selfVolume = 0;
        bool m_isStarting = false;
        bool m_isStopping = false;
        bool m_isResuming = false;
    };

    /// Adds a positioned source to its object.
    engine::Ref<AudioWrapper> SetAudioSource(const engine::Ref<engine::SoundClip>& sound, bool loop, float selfVolume,
        const engine::Ref<engine::MixerGroup>& mixer);
};

/// The place for a vehicle's own sources.
class SoundControllerTankVN final : public SoundControllerBase
{
};
}
