/*
 * Decides whether a requested line may be heard and plays a random variant of it. The interval
 * runs from the moment a loaded clip starts, not from the request.
 */
#include "game/fx/music/VoiceClip.h"

#include "engine/audio/SoundClip.h"
#include "engine/audio/SoundSource.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "game/core/collections/ListTools.h"

using namespace engine;

namespace KV
{
void VoiceClip::Fields(FieldList& fields)
{
    fields("eventKey", m_eventKey)("variants", m_variants)("intervalLimitSeconds", m_intervalLimitSeconds);
    fields("priority", m_priority)("triesLimit", m_triesLimit);
}

bool VoiceClip::IsPlaying() const { return m_source && m_source->IsPlaying(); }

bool VoiceClip::CheckPlaybackAvailability()
{
    if (m_lastPlayedTime && Time().Time() < *m_lastPlayedTime + m_intervalLimitSeconds)
        return false;
    // With a limit of 3, request 1 passes, 2 is refused, 3 passes and resets the count, so 4
    // passes as a first one. A limit of 0 or 1 lets each counted request through.
    bool isFirst = ++m_tries == 1;
    if (m_tries < m_triesLimit)
        return isFirst;
    m_tries = 0;
    return true;
}

void VoiceClip::Play(SoundSource& source)
{
    m_source = source;
    ListTools::GetRandom(m_variants).GetClip().Then(&source, [this](const Ref<SoundClip>& clip) {
        m_source->Clip = clip;
        m_source->Play();
        m_lastPlayedTime = Time().Time();
    });
}

void VoiceClip::Stop()
{
    if (m_source)
        m_source->Stop();
}
}
