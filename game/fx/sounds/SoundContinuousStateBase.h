#pragma once

#include "engine/base/Pending.h"
#include "engine/base/objects/Object.h"
#include "engine/scene/Routine.h"

namespace engine
{
class Component;
class FieldList;
class SoundSource;
}

namespace KV
{
class ISounds;

/// A sound that is switched on and off with a fade. It asks for a source once, and hangs it below its parent.
class SoundContinuousStateBase
{
public:
    virtual ~SoundContinuousStateBase() = default;

    const std::vector<int>& Clips() const { return m_clips; }
    bool Played() const { return m_played; }

    void Init(const engine::Ref<ISounds>& sounds) { m_sounds = sounds; }
    /// The state must stay where it is for as long as the parent lives.
    virtual void Play(bool play, engine::Component& parent, bool loop);

    void Fields(engine::FieldList& fields);

private:
    void TakeSource(const engine::Ref<engine::SoundSource>& source, engine::Component& parent, bool loop);
    void StartFade(engine::Component& parent);
    engine::Routine Fade(float time, bool play, engine::Ref<engine::SoundSource> source);

    std::string m_name;
    float m_fadeIn = 0.5f;   // seconds
    float m_fadeOut = 0.5f;
    std::vector<int> m_clips;

    engine::Ref<ISounds> m_sounds;
    engine::Ref<engine::SoundSource> m_source;
    engine::Waiting<engine::Ref<engine::SoundSource>> m_request;
    bool m_played = false;
    engine::Run m_fadeRoutine;
};

/// A single switched sound.
class SoundContinuousEffect final : public SoundContinuousStateBase
{
public:
    using SoundContinuousStateBase::Play;
    void Play(bool play, engine::Component& parent) { Play(play, parent, m_loop); }

    void Fields(engine::FieldList& fields);

private:
    bool m_loop = false;
};
}
