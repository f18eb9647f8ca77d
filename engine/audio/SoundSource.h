#pragma once

#include "engine/audio/Hearing.h"
#include "engine/base/Curve.h"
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
    float Blend = 0;   // 0 is the same everywhere, 1 depends on place and distance
    float MaxDistance = 100;   // from there on it is silent
    Curve RollOff;   // volume over the share of that distance; without keys it falls evenly
    float DopplerLevel = 0;   // how much movement changes the pitch, 1 as in nature
    float Spread = 0;   // degrees; kept, not heard

    /// From the beginning, also when it plays already.
    void Play();
    void Stop();
    bool IsPlaying() const { return m_isPlaying; }

    // For the frame loop
    /// Lets so many seconds pass; false when it is over.
    bool PlayOn(float seconds);
    /// How it reaches the listener, who may be none. Movement counts from one call to the next, `seconds` later.
    Hearing Heard(const Ref<SoundListener>& listener, float seconds = 0);

private:
    float DopplerPitch(float distance, float seconds);
    bool IsOver(float seconds);
    void End();

    bool m_isPlaying = false;
    Ref<SoundClip> m_played;   // Clip may change meanwhile
    double m_time = 0;   // within the clip
    int m_voice = -1;   // of the speakers; none without a device, or when too many sounds play
    float m_distance = -1;   // from the listener in the last frame
};
}
