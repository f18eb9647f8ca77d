#pragma once

#include "engine/audio/Hearing.h"
#include "engine/base/maths/Curve.h"
#include "engine/scene/Component.h"

namespace engine
{
class MixerGroup;
class SoundClip;
class SoundListener;

/// Plays a clip at its object's place. Time scale doesn't change it.
class SoundSource final : public Component
{
public:
    void Fields(FieldList& fields) override;
    void StepDeactivate() override;
    void StepDestroy() override;

    Ref<SoundClip> Clip;
    Ref<MixerGroup> Group;
    float Volume = 1;   // 0 to 1
    float Pitch = 1;
    bool Loop = false;
    float Blend = 0;   // spatial blend: 0 is 2D, 1 is fully 3D
    float MaxDistance = 100;   // from there on it is silent
    Curve RollOff;   // volume over distance / MaxDistance; linear without keys
    float DopplerLevel = 0;   // strength of the Doppler effect; 1 is physical
    float Spread = 0;   // degrees; stored, but has no effect

    /// Starts from the beginning, even while playing.
    void Play();
    void Stop();
    bool IsPlaying() const { return m_isPlaying; }

    // For the frame loop
    /// Advances the playback. Returns false when the clip has ended.
    bool PlayOn(float seconds);
    /// The speakers have gone. With new ones a loop starts again, and other sounds end in silence.
    void LoseVoice() { m_voice = -1; }
    /// Returns gain, pitch and direction for the listener, which may be none. The Doppler shift comes from the movement
    /// since the last call, `seconds` ago.
    Hearing Heard(const Ref<SoundListener>& listener, float seconds = 0);

private:
    float DopplerPitch(float distance, float seconds);
    bool IsOver(float seconds);
    void End();

    bool m_isPlaying = false;
    Ref<SoundClip> m_played;   // Clip may change meanwhile
    double m_time = 0;   // within the clip
    int m_voice = -1;   // the speakers' voice; -1 without a device or a free voice
    float m_distance = -1;   // from the listener in the last frame
};
}
