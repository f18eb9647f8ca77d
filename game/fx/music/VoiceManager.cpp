/*
 * Looks up the requested line for the current language and speaks it on a single shared source.
 * StepCreate first builds the index from language and key to line, and Reaction passes each
 * VoiceRequest to Play. There a line must pass its own limits and then the priority of the line
 * still playing.
 */
#include "game/fx/music/VoiceManager.h"

#include "engine/audio/MixerGroup.h"
#include "engine/audio/SoundSource.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/ui/ILocalization.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(VoiceManager)

void VoiceLocale::Fields(FieldList& fields) { fields("language", Language)("clips", Clips); }

void VoiceManager::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("source", m_source)("mixer", m_mixer)("debug", m_debug);
    fields(
        "locales",
        [&] {
            std::vector<VoiceLocale> locales;
            for (const Ref<VoiceLocale>& locale : m_locales)
                locales.push_back(*locale);
            return locales;
        },
        [&](const std::vector<VoiceLocale>& locales) {
            for (const VoiceLocale& locale : locales)
                m_locales.push_back(New<VoiceLocale>(locale));
        });
}

void VoiceManager::StepCreate()
{
    // The index points into each locale's Clips, so those vectors must not grow or be replaced
    // afterwards. Lines without variants are left out, because VoiceClip::Play picks from them at
    // random. If a key occurs twice in a language, the later line wins.
    for (const Ref<VoiceLocale>& locale : m_locales)
        for (VoiceClip& clip : locale->Clips)
            if (clip.Variants().empty())
                Log::Error(Format("[VoiceManager] The line {0} has no variants", clip.EventKey()), this);
            else
                m_clips[locale->Language][clip.EventKey()] = &clip;
}

void VoiceManager::Reaction(Message message, Params& parameters)
{
    if (message == Message::VoiceRequest)
        Play(PickByValue<VoiceEventKey>(parameters));
}

void VoiceManager::Play(VoiceEventKey eventKey)
{
    // Looked up at each request, so a change of language takes effect with the next line.
    auto lines = m_clips.find(m_localization->CurrentLanguage());
    if (lines == m_clips.end())
    {
        if (m_debug)
            Log::Error(Format("Not found Language '{0}'", m_localization->CurrentLanguage()), this);
        return;
    }
    auto line = lines->second.find(eventKey);
    if (line == lines->second.end())
        return Log::Error("[VoiceManager] Clip not found: " + NameOf(eventKey) + "!", this);

    // This counts the request even if the line then loses to one of higher priority.
    VoiceClip& clip = *line->second;
    if (!clip.CheckPlaybackAvailability())
        return;
    if (m_previousClip && m_previousClip->IsPlaying())
    {
        if (m_previousClip->Priority() > clip.Priority())
            return;
        m_previousClip->Stop();
    }
    // The comparison serves as the index: false is 0, true is 1. It is set for each line because
    // all lines share the source.
    m_source->Group = m_mixer[eventKey == VoiceEventKey::ChatCommandBattle];
    clip.Play(*m_source);
    m_previousClip = &clip;
}
}
