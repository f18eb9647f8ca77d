#include "game/fx/sounds/Sounds.h"

#include "engine/audio/SoundClip.h"
#include "engine/audio/SoundSource.h"
#include "engine/base/Creatable.h"
#include "engine/base/Format.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/fx/sounds/AudioObstacleCutoff.h"
#include "game/fx/sounds/SFXEffect.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/ui/IUI.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Sounds)

// Life

void AudioMixerSource::Fields(FieldList& fields) { fields("mixer", mixer)("source", source); }

void Sounds::Fields(FieldList& fields)
{
    ResourcesContainer::Fields(fields);
    std::vector<SFXEffect> sounds;
    for (const Ref<SFXEffect>& sound : m_sounds)
        sounds.push_back(*sound);
    fields("sources", m_sources)("sounds", sounds)("settings", m_settings);
    m_sounds.clear();
    for (const SFXEffect& sound : sounds)
        m_sounds.push_back(New<SFXEffect>(sound));
}

void Sounds::StepStart()
{
    m_ui->AddSubscriber(*this);
    m_options->AddSubscriber(*this);
    AddSubscriber(m_ui.TheRef());
    for (const MixerSetting& setting : m_settings)
        setting.Set(m_options->GetSoundVolume(setting.parameter));
}

void Sounds::StepDestroy()
{
    if (m_ui)
        m_ui->RemoveSubscriber(*this);
    if (m_options)
        m_options->RemoveSubscriber(*this);
}

std::vector<Ref<Resource>> Sounds::Resources() const { return {m_sounds.begin(), m_sounds.end()}; }

void Sounds::Reaction(Message message, Params& parameters)
{
    if (message == Message::SoundRequestUI || message == Message::SoundRequest)
        PlayInGroup(parameters);
    else if (message == Message::SettingsChanged)
        for (const MixerSetting& setting : m_settings)
            if (setting.parameter == PickByValue<GameSettingsParameter>(parameters))
                setting.Set(PickByValue<float>(parameters));
}

// Sounds without a place

void Sounds::PlayInGroup(const Params& parameters)
{
    int id = PickByValue<int>(parameters);
    if (id == -1)
        return;
    Ref<SFXEffect> sound = Find(id).As<SFXEffect>();
    if (!sound)
        return Log::Error(Format("Sound: {0} - not found", id), this);
    Source source = SourceOf(sound->Mixer());
    if (!source)
        return Log::Error(Format("Source with mixer '{0}' - not found", sound->Mixer()), this);

    bool isStop = PickByValue<bool>(parameters);
    if (isStop)
        return source->Stop();
    sound->GetClip().Then(this, [source](const Ref<SoundClip>& clip) {
        source->Clip = clip;
        source->Loop = false;
        source->Play();
    });
}

Sounds::Source Sounds::SourceOf(SoundMixer mixer) const
{
    auto found = std::ranges::find(m_sources, mixer, &AudioMixerSource::mixer);
    return found == m_sources.end() ? Source() : found->source;
}

// Sounds of the world

Pending<Sounds::Source> Sounds::Play(int id, Vec3 position, bool loop, Source source)
{
    Ref<SFXEffect> sound = Find(id).As<SFXEffect>();
    if (!sound)
        return Pending<Source>::Of(nullptr);
    return sound->GetClip().Map([self = Ref<Sounds>(*this), sound, position, loop, source](const Ref<SoundClip>& clip) {
        Source player = source.WasSet() ? source : self->Lend(sound->Mixer());
        if (!player)
            return player;
        Play(player, clip, position, loop);
        if (!source.WasSet() && !loop)
            self->RunRoutine(self->TakeBack(player));
        return player;
    });
}

void Sounds::Play(Ref<SoundClip> clip, SoundMixer mixer, Vec3 position)
{
    Source source = clip ? Lend(mixer) : Source();
    if (!source)
        return;
    Play(source, clip, position, false);
    RunRoutine(TakeBack(source));
}

void Sounds::Play(const Source& source, const Ref<SoundClip>& clip, Vec3 position, bool loop)
{
    source->Here().SetPosition(position);
    source->Here().SetActive(true);
    source->Clip = clip;
    source->Loop = loop;
    source->Play();
}

/// Returns an idle or a new source with its group's settings. A scene change destroys pooled sources.
Sounds::Source Sounds::Lend(SoundMixer mixer)
{
    Source model = SourceOf(mixer);
    if (!model)
        model = SourceOf(SoundMixer::None);
    if (!model)
    {
        Log::Error("Source with mixer 'None' - not found!!!", this);
        return {};
    }
    std::erase_if(m_dynamicSources, [](const Source& source) { return !source || source->IsDying(); });
    Source source = m_dynamicSources.empty() ? Source(MakeObject("Sound").Add<SoundSource>()) : m_dynamicSources.back();
    if (!m_dynamicSources.empty())
        m_dynamicSources.pop_back();

    source->Volume = model->Volume;
    source->Group = model->Group;
    source->Blend = model->Blend;
    source->MaxDistance = model->MaxDistance;
    source->RollOff = model->RollOff;
    source->DopplerLevel = model->DopplerLevel;
    source->Spread = model->Spread;
    source->Here().GetOrAdd<AudioObstacleCutoff>().SwitchOn(bool(model->Here().Get<AudioObstacleCutoff>()));
    return source;
}

Routine Sounds::TakeBack(Source source)
{
    while (source && source->IsPlaying())
        co_await Seconds(1);
    if (!source)
        co_return;
    source->Here().SetActive(false);
    source->Here().SetParent({});   // a continuous sound hangs it below its vehicle
    m_dynamicSources.push_back(source);
}
}
