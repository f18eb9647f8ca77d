/*
 * Moves the game between hangar and battles by way of the loader scene. LoadMapRequest stores the
 * target in m_mapToLoad, and the MapLoader window starts EnterBattle, which leads to the loader.
 * Each scene change arrives in OnSceneActivated: for the loader it runs LeaveLoader, which loads
 * the target or the default hangar, and for other scenes Finish, which announces the arrival and,
 * after a battle, its result. The routines share m_previousMap, m_prevIsBattle and the two flags
 * for a failed battle and awaited data.
 */
#include "game/data/scenes/Scenes.h"

#include "engine/base/Log.h"
#include "engine/bundles/AssetBundleManager.h"
#include "engine/resources/Resources.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/Scenes.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/core/tools/MiscTools.h"
#include "game/interfaces/ads/AdsShowingMode.h"
#include "game/interfaces/ads/ThirdPartyAdsManager.h"
#include "game/interfaces/battle/IAwards.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/data/maps/MapId.h"
#include "game/interfaces/fx/IEffects.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IMatchMaker.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/ui/VNPage.h"

using namespace engine;

namespace KV
{
namespace
{
// Needs a map entity of type Loader with this path; otherwise OnSceneActivated reports an error
// and the game stays in the loader.
constexpr const char* loaderScene = "scn_clear";

// A battle map with the path "Desert" is in the bundle "maps/desert". Only the bundle's name is in
// lower case; the scene keeps its own spelling.
std::string BundleOf(const IMapEntity& map) { return (map.IsBattle() ? "maps/" : "hangar/") + Lower(map.Path()); }
}

void Scenes::StepCreate()
{
    m_maps = Resources::LoadAll<IMapEntity>("Entities/Maps");
    // The other types are left out until AddServerMaps knows which of them the server offers.
    for (const Map& map : m_maps)
        if (map->MapType() == MapType::Hangar || map->MapType() == MapType::Loader)
            m_mapsByType[map->MapType()].push_back(map);
    engine::Scenes::Activated().Add(Bind<&Scenes::OnSceneActivated>(this));
}

void Scenes::StepStart()
{
    AddSubscriber(m_ui.TheRef());
    m_ui->AddSubscriber(*this);
    m_profile->AddSubscriber(*this);
    m_matchMaker->AddSubscriber(*this);
    RunRoutine(AddServerMaps());
}

void Scenes::StepDestroy()
{
    engine::Scenes::Activated().Remove(Bind<&Scenes::OnSceneActivated>(this));
    // The injected objects may be gone before this one when the program closes, hence the tests.
    if (m_ui)
        m_ui->RemoveSubscriber(*this);
    if (m_profile)
        m_profile->RemoveSubscriber(*this);
    if (m_matchMaker)
        m_matchMaker->RemoveSubscriber(*this);
}

void Scenes::Reaction(Message message, Params& parameters)
{
    switch (message)
    {
    case Message::ProfileUpdated:
        m_log->Verbose("Profile updated");
        if (IsInWrongHangar())
            RunRoutine(ChangeHangar());
        break;
    case Message::DataInited:
        m_log->Verbose("Data inited");
        // Only a repeated init counts: it brings the data that Finish waits for after a battle.
        if (const bool isFirstInit = PickByValue<bool>(parameters); !isFirstInit)
        {
            m_log->Verbose("waitingForHangarReinit done");
            m_waitingForHangarReinit = false;
        }
        break;
    case Message::LoadMapRequest:
        RequestMap(PickByValue<std::string>(parameters), PickByValue<MapType>(parameters));
        break;
    case Message::WindowAppeared:
        if (PickByValue<KELWindow>(parameters) != KELWindow::MapLoader)
            break;
        m_log->Verbose("Window MapLoader appeared");
        // The window can also appear without a request, and then there is nothing to enter.
        if (m_mapToLoad)
            RunRoutine(EnterBattle());
        break;
    default:
        break;
    }
}

// The maps

/// Of two descriptors with the same path the later one wins.
Scenes::Map Scenes::FindMap(const std::string& path) const
{
    auto found = std::find_if(m_maps.rbegin(), m_maps.rend(), [&](const Map& map) { return map->Path() == path; });
    return found == m_maps.rend() ? nullptr : *found;
}

const std::vector<Scenes::Map>& Scenes::MapsOf(MapType type) const
{
    // Static, because a reference to it is returned for a type that has no maps.
    static const std::vector<Map> none;
    auto found = m_mapsByType.find(type);
    return found == m_mapsByType.end() ? none : found->second;
}

const std::vector<Scenes::Map>& Scenes::BattleMaps() const { return MapsOf(MapType::Battle); }

Scenes::Map Scenes::HangarMap() const
{
    const std::vector<Map>& hangars = MapsOf(MapType::Hangar);
    // The first hangar is the default one. LeaveLoader and ChangeHangar use the result without a
    // test, so at least one hangar entity must exist.
    return hangars.empty() ? nullptr : hangars[0];
}

bool Scenes::InBattle() const { return m_currentMap && m_currentMap->IsBattle(); }

Routine Scenes::AddServerMaps()
{
    // The list is null until the options have arrived, so it is polled once a frame.
    while (!GameData::options->mapsList)
        co_await NextFrame();
    for (const Map& map : m_maps)
    {
        bool isOffered = std::ranges::any_of(*GameData::options->mapsList,
            [&](const VNMapInfo& info) { return info.enabled && int(info.id) == map->ServerID(); });
        // StepCreate has already added the hangars and loaders, which would otherwise be listed
        // twice.
        if (isOffered && map->MapType() != MapType::Hangar && map->MapType() != MapType::Loader)
            m_mapsByType[map->MapType()].push_back(map);
    }
}

// Entering a battle

void Scenes::RequestMap(std::string path, MapType type)
{
    m_log->Verbose("Load map request {0}", path);
    // An empty path asks for a random map of the given type, which for battles means one that the
    // server offers.
    if (path.empty())
    {
        if (MapsOf(type).empty())
            Log::Error("MapType '" + NameOf(type) + "' was not found!");
        else
            path = MiscTools::GetRandomItem(MapsOf(type))->Path();
        m_log->Verbose("Randomize map {0}", path);
    }
    Map map = FindMap(path);
    if (!map)
        return m_log->Error("mapsByPath does not contain {0}", path);
    // Stored before the response goes out, so that a MapLoader window opened in answer to it finds
    // the target.
    m_mapToLoad = map;
    Event(Message::LoadMapResponse, {map});
}

/// Advances one stage each frame, so that the loader's progress is visible.
Routine Scenes::EnterBattle()
{
    m_log->Verbose("Loading {0}", m_mapToLoad->Name());
    Event(Message::LoadMapProcess, {m_mapToLoad, 0.f});
    Event(Message::LoadMapProcess, {0.25f});
    co_await NextFrame();

    Dispatcher::Send(EventId::MapSelectionAppeared, EventInfo_B(false), EventTargetType::Local);
    // The battle runs offline until the player has completed the battle tutorial.
    m_rooms->SetOffline(!m_profile->BattleTutorialCompleted());
    m_battleStatistics->ResetBattleStats();
    m_profile->SaveToServer();
    // The scene changes in the callback, so the ads manager decides when. The routine goes on
    // without waiting for it.
    ThirdPartyAdsManager::Show(AdsShowingMode::BeforeBattle, [this] { GoToLoadingScene(); });
    co_await NextFrame();

    Event(Message::LoadMapProcess, {0.5f});
}

// Changing scenes

void Scenes::GoToLoadingScene()
{
    m_log->Log("Go to Loading scene");
    m_effects->RemoveAllEffects();
    engine::Scenes::Load(loaderScene);
}

void Scenes::OnSceneActivated()
{
    // The loader is skipped here. From hangar to battle, the hangar becomes the previous map when
    // the loader opens and remains so when the battle opens, although the loader was in between.
    if (m_currentMap && m_currentMap->MapType() != MapType::Loader)
    {
        m_prevIsBattle = m_currentMap->IsBattle();
        m_previousMap = m_currentMap;
    }
    const std::string& scene = engine::Scenes::ActiveName();
    m_currentMap = FindMap(scene);
    if (!m_currentMap)
        return Log::Error("Error! Please, add map entity " + scene + " to 'Resources/Entities/Maps'");

    if (m_currentMap->MapType() == MapType::Loader)
    {
        Event(Message::LoadMapComplete, {m_currentMap, m_prevIsBattle});
        StopRoutine(m_leaving);   // the loader may be requested twice, but only one routine may leave it
        m_leaving = RunRoutine(LeaveLoader());
        return;
    }
    // Set on arrival from a battle and cleared by DataInited. The |= keeps a wait that is still
    // pending.
    m_waitingForHangarReinit |= m_currentMap->IsHangar() && m_prevIsBattle;
    RunRoutine(Finish());
}

/// Loads the requested map. Without one, or when it fails to load, it loads the default hangar.
Routine Scenes::LeaveLoader()
{
    co_await NextFrame();
    co_await NextFrame();
    co_await RealSeconds(0.3);
    while (m_awards->IsWaitingForBattleEnd())
        co_await NextFrame();

    // Playing the same map again keeps its bundle, which would otherwise be unloaded just before
    // it is needed. On the way to the hangar m_mapToLoad is null, so the battle's bundle goes.
    if (m_previousMap && m_previousMap->IsBattle() && m_previousMap != m_mapToLoad)
        AssetBundleManager::UnloadAssets(BundleOf(*m_previousMap));

    // The request is taken out before loading, so the next visit to the loader leads to the hangar
    // unless a new map is requested.
    if (Map map = std::exchange(m_mapToLoad, nullptr))
    {
        Load load = StartLoading(*map);
        co_await Until(*load);
        if (!load->HasFailed())
            co_return;
        // Remembered for ReturnWithoutBattle, which tells the player once the hangar is open.
        m_hasBattleFailed = true;
    }
    m_log->Log("Load default hangar");
    Load load = StartLoading(*HangarMap());
    co_await Until(*load);
    // There is nothing left to fall back on, so this failure is critical, unlike that of a battle
    // map.
    if (load->HasFailed())
        GameData::CriticalError("Can't download game assets.");
    else
        Dispatcher::Send(EventId::AfterHangarInit, EventInfo_SimpleEvent(), EventTargetType::Local);
}

Scenes::Load Scenes::StartLoading(const IMapEntity& map)
{
    return AssetBundleManager::LoadLevelAsync(BundleOf(map), map.Path());
}

Routine Scenes::Finish()
{
    co_await NextFrame();
    Event(Message::LoadMapProcess, {1});
    Event(Message::LoadMapComplete, {m_currentMap, m_prevIsBattle});
    // The first scene of a session has no previous map, so there is no page to lay out and no
    // result to show.
    if (!m_currentMap->IsHangar() || !m_previousMap)
        co_return;
    // Reached when a battle failed to load or the hangar was changed.
    if (m_previousMap->IsHangar())
        ReturnWithoutBattle();
    if (!m_prevIsBattle)
        co_return;
    // The result is announced only after DataInited has reported the repeated init.
    while (m_waitingForHangarReinit)
        co_await NextFrame();
    Event(Message::BattleResult);
}

/// Lays out the hangar page, which the battle result does after a battle.
void Scenes::ReturnWithoutBattle()
{
    constexpr bool atOnce = true;
    Event(Message::LayoutRequest, {VNPage::Hangar, atOnce});
    // The flag is reset as it is read, so the message appears once for each failure.
    if (std::exchange(m_hasBattleFailed, false))
        Event(Message::MessageBox,
            {MessageBoxType::Notification, "UI_MB_ApplicationErrorTitle", "UI_MB_StartBattleFailed", "UI_OK"});
}

bool Scenes::IsInWrongHangar() const { return m_currentMap && m_currentMap->IsHangar() && m_currentMap != HangarMap(); }

// No target is set here: the loader finds m_mapToLoad null and so opens HangarMap().
Routine Scenes::ChangeHangar()
{
    m_log->Verbose(
        "Request to reload current hangar, currentMap {0}, required {1}", m_currentMap->Name(), HangarMap()->Name());
    constexpr double fadeTime = 0.3;   // of the background that covers the old hangar
    Event(Message::ChangingHangarMap);
    co_await Seconds(fadeTime);
    if (IsInWrongHangar())   // unless the scene has changed meanwhile
        GoToLoadingScene();
}
}
