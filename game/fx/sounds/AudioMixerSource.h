#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/fx/SoundMixer.h"

namespace engine
{
class FieldList;
class MixerGroup;
class SoundClip;
class SoundSource;
}

namespace KV
{
/// A group's fixed source. It plays the group's sounds that come as messages, and pooled sources copy its settings.
struct AudioMixerSource
{
    static constexpr const char* KeyField = "mixer";
    void Fields(engine::FieldList& fields);

    /// Routes the source to `mixerGroup`, if one is given.
    void Init() const;
    /// Replaces what the source is playing.
    void Play(const engine::Ref<engine::SoundClip>& clip) const;

    std::string name = "Source";
    SoundMixer mixer = SoundMixer::UI;
    engine::Ref<engine::SoundSource> source;
    engine::Ref<engine::MixerGroup> mixerGroup;
};
}
