/*
 * Picks music tracks in answer to scene and interface messages and moves from one to the next by
 * fading. Tracks are loaded once and grouped by placement; a message then either plays a track at
 * random from those that suit, or fades out the current one. When such a fade-out ends,
 * OnFadeCompleted starts the hangar's or the map's music. The derived class must report the start
 * and end of its fades through OnFadeStarted and OnFadeCompleted, or no track starts and none
 * follows. m_currentTrack, m_currentMap and m_fadeRoutine carry the state between messages.
 */
#include "game/fx/music/MusicDispatcher.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"
#include "engine/scene/World.h"
#include "game/core/bus/Message.h"
#include "game/core/tools/MiscTools.h"
#include "game/fx/music/SoundTrackEntity.h"
#include "game/interfaces/battle/BattleResult.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/ui/IUI.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(MusicDispatcher)

// Life

void MusicDispatcher::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("debug", m_debug);
}

void MusicDispatcher::StepCreate()
{
    Load();
    Init();
}

void MusicDispatcher::Load()
{
    for (const Ref<SoundTrackEntity>& track : Resources::LoadAll<SoundTrackEntity>("Entities/Music"))
    {
        // Init comes before the track's placement is read for grouping.
        track->Init();
        m_soundTrackByPlacement[track->MusicPlacement()].push_back(track);
    }
}

void MusicDispatcher::StepStart()
{
    m_sceneManager->AddSubscriber(*this);
    m_ui->AddSubscriber(*this);
}

void MusicDispatcher::StepDestroy()
{
    // Either of them may be gone by the time this is destroyed.
    if (m_sceneManager)
        m_sceneManager->RemoveSubscriber(*this);
    if (m_ui)
        m_ui->RemoveSubscriber(*this);
}

void MusicDispatcher::DebugLine(const std::string& line) const
{
    if (m_debug)
        Log::Error(line, this);
}

// Messages

void MusicDispatcher::Reaction(Message message, Params& parameters)
{
    switch (message)
    {
    case Message::PreLoading:
        if (PickByValue<bool>(parameters))   // the bundles have loaded
            LoadMusic();
        return;
    case Message::LoadMapProcess:
        return OnLoadMapProcess(PickByValue<IMapEntity>(parameters), PickByValue<float>(parameters));
    case Message::LoadMapComplete:
        return OnLoadMapComplete(PickByValue<IMapEntity>(parameters));
    case Message::AnyKeyPressed:   // the player leaves the loading screen
        return FadeOutToNextTrack();
    case Message::UnitBattleCreated:
        FadeOutToNextTrack();
        // The fade holds its own reference to the track, so it still runs to its end and starts
        // the next music. With no current track, a further key press cannot restart it.
        return SetCurrentTrack(nullptr);
    case Message::PrepareToEndBattle:
        DebugLine(Format("Prepare To End Battle - {0}", PickByValue<BattleResult>(parameters)));
        return Play(PickByValue<BattleResult>(parameters));
    default:
        return;
    }
}

void MusicDispatcher::LoadMusic()
{
    Log::Info("[MusicDispatcher] Preloading!");
    // The hangar is the first map to be entered, so its loading music is chosen.
    m_currentMap = m_sceneManager->HangarMap();
    Play(m_currentMap, MusicPlacement::Loading);
}

void MusicDispatcher::OnLoadMapProcess(const Map& map, float progress)
{
    constexpr float justBegun = 0.1f;
    if (!map)
        return;
    m_currentMap = map;
    // Only the start of a battle's loading brings music: progress 0.05 starts a track, while 0.1
    // merely records the map.
    if (progress < justBegun && map->IsBattle())
        Play(map, MusicPlacement::Loading);
}

void MusicDispatcher::OnLoadMapComplete(const Map& map)
{
    LevelLoaded(map);
    // This has to be judged before m_currentMap is replaced below, since that is the only trace of
    // the battle just left.
    const bool isBackFromBattle = map && map->IsHangar() && m_currentMap && m_currentMap->IsBattle();
    if (!isBackFromBattle || !m_currentTrack)
        return;
    DebugLine(Format("Level Loaded - '{0}' - stop current track '{1}'", map->Name(), m_currentTrack->Name()));
    m_currentMap = map;
    FadeOutToNextTrack();
}

// Choosing a track

