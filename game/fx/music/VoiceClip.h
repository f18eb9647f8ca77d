#pragma once

#include "engine/base/objects/Object.h"
#include "game/fx/sounds/SFXEffect.h"
#include "game/interfaces/fx/VoiceEventKey.h"

namespace engine
{
class FieldList;
class SoundSource;
}

namespace KV
{
/// One spoken line, with the rules for how often it is heard.
class VoiceClip
{
public:
    static constexpr const char* KeyField = "eventKey";

    VoiceEventKey EventKey() const { return m_eventKey; }
    float Priority() const { return m_priority; }
    const std::vector<SFXEffect>& Variants() const { return m_variants; }
    void SetVariants(std::vector<SFXEffect> variants) { m_variants = std::move(variants); }
    bool IsPlaying() const;

    /// Counts a request. After its interval the first request plays, and then the one that reaches the limit of tries.
    bool CheckPlaybackAvailability();
    /// Starts when the clip of a random variant has arrived. The line must live as long as the source.
    void Play(engine::SoundSource& source);
    void Stop();

    void Fields(engine::FieldList& fields);

private:
    VoiceEventKey m_eventKey = VoiceEventKey::ChatCommandBattle;
    std::vector<SFXEffect> m_variants;
    float m_intervalLimitSeconds = 0;
    float m_priority = 0;
    int m_triesLimit = 0;

    std::optional<double> m_lastPlayedTime;
    int m_tries = 0;
    engine::Ref<engine::SoundSource> m_source;
};
}
