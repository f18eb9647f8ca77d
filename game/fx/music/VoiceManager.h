#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SubscriberComponent.h"
#include "game/fx/music/VoiceClip.h"
#include "game/interfaces/fx/IVoiceManager.h"
#include "game/interfaces/fx/VoiceEventKey.h"
#include "game/interfaces/ui/SystemLanguage.h"

namespace engine
{
class MixerGroup;
class SoundSource;
}

namespace KV
{
class ILocalization;

/// The lines of one language.
class VoiceLocale final : public engine::Object
{
public:
    SystemLanguage Language = SystemLanguage::Russian;
    std::vector<VoiceClip> Clips;

    void Fields(engine::FieldList& fields);
};

/// Speaks lines in the interface's language, one at a time. A line interrupts one of the same or a lower priority.
class VoiceManager final : public SubscriberComponent<>, public virtual IVoiceManager
{
public:
    void Play(VoiceEventKey eventKey);
    const std::vector<engine::Ref<VoiceLocale>>& Locales() const override { return m_locales; }

    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;

private:
    std::vector<engine::Ref<VoiceLocale>> m_locales;
    engine::Ref<engine::SoundSource> m_source;
    std::array<engine::Ref<engine::MixerGroup>, 2> m_mixer;   // for ordinary lines, and for the battle chat
    bool m_debug = false;

    std::map<SystemLanguage, std::map<VoiceEventKey, VoiceClip*>> m_clips;   // into the locales
    VoiceClip* m_previousClip = nullptr;
    engine::Injected<ILocalization> m_localization;
};
}
