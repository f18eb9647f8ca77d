/*
 * Plays sounds by id in two ways. Messages end in PlayInGroup, which uses the one fixed source of
 * the sound's group. Direct Play calls without a source take one from the pool, copy the group's
 * settings to it and place it in the world, and DisableSource brings it back after a one-shot.
 * Both ways find their group through SourcesByMixer, and a sound asked for by id starts in a
 * callback that receives its clip.
 */
#include "game/fx/sounds/Sounds.h"

#include "engine/audio/SoundClip.h"
#include "engine/audio/SoundSource.h"
#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/fx/sounds/AudioObstacleCutoff.h"
#include "game/fx/sounds/SFXEffect.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/ui/IUI.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Sounds)

// Life

void Sounds::Fields(FieldList& fields)
{
    ResourcesContainer::Fields(fields);
    RowFields(fields, "sounds", m_sounds);
    fields("debug", m_debug)("sources", m_sources)("settings", m_settings);
}

void Sounds::StepStart()
{
    m_ui->AddSubscriber(*this);
    m_options->AddSubscriber(*this);
    AddSubscriber(m_ui.TheRef());
    // Reaction hears only of later changes, so the stored volumes are applied once here.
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

void Sounds::LogRequest(const SFXEffect& sound) const
{
    if (m_debug)
        Log::Error("Play Sound: " + sound.Path(), this);
}

// The groups' fixed sources

const std::map<SoundMixer, AudioMixerSource>& Sounds::SourcesByMixer()
{
    // Only an entry that try_emplace really inserts is initialised; duplicates and entries without
    // a source are passed over. If no entry fits, the map stays empty and the next call scans
    // again.
    if (m_sourcesByMixer.empty())
        for (const AudioMixerSource& group : m_sources)
            if (group.source && m_sourcesByMixer.try_emplace(group.mixer, group).second)
                group.Init();
    return m_sourcesByMixer;
}

// The returned pointer leads into m_sourcesByMixer, whose entries are not erased or replaced once
// built, so the callback in PlayInGroup can keep it.
const AudioMixerSource* Sounds::FindGroup(SoundMixer mixer, bool logMissing)
{
    if (auto found = SourcesByMixer().find(mixer); found != SourcesByMixer().end())
        return &found->second;
    if (logMissing)
        Log::Error(Format("Source with mixer '{0}' - not found", mixer), this);
    return nullptr;
}

void Sounds::PlayInGroup(const Params& parameters)
{
    int id = PickByValue<int>(parameters);
    if (id == -1)
        return;
    Ref<SFXEffect> sound = SoundsByID().Get(id).As<SFXEffect>();
    if (!sound)
        return Log::Error(Format("Sound: {0} - not found", id), this);
    LogRequest(*sound);
    const AudioMixerSource* group = FindGroup(sound->Mixer(), /*logMissing*/ true);
    if (!group)
        return;

    // A stop ends whatever the group's source is playing; the id serves only to find the group.
    bool isStop = PickByValue<bool>(parameters);
    if (isStop)
        return group->source->Stop();
    sound->GetClip().Then(this, [group](const Ref<SoundClip>& clip) { group->Play(clip); });
}

// Pooled sources in the world

Pending<Sounds::Source> Sounds::Play(int id, Vec3 position, bool loop, Source source)
{
    Ref<SFXEffect> sound = SoundsByID().Get(id).As<SFXEffect>();
    if (!sound)
        return Pending<Source>::Of(nullptr);
    LogRequest(*sound);
    return sound->GetClip().Map([self = Ref<Sounds>(*this), sound, position, loop, source](const Ref<SoundClip>& clip) {
        // WasSet tells a caller who gave no source from one whose source has gone since. The first
        // gets a pooled source; for the second nothing plays.
        Source player = source.WasSet() ? source : self->InitSource(clip, sound->Mixer());
        if (!player)
            return player;
        Play(clip, player, position, loop);
        if (!source.WasSet() && !loop)
            self->RunRoutine(self->DisableSource(player));
        return player;
    });
}

void Sounds::Play(Ref<SoundClip> clip, SoundMixer mixer, Vec3 position)
{
    Source source = InitSource(clip, mixer);
    if (!source)
        return;
    Play(clip, source, position, /*loop*/ false);
    RunRoutine(DisableSource(source));
}

void Sounds::Play(const Ref<SoundClip>& clip, const Source& source, Vec3 position, bool loop)
{
    // DisableSource leaves idle sources inactive, so the object must be active again before Play.
    source->Here().SetPosition(position);
    source->Here().SetActive(true);
    source->Clip = clip;
    source->Loop = loop;
    source->Play();
}

Sounds::Source Sounds::InitSource(const Ref<SoundClip>& clip, SoundMixer mixer)
{
    if (!clip)
        return {};
    const AudioMixerSource* group = FindGroup(mixer, /*logMissing*/ m_debug);
    // A group without an entry borrows the settings of None, and if that is missing too the caller
    // gets an empty reference.
    if (!group)
        group = FindGroup(SoundMixer::None, /*logMissing*/ false);
    if (!group)
    {
        Log::Error("Source with mixer 'None' - not found!!!", this);
        return {};
    }

    const SoundSource& model = *group->source;
    Source source = GetSource(clip->AssetName);
    // Each of these settings is written anew because a reused source still holds those of its last
    // group.
    source->Volume = Limit01(model.Volume);
    source->Group = model.Group;
    source->Blend = model.Blend;
    source->MaxDistance = model.MaxDistance;
    source->RollOff = model.RollOff;
    source->DopplerLevel = model.DopplerLevel;
    source->Spread = model.Spread;
    // A reused source may carry the cutoff from an earlier use, so it is switched on or off to
    // match the model, not just added.
    source->Here().GetOrAdd<AudioObstacleCutoff>().SwitchOn(bool(model.Here().Get<AudioObstacleCutoff>()));
    return source;
}

/// Skips pooled sources that a scene change has destroyed.
Sounds::Source Sounds::GetSource(const std::string& name)
{
    std::erase_if(m_dynamicSources, [](const Source& source) { return !source || source->IsDying(); });
    if (m_dynamicSources.empty())
        return CreateSource(name);
    // Sources leave at the front and return at the back, so the one idle longest goes first. It
    // keeps its old object name.
    Source source = m_dynamicSources.front();
    m_dynamicSources.pop_front();
    return source;
}

Sounds::Source Sounds::CreateSource(const std::string& name) { return MakeObject(name).Add<SoundSource>(); }

Routine Sounds::DisableSource(Source source)
{
    // The check comes once a second, so a source may return up to about a second after its end.
    // Until then it is out of the pool and no other sound can draw it.
    while (source && source->IsPlaying())
        co_await Seconds(1);
    if (!source)
        co_return;
    source->Here().SetActive(false);
    source->Here().SetParent({});   // a continuous sound has attached it to its vehicle
    m_dynamicSources.push_back(source);
}
}
