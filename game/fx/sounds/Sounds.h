#pragma once

#include "engine/base/objects/Injected.h"
#include "game/fx/effects/ResourcesContainer.h"
#include "game/fx/sounds/AudioMixerSource.h"
#include "game/fx/sounds/MixerSetting.h"
#include "game/interfaces/fx/ISounds.h"
#include "game/interfaces/fx/SoundMixer.h"

#include <deque>

namespace KV
{
class IOptions;
class IUI;
class SFXEffect;

/// Plays sounds by id. Sounds that come as messages have no place, and each group has one at a time.
class Sounds final : public ResourcesContainer, public virtual ISounds
{
public:
    using Source = engine::Ref<engine::SoundSource>;

    std::vector<engine::Ref<Resource>> Resources() const override;
    engine::Pending<Source> Play(int id, engine::Vec3 position, bool loop, Source source) override;
    void Play(engine::Ref<engine::SoundClip> clip, SoundMixer mixer, engine::Vec3 position) override;

    /// Built at the first call. Of entries for the same group the first one counts.
    const std::map<SoundMixer, AudioMixerSource>& SourcesByMixer();
    const engine::OrderedMap<int, engine::Ref<Resource>>& SoundsByID() { return ResourcesByID(); }

    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    void PlayInGroup(const engine::Params& parameters);
    void LogRequest(const SFXEffect& sound) const;
    const AudioMixerSource* FindGroup(SoundMixer mixer, bool logMissing);

    /// Returns a pooled source with the settings of the group's fixed source.
    Source InitSource(const engine::Ref<engine::SoundClip>& clip, SoundMixer mixer);
    Source GetSource(const std::string& name);
    static Source CreateSource(const std::string& name);
    static void Play(
        const engine::Ref<engine::SoundClip>& clip, const Source& source, engine::Vec3 position, bool loop);
    /// Returns the source to the pool when it has ended.
    engine::Routine DisableSource(Source source);

    bool m_debug = true;   // logs every request as an error
    std::vector<AudioMixerSource> m_sources;
    std::map<SoundMixer, AudioMixerSource> m_sourcesByMixer;
    std::vector<engine::Ref<SFXEffect>> m_sounds;
    std::vector<MixerSetting> m_settings;
    std::deque<Source> m_dynamicSources;   // idle pooled sources

    engine::Injected<IOptions> m_options;
    engine::Injected<IUI> m_ui;
};
}
