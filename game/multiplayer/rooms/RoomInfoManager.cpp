/*
 * Connects to the room service when the map selection appears, provided that the server's version
 * fits, and disconnects when it goes or the time-out strikes. The selected rooms are shared
 * through IMatchMaker with the matchmaker, which fills them; they are emptied for a new search and
 * swapped when the game mode changes. Changes of rooms or mode also make sure that the list of
 * maps exists, which is otherwise built only on request.
 */
#include "game/multiplayer/rooms/RoomInfoManager.h"

#include "engine/base/App.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/SceneObject.h"
#include "game/core/json/Extract.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/ILevelCalculator.h"
#include "game/interfaces/battle/IGameManager.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/data/link/Response.h"
#include "game/interfaces/data/maps/MapId.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IMatchMaker.h"
#include "game/interfaces/multiplayer/RoomKey.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/VNPage.h"

using namespace engine;

namespace KV
{
void RoomInfoManager::StepCreate()
{
    m_gameMode = GameData::Mode();
    IMatchMaker::SelectedRooms->Clear();
    m_rooms->AddListener(*this);
    Dispatcher::Subscribe(EventId::MapSelectionAppeared, Bind<&RoomInfoManager::OnMapSelectionAppeared>(this));
    Dispatcher::Subscribe(EventId::GameModeChanged, Bind<&RoomInfoManager::OnGameModeChanged>(this));
}

void RoomInfoManager::StepDestroy()
{
    // The room client may already be gone when the scene is taken down.
    if (m_rooms)
        m_rooms->RemoveListener(*this);
    Dispatcher::Unsubscribe(EventId::MapSelectionAppeared, Bind<&RoomInfoManager::OnMapSelectionAppeared>(this));
    Dispatcher::Unsubscribe(EventId::GameModeChanged, Bind<&RoomInfoManager::OnGameModeChanged>(this));
}

void RoomInfoManager::SetGameMode(KV::GameMode mode)
{
    // This must come before m_gameMode changes, or the old mode's rooms would be stored under the
    // new one. A mode that was not left before starts with an empty list, and setting the current
    // mode again changes nothing.
    m_otherModesRooms[m_gameMode] = *IMatchMaker::SelectedRooms;
    m_gameMode = mode;
    IMatchMaker::SelectedRooms = m_otherModesRooms[mode];
}

void RoomInfoManager::OnGameModeChanged(EventId, const EventInfo&)
{
    SetGameMode(GameData::Mode());
    RefreshInfo();
}

/// The time-out of an earlier, cancelled search must not cut this one short.
void RoomInfoManager::OnMapSelectionAppeared(EventId, const EventInfo& info)
{
    bool hasAppeared = info.As<EventInfo_B>().bool1;
    m_logger->Log("[RoomInfoManager] OnMapSelectionAppeared {0}", hasAppeared);
    CancelCalls();
    // A Connect() that still waits for the version must not go on to connect after the selection
    // has gone, nor run beside the one started below.
    StopRoutines();
    if (!hasAppeared)
        return m_rooms->Disconnect();
    IMatchMaker::SelectedRooms->Clear();
    RunRoutine(Connect());
    CallAfter(MAP_SELECT_TIMEOUT, [this] { MapSelectTimeout(); });
}

/// The host may have updated his server since this game has started. They can't battle with each other then.
Routine RoomInfoManager::Connect()
{
    constexpr bool atOnce = true;
    Ref<Http::Request> request = Http::Manager::Instance().CreateRequest("/options/version");
    // Success and failure both just resume the routine. An answer without a version counts as the
    // game's own, so it does not keep the player from connecting.
    auto goOn = [](Http::Response&) {};
    co_await Http::Request::Call(request, goOn, goOn);
    const std::string version = ExtractOrDefault(request->GetResponse()->Data(), "version", App::Version());
    if (version == App::Version())
        co_return m_gameManager->ConnectToPhoton();
    KELGUI::Event(KELEvent::LayoutRequest, {VNPage::Hangar, atOnce});   // ends the search
    GameData::CriticalError(KELGUI::Localize("UI_MB_OtherVersion", version));
}

void RoomInfoManager::MapSelectTimeout()
{
    // The rooms found so far are dropped together with the connection through which they could be
    // entered.
    m_rooms->Disconnect();
    IMatchMaker::SelectedRooms->Clear();
}

void RoomInfoManager::RefreshInfo()
{
    GetMaps(false);
    if (!m_mainData->SelectedHangarUnit())
        m_logger->Error("{0} RefreshInfo False -- unit is NULL!", Here().Name);
}

// The reference is to the member, so a later call with `recreate` changes what it shows. Until
// such a call the list stays as first built, even if the player's level rises.
const std::vector<VNMapInfo>& RoomInfoManager::GetMaps(bool recreate)
{
    if (m_maps && !recreate)
        return *m_maps;
    m_maps = GameData::options->mapsList.value_or(std::vector<VNMapInfo>());
    auto isRandom = [](const VNMapInfo& map) { return map.id == MapId::random_map; };
    auto isAvailable = [&](const VNMapInfo& map) {
        return !isRandom(map) && map.enabled && map.level <= m_profile->LevelCalculator().Level();
    };
    // Maps that are disabled or above the player's level stay in the list and only don't count
    // here. With one available map the random entry goes, as there is nothing to draw from; with
    // two it stays.
    if (std::ranges::count_if(*m_maps, isAvailable) <= 1)
        std::erase_if(*m_maps, isRandom);
    return *m_maps;
}

int RoomInfoManager::GetPlaceReserve(const RoomInfo& room) { return room.properties.Get(RoomKey::PlaceReserve).Or(0); }
}
