#include "game/fx/music/MusicDispatcher.h"

#include "engine/audio/SoundSource.h"
#include "engine/base/Creatable.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"
#include "engine/scene/World.h"
#include "game/core/tools/MiscTools.h"
#include "game/fx/music/SoundTrackEntity.h"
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
    fields("debug", m_debug)("source", m_source);
}

void MusicDispatcher::StepCreate()
{
    for (const Ref<SoundTrackEntity>& track : Resources::LoadAll<SoundTrackEntity>("Entities/Music"))
    {
        track->Init();
        m_tracks.push_back(track);
    }
}

void MusicDispatcher::StepStart()
{
    m_sceneManager->AddSubscriber(*this);
    m_ui->AddSubscriber(*this);
}

void MusicDispatcher::StepDestroy()
{
    if (m_sceneManager)
        m_sceneManager->RemoveSubscriber(*this);
    if (m_ui)
        m_ui->RemoveSubscriber(*this);
}

// What happens in the game

void MusicDispatcher::Reaction(Message message, Params& parameters)
{
    switch (message)
    {
    case Message::PreLoading:   // the content is there
        if (!PickByValue<bool>(parameters))
            return;
        m_currentMap = m_sceneManager->HangarMap();
        return Play(m_currentMap, MusicPlacement::Loading);
    case Message::LoadMapProcess:
        return MapIsLoading(PickByValue<IMapEntity>(parameters), PickByValue<float>(parameters));
    case Message::LoadMapComplete:
        return MapIsLoaded(PickByValue<IMapEntity>(parameters));
    case Message::AnyKeyPressed:   // the player leaves the loading screen
        return FadeOut(Then::MusicOfThePlace);
    case Message::UnitBattleCreated:
        FadeOut(Then::MusicOfThePlace);
        m_currentTrack = nullptr;
        return;
    case Message::PrepareToEndBattle:
        return Play(PickByValue<BattleResult>(parameters));
    default:
        return;
    }
}

void MusicDispatcher::MapIsLoading(const Map& map, float progress)
{
    if (!map)
        return;
    m_currentMap = map;
    if (progress < 0.1f && map->IsBattle())
        Play(map, MusicPlacement::Loading);
}

void MusicDispatcher::MapIsLoaded(const Map& map)
{
    if (!map || !map->IsHangar())
        return;
    m_source->Volume = 1;
    if (!m_currentTrack)
        Play(map, MusicPlacement::Loading);
    if (!m_currentMap || !m_currentMap->IsBattle())
        return;
    m_currentMap = map;
    FadeOut(Then::MusicOfThePlace);
}

// Choosing

void MusicDispatcher::Play(const Map& map, MusicPlacement placement)
{
    if (!map)
        return Log::Error(Format("{0}::Play - Map is null!", Here().Name), this);
    std::vector<Track> tracks;
    for (const Track& track : m_tracks)
        if (track->MusicPlacement() == placement &&
            (track->MapID().empty() || std::ranges::count(track->MapID(), map->ID())))
            tracks.push_back(track);
    PlayOneOf(tracks);
}

void MusicDispatcher::Play(BattleResult result)
{
    std::vector<Track> tracks;
    for (const Track& track : m_tracks)
        if (track->MusicPlacement() == MusicPlacement::BattleResult && track->Result() == result)
            tracks.push_back(track);
    PlayOneOf(tracks);
}

void MusicDispatcher::PlayOneOf(const std::vector<Track>& tracks)
{
    if (!tracks.empty())
        return FadeIn(MiscTools::GetRandomItem(tracks));
    FadeOut(Then::Silence);
    m_currentTrack = nullptr;
}

void MusicDispatcher::PlayPlace()
{
    Map here = m_sceneManager->CurrentMap();
    if (here && here->IsHangar())
        m_currentMap = m_sceneManager->HangarMap();
    Play(m_currentMap, m_currentMap && m_currentMap->IsHangar() ? MusicPlacement::Hangar : MusicPlacement::Map);
}

// Playing

void MusicDispatcher::FadeIn(const Track& track)
{
    m_currentTrack = track;
    Start(Fade(track, true, Then::Silence));
}

void MusicDispatcher::FadeOut(Then then)
{
    if (m_currentTrack)
        Start(Fade(m_currentTrack, false, then));
}

void MusicDispatcher::Start(const Routine& fade)
{
    StopRoutine(m_fade);
    if (Run run = RunRoutine(fade); run.IsRunning())   // one that took no time may have begun the next
        m_fade = run;
}

Routine MusicDispatcher::Fade(Track track, bool isIn, Then then)
{
    if (m_debug)
        Log::Info(Format("[{0}] {1} fades {2}", track->MusicPlacement(), track->Name(), isIn ? "in" : "out"), this);
    if (isIn)
    {
        m_source->Loop = track->MusicPlacement() != MusicPlacement::BattleResult;
        track->Play(*m_source, m_debug);
    }
    float duration = isIn ? track->FadeIn() : track->FadeOut();
    for (float left = duration; left > 0;)
    {
        left = std::max(left - Time().FrameTime(), 0.f);
        m_source->Volume = isIn ? 1 - left / duration : left / duration;
        co_await NextFrame();
    }
    m_source->Volume = isIn ? 1 : 0;
    if (isIn)
        co_return;
    track->Stop(*m_source);
    if (then == Then::Silence)
        co_return;
    m_currentTrack = nullptr;
    m_fade = {};   // this one ends by itself
    PlayPlace();
}
}
