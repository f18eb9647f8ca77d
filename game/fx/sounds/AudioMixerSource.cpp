/*
 * Routes a fixed source to a mixer group and plays single clips on it. Without a mixerGroup the
 * source keeps the group it has.
 */
#include "game/fx/sounds/AudioMixerSource.h"

#include "engine/audio/MixerGroup.h"
#include "engine/audio/SoundClip.h"
#include "engine/audio/SoundSource.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
void AudioMixerSource::Fields(FieldList& fields)
{
    fields("name", name)("mixer", mixer)("source", source)("mixerGroup", mixerGroup);
}

void AudioMixerSource::Init() const
{
    if (mixerGroup)
        source->Group = mixerGroup;
}

void AudioMixerSource::Play(const Ref<SoundClip>& clip) const
{
    source->Clip = clip;
    // Cleared each time, because the source may have been set to loop.
    source->Loop = false;
    source->Play();
}
}
