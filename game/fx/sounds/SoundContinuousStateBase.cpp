/*
 * Switches a borrowed sound source on and off with fades. Play drops calls that change nothing,
 * then either fades the source it holds or asks the sound service for one; TakeSource receives
 * that later and starts the fade. Each fade runs as a routine on the parent, and m_played holds
 * the state last asked for.
 */
#include "game/fx/sounds/SoundContinuousStateBase.h"

#include "engine/audio/SoundSource.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "game/core/collections/ListTools.h"
#include "game/interfaces/fx/ISounds.h"

using namespace engine;

namespace KV
{
void SoundContinuousStateBase::Fields(FieldList& fields)
{
    fields("name", m_name)("fadeIn", m_fadeIn)("fadeOut", m_fadeOut)("clips", m_clips);
}

void SoundContinuousEffect::Fields(FieldList& fields)
{
    SoundContinuousStateBase::Fields(fields);
    fields("loop", m_loop);
}

void SoundContinuousStateBase::Play(bool play, Component& parent, bool loop)
{
    // The exchange stands last, so a call refused for a dead parent or missing clips doesn't
    // change m_played, and a later call can still switch the sound.
    if (!parent.IsLive() || m_clips.empty() || std::exchange(m_played, play) == play)
        return;
    // Once a clip that doesn't loop has ended, the sound service takes the source back, and lends it again.
    if (m_source && !loop && (!m_source->IsPlaying() || m_source->Here().Parent() != Ref(parent.Here())))
        m_source = nullptr;

    if (m_source)
        return StartFade(parent);
    // If the sound is switched off before its source has come, the old request must not start it
    // any more.
    m_request.Cancel();
    if (play && m_sounds)
        m_request = m_sounds->Play(ListTools::GetRandom(m_clips), parent.Here().Position(), loop)
                        .Then(&parent, [this, &parent, loop](const auto& source) { TakeSource(source, parent, loop); });
}

void SoundContinuousStateBase::TakeSource(const Ref<SoundSource>& source, Component& parent, bool loop)
{
    m_source = source;
    if (!source)
        return;
    source->Loop = loop;
    // Fade starts from the source's present volume, so a new source has to begin at silence.
    source->Volume = 0;
    source->Here().SetParent(parent.Here());
    source->Here().SetLocalPosition({});
    if (parent.IsLive())
        StartFade(parent);
}

void SoundContinuousStateBase::StartFade(Component& parent)
{
    // Two fades at once would both write the volume.
    parent.StopRoutine(m_fadeRoutine);
    m_fadeRoutine = parent.RunRoutine(Fade(m_played ? m_fadeIn : m_fadeOut, m_played, m_source));
}

/// In a straight line from the present volume.
Routine SoundContinuousStateBase::Fade(float time, bool play, Ref<SoundSource> source)
{
    float from = Limit01(source->Volume);
    float goal = play ? 1 : 0;
    if (play && !source->IsPlaying())
        source->Play();
    // Over 0.5 seconds from silence, 0.375 left gives Lerp(1, 0, 0.75) = 0.25. A time of 0 skips
    // the loop, and with it the division, and goes straight to the goal.
    for (float left = time; left > 0 && source->IsPlaying(); left -= Time().FrameTime())
    {
        source->Volume = Lerp(goal, from, left / time);
        co_await NextFrame();
    }
    source->Volume = goal;
    if (!play)
        source->Stop();
}
}
