#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/fx/IMusicDispatcher.h"

namespace KV
{
class IMapEntity;
class ISceneManager;
class ISoundTrackEntity;
class IUI;
enum class BattleResult : int;
enum class MusicPlacement : int;

/// Chooses the music for the loading screen, the hangar, a map and a battle's result, and decides when it fades. One
/// fade runs at a time, so a fade-in cuts a fade-out short. MusicDispatcherHost does the playing.
class MusicDispatcher : public NodeSenderBase, public virtual IMusicDispatcher
{
public:
    using Track = engine::Ref<ISoundTrackEntity>;
    using Map = engine::Ref<IMapEntity>;
    using TracksByPlacement = std::map<MusicPlacement, std::vector<Track>>;

    Track CurrentTrack() const { return m_currentTrack; }
    void SetCurrentTrack(const Track& track) { m_currentTrack = track; }
    const TracksByPlacement& SoundTrackByPlacement() const { return m_soundTrackByPlacement; }
    void SetSoundTrackByPlacement(TracksByPlacement tracks) { m_soundTrackByPlacement = std::move(tracks); }

    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;

protected:
    enum class FadeDirection
    {
        Out,
        In,
    };

    // The playback, which does nothing in this class
    virtual void Init() {}
    virtual void LevelLoaded(const Map& map) {}
    virtual void Play(const Track& track) {}
    virtual void Stop(const Track& track) {}
    virtual engine::Routine Fade(Track track, float volume, bool sendFadeComplete);

    void Play(const Map& map, MusicPlacement placement);
    void Play(BattleResult result);
    void OnFadeStarted(const Track& track, FadeDirection direction);
    /// After a fade-out, starts the music of the hangar or the map.
    void OnFadeCompleted(const Track& track, FadeDirection direction);

    bool IsDebug() const { return m_debug; }
    /// Writes an error line if the template sets "debug".
    void DebugLine(const std::string& line) const;

private:
    void Load();
    void LoadMusic();
    void OnLoadMapProcess(const Map& map, float progress);
    void OnLoadMapComplete(const Map& map);

    /// Logs an error and returns null for a placement without tracks.
    const std::vector<Track>* GetSoundtracksByPlacement(MusicPlacement placement) const;
    void PlayOneOf(std::vector<Track> tracks, const std::function<bool(const ISoundTrackEntity&)>& isCandidate);
    void PlayCurrentTrack(const Track& track);
    void FadeOutToNextTrack();
    void FadeVolume(const Track& track, float volume, bool sendFadeComplete);

    bool m_debug = false;
    TracksByPlacement m_soundTrackByPlacement;
    Track m_currentTrack;   // playing or fading in
    engine::Run m_fadeRoutine;
    Map m_currentMap;

    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<IUI> m_ui;
};
}
