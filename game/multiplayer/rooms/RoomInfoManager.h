#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Injected.h"
#include "engine/rooms/IRoomListener.h"
#include "engine/scene/Component.h"
#include "game/interfaces/data/GameMode.h"
#include "game/interfaces/data/maps/VNMapInfo.h"

namespace engine
{
class RoomClient;
struct RoomInfo;
}

namespace KV
{
class EventInfo;
class IGameManager;
class ILogger;
class IMainData;
class IProfile;
enum class EventId : int;

/// Connects to the room service while the hangar shows the matchmaking page, and keeps the rooms that the matchmaker
/// has found apart by game mode.
class RoomInfoManager final : public engine::Component, public virtual engine::IRoomListener
{
public:
    static constexpr float MAP_SELECT_TIMEOUT = 40;   // seconds

    KV::GameMode GameMode() const { return m_gameMode; }
    void SetGameMode(KV::GameMode mode);
    /// All the server's maps. The random map is among them only when the player has several to choose from.
    const std::vector<VNMapInfo>& GetMaps(bool recreate);
    static int GetPlaceReserve(const engine::RoomInfo& room);

    void OnRoomsChanged() override { RefreshInfo(); }
    void StepCreate() override;
    void StepDestroy() override;

private:
    void OnMapSelectionAppeared(EventId id, const EventInfo& info);
    void OnGameModeChanged(EventId id, const EventInfo& info);
    engine::Routine Connect();
    void MapSelectTimeout();
    void RefreshInfo();

    KV::GameMode m_gameMode = KV::GameMode::Unknown;
    std::map<KV::GameMode, engine::OrderedMap<MapId, std::string>> m_otherModesRooms;
    std::optional<std::vector<VNMapInfo>> m_maps;

    engine::Injected<engine::RoomClient> m_rooms;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IProfile> m_profile;
    engine::Injected<IGameManager> m_gameManager;
    engine::Injected<ILogger> m_logger{"battle"};
};
}
