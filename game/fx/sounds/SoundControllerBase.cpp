/*
 * Makes sources for sound controllers and wraps each in an AudioWrapper, which controls its
 * volume, pitch and playback. The plain Play and Stop act at once, while those with a speed start
 * a routine that moves the volume frame by frame. Starting and Stopping can overlap on one
 * wrapper, and settle which gives way through the flags m_isStarting, m_isStopping and
 * m_isResuming.
 */
#include "game/fx/sounds/SoundControllerBase.h"

#include "engine/audio/MixerGroup.h"
#include "engine/audio/SoundClip.h"
#include "engine/audio/SoundSource.h"
#include "engine/base/objects/Creatable.h"
#include "engine/scene/World.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(SoundControllerTankVN)

using AudioWrapper = SoundControllerBase::AudioWrapper;

Ref<AudioWrapper> SoundControllerBase::SetAudioSource(
    const Ref<SoundClip>& sound, bool loop, float selfVolume, const Ref<MixerGroup>& mixer)
{
    SoundSource& source = Here().Add<SoundSource>();
    source.Group = mixer;
    source.Clip = sound;
    source.Loop = loop;
    source.MaxDistance = MAX_DISTANCE;
    source.Spread = 179;
    source.Blend = 1;
    return New<AudioWrapper>(source, selfVolume);
}

// maxVolume is the volume at the start and also the level that Starting climbs to.
AudioWrapper::AudioWrapper(SoundSource& source, float maxVolume) : m_source(source), m_initialSelfVolume(maxVolume)
{
    SetVolume(maxVolume);
}

void AudioWrapper::SetVolume(float volume)
{
    m_selfVolume = volume;
    UpdateVolume();
}

// Only the source gets the limited value; m_selfVolume may lie a little outside 0 to 1 after a
// fade's last step.
void AudioWrapper::UpdateVolume() { m_source->Volume = Limit01(m_selfVolume); }

float AudioWrapper::Pitch() const { return m_source->Pitch; }
void AudioWrapper::SetPitch(float pitch) { m_source->Pitch = pitch; }
bool AudioWrapper::IsPlaying() const { return m_source && m_source->IsPlaying(); }
void AudioWrapper::Play() { m_source->Play(); }
void AudioWrapper::Stop() { m_source->Stop(); }

// The fades run on the source, so they end with it.

void AudioWrapper::Play(float fadingSpeed)
{
    if (m_source)
        m_source->RunRoutine(Starting(fadingSpeed));
}

void AudioWrapper::Stop(float fadingSpeed)
{
    if (m_source)
        m_source->RunRoutine(Stopping(fadingSpeed));
}

void AudioWrapper::Resume(float fadingSpeed)
{
    // Set before the routine starts: it tells Starting not to play the clip from its beginning,
    // and a running Stopping to give way.
    m_isResuming = true;
    Play(fadingSpeed);
}

Routine AudioWrapper::Starting(float fadingSpeed)
{
    SetVolume(0);
    m_isStarting = true;
    if (!m_isResuming)
        Play();
    // The speed is volume a second: at 0.4 a level of 0.8 takes 2 seconds. A stop under way ends a
    // plain start, but not a resume.
    while (m_selfVolume < Limit01(m_initialSelfVolume) && (!m_isStopping || m_isResuming))
    {
        SetVolume(m_selfVolume + fadingSpeed * Time().FrameTime());
        co_await NextFrame();
    }
    m_isStarting = m_isResuming = false;
}

Routine AudioWrapper::Stopping(float fadingSpeed)
{
    m_isStopping = true;
    while (m_selfVolume > 0 && !m_isStarting && !m_isResuming)
    {
        SetVolume(m_selfVolume - fadingSpeed * Time().FrameTime());
        co_await NextFrame();
    }
    // A loop that gave way to a start or a resume above volume 0 leaves the source playing.
    if (m_selfVolume <= 0 && !m_isResuming)
    {
        Stop();
        // The source is silent by now, so this isn't heard; it lets the next plain Play sound at
        // its full level.
        SetVolume(m_initialSelfVolume);
    }
    m_isStopping = false;
}
}
