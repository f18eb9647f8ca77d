/*
 * Starts a sound source and stamps the world time, so that others can ask whether it was started
 * through Play within the last RECENTLY_DURATION.
 */
#include "game/fx/sounds/AudioSourceInsert.h"

#include "engine/audio/SoundSource.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(AudioSourceInsert)

void AudioSourceInsert::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("source", source)("initialParent", initialParent)("channel", channel);
    fields.Operation("Play", this, &AudioSourceInsert::Play);
}

void AudioSourceInsert::Play()
{
    source->Play();
    m_lastPlayed = Time().Time();
}

// The stamp begins at -20, so at time 0 the test is 0 < 0, and a source never played isn't recent.
bool AudioSourceInsert::IsPlayedRecently() const { return Time().Time() < m_lastPlayed + RECENTLY_DURATION; }
}
