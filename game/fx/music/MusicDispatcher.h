#pragma once

#include "engine/base/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/fx/IMusicDispatcher.h"

namespace engine
{
class SoundSource;
}

namespace KV
{
class IMapEntity;
class ISceneManager;
class ISoundTrackEntity;
class IUI;
enum class BattleResult : int;
enum class MusicPlacement : int;

/// Plays the music that belongs to where the player is. All of it comes from one source: what fades out is cut short
/// when the next piece begins.
class MusicDispatcher final : public NodeSenderBase, public virtual IMusicDispatcher
{
public:
    using Track = engine::Ref<ISoundTrackEntity>;
    using Map = engine::Ref<IMapEntity>;

    Track CurrentTrack() const { return m_currentTrack; }
    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;

private:
    void MapIsLoading(const Map& map, float progress);
    void MapIsLoaded(const Map& map);

    void Play(const Map& map, MusicPlacement placement);
    void Play(BattleResult result);
    void PlayOneOf(const std::vector<Track>& tracks);
    void PlayPlace();
    /// What comes behind a piece that fades out.
    enum class Then
    {
        Silence,
        MusicOfThePlace,
    };
    void FadeIn(const Track& track);
    void FadeOut(Then then);
    void Start(const engine::Routine& fade);
    engine::Routine Fade(Track track, bool isIn, Then then);

    bool m_debug = false;   // tells in the log what it does
    engine::Ref<engine::SoundSource> m_source;
    std::vector<Track> m_tracks;
    Track m_currentTrack;   // none while the last one fades out
    Map m_currentMap;
    engine::Run m_fade;

    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<IUI> m_ui;
};
}