const std::vector<MusicDispatcher::Track>* MusicDispatcher::GetSoundtracksByPlacement(MusicPlacement placement) const
{
    auto found = m_soundTrackByPlacement.find(placement);
    if (found == m_soundTrackByPlacement.end())
    {
        Log::Error(Format("{0} soundtracks of {1} not found!", Here().Name, placement), this);
        return nullptr;
    }
    DebugLine(Format("Count soundtracks by placement '{0}' is {1}", placement, int(found->second.size())));
    // The pointer leads into m_soundTrackByPlacement and holds only until that map is replaced.
    return &found->second;
}

void MusicDispatcher::Play(const Map& map, MusicPlacement placement)
{
    const std::vector<Track>* tracks = GetSoundtracksByPlacement(placement);
    if (!tracks)
        return Log::Error(Format("{0}::Play - entities was not found!", Here().Name), this);
    if (!map)
        return Log::Error(Format("{0}::Play - Map is null!", Here().Name), this);
    PlayOneOf(*tracks, [&](const ISoundTrackEntity& track) {
        // A track without map IDs suits every map. One that lists 3 and 7 is a candidate on map 7
        // but not on map 5.
        return track.MapID().empty() || std::ranges::count(track.MapID(), map->ID());
    });
}

void MusicDispatcher::Play(BattleResult result)
{
    if (const std::vector<Track>* tracks = GetSoundtracksByPlacement(MusicPlacement::BattleResult))
        PlayOneOf(*tracks, [=](const ISoundTrackEntity& track) { return track.Result() == result; });
}

void MusicDispatcher::PlayOneOf(
    std::vector<Track> tracks, const std::function<bool(const ISoundTrackEntity&)>& isCandidate)
{
    // The list was passed by value, so removing entries leaves the stored tracks untouched.
    std::erase_if(tracks, [&](const Track& track) { return !isCandidate(*track); });
    PlayCurrentTrack(tracks.empty() ? Track() : MiscTools::GetRandomItem(tracks));
}

/// Without a new track the old one fades out, and silence follows.
void MusicDispatcher::PlayCurrentTrack(const Track& track)
{
    // No completion is sent, because OnFadeCompleted would choose another track over the one
    // chosen here.
    if (m_currentTrack)
        FadeVolume(m_currentTrack, 0, /*sendFadeComplete*/ false);
    m_currentTrack = track;
    if (track)
        FadeVolume(track, 1, /*sendFadeComplete*/ true);
    else
        DebugLine("[None] Null soundtrack fade to 1");
}

// Fading

void MusicDispatcher::FadeOutToNextTrack()
{
    // Completion is sent, so the end of this fade picks the next track. Without a current track
    // nothing happens, and no new music starts either.
    if (m_currentTrack)
        FadeVolume(m_currentTrack, 0, /*sendFadeComplete*/ true);
}

void MusicDispatcher::FadeVolume(const Track& track, float volume, bool sendFadeComplete)
{
    DebugLine(Format("[{0}] {1} fade to {2}", track->MusicPlacement(), track->Name(), volume));
    // Two fades at once would both set the volume, so the running one ends first, wherever it has
    // got to.
    StopRoutine(m_fadeRoutine);
    // A fade that takes no time may have started the next one already.
    if (Run run = RunRoutine(Fade(track, volume, sendFadeComplete)); run.IsRunning())
        m_fadeRoutine = run;
}

// Ends at once without reporting a start or an end, so in this class a fade neither plays nor
// stops a track.
Routine MusicDispatcher::Fade(Track, float, bool) { co_return; }

void MusicDispatcher::OnFadeStarted(const Track& track, FadeDirection direction)
{
    // A track must sound from the beginning of its fade-in; one that fades out is playing already.
    if (direction == FadeDirection::In)
        Play(track);
}

void MusicDispatcher::OnFadeCompleted(const Track& track, FadeDirection direction)
{
    if (direction == FadeDirection::In)
        return;
    Stop(track);
    // Cleared before the next Play, which would otherwise fade out the track that has just been
    // stopped.
    m_currentTrack = nullptr;
    m_fadeRoutine = {};   // it is the caller, so the next fade must not stop it
    if (Map here = m_sceneManager->CurrentMap(); here && here->IsHangar())
        m_currentMap = m_sceneManager->HangarMap();
    // With no map known the placement is Map, and Play logs an error instead of choosing a track.
    Play(m_currentMap, m_currentMap && m_currentMap->IsHangar() ? MusicPlacement::Hangar : MusicPlacement::Map);
}
}
