/*
 * Keeps one looping alarm per object. SetRinging may be called repeatedly, because the flag lets
 * only a change to ringing start a sound, which arrives later and is held until Stop.
 */
#include "game/multiplayer/bases/CaptureAlarm.h"

#include "engine/audio/SoundSource.h"
#include "game/interfaces/fx/ISounds.h"

using namespace engine;

namespace KV::NET
{
void CaptureAlarm::SetRinging(ISounds& sounds, bool isRinging)
{
    if (!isRinging)
        return Stop();
    if (std::exchange(m_isRinging, true) || soundIds.empty())
        return;
    m_loading = sounds.Play(soundIds.front(), {}, true).Then(this, [this](Ref<SoundSource> source) {
        m_source = source;
        if (source)
            source->Volume = 1;
    });
}

void CaptureAlarm::PlayCaptured(ISounds& sounds) const
{
    if (soundIds.size() > 1)
        sounds.Play(soundIds[1]).Start();
}

void CaptureAlarm::Stop()
{
    m_isRinging = false;
    // Otherwise a sound that is still loading could arrive after the stop and be stored.
    m_loading.Cancel();
    if (Ref<SoundSource> source = std::exchange(m_source, nullptr))
        source->Stop();
}
}
