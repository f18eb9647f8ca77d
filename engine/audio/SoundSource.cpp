/*
 * Plays a clip and works out each frame how it sounds at the listener. Play puts the source on
 * Audio's list, and Audio::Frame then calls PlayOn, which passes volume, filter, direction and
 * Doppler shift to the speakers as a Hearing. A source without a voice still counts its time, so
 * it ends even when nothing is audible.
 */
#include "engine/audio/SoundSource.h"

#include "engine/audio/Audio.h"
#include "engine/audio/MixerGroup.h"
#include "engine/audio/SoundClip.h"
#include "engine/audio/SoundListener.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

namespace engine
{
ENGINE_CLASS(SoundSource)

void SoundSource::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("clip", Clip)("group", Group)("volume", Volume)("pitch", Pitch)("loop", Loop)("blend", Blend);
    fields("maxDistance", MaxDistance)("rollOff", RollOff)("dopplerLevel", DopplerLevel)("spread", Spread);
}

void SoundSource::StepDeactivate() { Stop(); }
void SoundSource::StepDestroy() { Stop(); }

void SoundSource::Play()
{
    // Otherwise a source that is playing would be on Audio's list twice.
    Stop();
    if (!Clip)
        return;
    // Kept apart from Clip, which may be changed while this one plays.
    m_played = Clip;
    m_time = 0;
    // Negative means no earlier distance, so the first frame has no Doppler shift.
    m_distance = -1;
    m_isPlaying = true;
    Audio::Current().Add(*this);
}

void SoundSource::Stop()
{
    if (!m_isPlaying)
        return;
    Audio::Current().Remove(*this);
    End();
}

// Leaves Audio's list alone: Stop takes the source off itself, and after PlayOn the caller erases
// it.
void SoundSource::End()
{
    if (m_voice >= 0)
        Audio::Current().TheSpeakers()->Stop(std::exchange(m_voice, -1));
    m_isPlaying = false;
}

bool SoundSource::PlayOn(float seconds)
{
    if (!IsOver(seconds))
        return true;
    End();
    return false;
}

bool SoundSource::IsOver(float seconds)
{
    Speakers* speakers = Audio::Current().TheSpeakers();
    // Time stands still until the samples are ready, so the sound is not cut at its start.
    if (speakers && !speakers->IsReady(*m_played))
        return false;

    const Hearing hearing = speakers ? Heard(Audio::Current().Listener(), seconds) : Hearing{.Pitch = Pitch};
    // A sound that does not loop gets a voice only at its very start. If it loses that voice it
    // runs on silently, while a loop gets a new one.
    if (m_voice >= 0)
        speakers->Change(m_voice, Loop, hearing);
    else if (speakers && (m_time == 0 || Loop))
        m_voice = speakers->Play(*m_played, Loop, hearing);
    // Clip time, not real time: at pitch 2 a clip of 4 s is over after 2 s.
    m_time += seconds * hearing.Pitch;
    if (Loop)
        return false;
    return m_voice >= 0 ? speakers->HasEnded(m_voice) : m_time >= m_played->Length();
}

Hearing SoundSource::Heard(const Ref<SoundListener>& listener, float seconds)
{
    Hearing hearing{.Gain = Limit01(Volume) * (Group ? Group->Gain() : 1), .Pitch = Pitch};
    if (Ref<LowPass> filter = Here().Get<LowPass>(); filter && filter->SwitchedOn())
        hearing.CutOff = filter->CutOff;
    if (Blend <= 0)
        return hearing;

    float volume = 0;   // of the 3D part; 0 without a listener
    if (listener)
    {
        Vec3 way = listener->Here().DirectionToLocal(Here().Position() - listener->Here().Position());
        // At 5 m of 20 the share is 0.25 and the volume, without a curve, 0.75. A blend of 0.5
        // makes that a factor of 0.875.
        float share = MaxDistance > 0 ? Limit01(Length(way) / MaxDistance) : 1;
        volume = RollOff.Keys().empty() ? 1 - share : RollOff.At(share);
        hearing.Direction = Normalised(way) * Blend;
        hearing.Pitch *= DopplerPitch(Length(way), seconds);
    }
    hearing.Gain *= Lerp(1, volume, Blend);
    return hearing;
}

float SoundSource::DopplerPitch(float distance, float seconds)
{
    constexpr float speedOfSound = 343;
    constexpr float fastest = 100;   // m/s; anything faster is a teleport
    float before = std::exchange(m_distance, distance);
    float speed = before < 0 || seconds <= 0 ? 0 : (before - distance) / seconds;
    // Coming 1 m nearer in 0.1 s at level 1 gives 343 / 333, a pitch of 1.03. The limit keeps the
    // divisor at 243 or more, however high the level.
    float shift = std::abs(speed) > fastest ? 0 : Limit(speed * DopplerLevel, -fastest, fastest);
    return speedOfSound / (speedOfSound - shift);
}
}
