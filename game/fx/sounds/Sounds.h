#pragma once

#include "engine/base/Injected.h"
#include "game/fx/effects/ResourcesContainer.h"
#include "game/fx/sounds/MixerSetting.h"
#include "game/interfaces/fx/ISounds.h"
#include "game/interfaces/fx/SoundMixer.h"

namespace KV
{
class IOptions;
class IUI;
class SFXEffect;

/// The source on which the interface plays the sounds of a group, and the model of those that play them in the world.
struct AudioMixerSource
{
    static constexpr const char* KeyField = "mixer";
    void Fields(engine::FieldList& fields);

    SoundMixer mixer = SoundMixer::UI;
    engine::Ref<engine::SoundSource> source;
};

/// Plays sounds by id. Sounds that come as messages have no place, and each group has one at a time.
class Sounds final : public ResourcesContainer, public virtual ISounds
{
public:
    using Source = engine::Ref<engine::SoundSource>;

    std::vector<engine::Ref<Resource>> Resources() const override;
    engine::Pending<Source> Play(int id, engine::Vec3 position, bool loop, Source source) override;
    void Play(engine::Ref<engine::SoundClip> clip, SoundMixer mixer, engine::Vec3 position) override;

    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    void PlayInGroup(const engine::Params& parameters);
    Source SourceOf(SoundMixer mixer) const;
    Source Lend(SoundMixer mixer);
    static void Play(
        const Source& source, const engine::Ref<engine::SoundClip>& clip, engine::Vec3 position, bool loop);
    engine::Routine TakeBack(Source source);

    std::vector<AudioMixerSource> m_sources;
    std::vector<engine::Ref<SFXEffect>> m_sounds;
    std::vector<MixerSetting> m_settings;
    std::vector<Source> m_dynamicSources;   // idle pooled sources

    engine::Injected<IOptions> m_options;
    engine::Injected<IUI> m_ui;
};
}
