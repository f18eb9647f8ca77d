/*
 * Keeps one source supplied with randomly chosen clips. Each activation sets up the source and
 * starts the Cycle routine, which waits until the source is silent, pauses, then draws a clip and
 * a pitch and plays them. Deactivation ends the routine and leaves a fresh clip on the source. A
 * component without clips switches itself off.
 */
#include "game/fx/sounds/AudioRandomLoop.h"

#include "engine/audio/MixerGroup.h"
#include "engine/audio/SoundClip.h"
#include "engine/audio/SoundSource.h"
#include "engine/base/Log.h"
#include "engine/base/maths/Random.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/core/collections/ListTools.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(AudioRandomLoop)

void AudioRandomLoop::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("clips", m_clips)("output", m_output)("minDelay", m_minDelay)("maxDelay", m_maxDelay);
    fields("minPitch", m_minPitch)("maxPitch", m_maxPitch)("spatialBlend", m_spatialBlend);
    fields("loop", m_loop)("singlePlay", m_singlePlay);
}

void AudioRandomLoop::StepCreate()
{
    m_source = Here().GetOrAdd<SoundSource>();
    if (!m_clips.empty())
        return;
    Log::Error("AudioRandomLoop has no clips", this);
    SwitchOn(false);
}

void AudioRandomLoop::StepActivate()
{
    m_source->Group = m_output;
    m_source->Blend = m_spatialBlend;
    RunRoutine(Cycle());
}

void AudioRandomLoop::StepDeactivate()
{
    // The routine goes first, so that it can't start another clip after this.
    StopRoutines();
    MyPlayMethod();
}

Routine AudioRandomLoop::Cycle()
{
    do
    {
        // Waiting at the top makes this a check once a frame: a `continue` comes back here and not
        // into a busy loop.
        co_await NextFrame();
        if (m_source->IsPlaying())
            continue;
        if (float delay = Random::Global().Range(m_minDelay, m_maxDelay); delay > 0)
            co_await Seconds(delay);
        MyPlayMethod();
        m_source->Play();
        // From here the source repeats the clip by itself, with the same pitch, so the routine has
        // nothing left to do.
        if (m_loop)
            co_return;
    } while (!m_singlePlay);
}

void AudioRandomLoop::MyPlayMethod()
{
    m_source->Clip = ListTools::GetRandom(m_clips);
    m_source->Pitch = Random::Global().Range(m_minPitch, m_maxPitch);
    m_source->Loop = m_loop;
}
}
