/*
 * Declares a dispatcher that holds one sound source and one mixer group; its playing overrides are
 * private, so callers reach them through the base class.
 */
#pragma once

#include "game/fx/music/MusicDispatcher.h"

namespace engine
{
class MixerGroup;
class SoundSource;
}

namespace KV
{
/// Plays and fades all music on one sound source.
class MusicDispatcherHost final : public MusicDispatcher
{
public:
    void Fields(engine::FieldList& fields) override;

private:
    using MusicDispatcher::Play;

    void Init() override;
    void LevelLoaded(const Map& map) override;
    // Alone, this override would hide any other Play of the base class.
    void Play(const Track& track) override;
    void Stop(const Track& track) override;
    engine::Routine Fade(Track track, float volume, bool sendFadeComplete) override;

    engine::Ref<engine::SoundSource> m_source;
    engine::Ref<engine::MixerGroup> m_outputAudioMixerGroup;
};
}
