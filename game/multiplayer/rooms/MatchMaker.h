#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/rooms/Room.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/multiplayer/IMatchMaker.h"
#include "game/interfaces/multiplayer/MatchmakerRule.h"
#include "game/multiplayer/rooms/RoomSelectStrategy.h"

namespace engine
{
class RoomClient;
}

namespace KV
{
class IBattleStatistics;
class IGameData;
class ILogger;
class IMainData;
class IProfile;
class ISceneManager;
class IUI;
}

namespace KV::NET
{
/// While the matchmaking window is open it looks for a room, then asks for that room's map. In the battle scene it
/// picks or creates the room to enter.
class MatchMaker final : public NodeSenderBase, public virtual IMatchMaker
{
public:
    std::string PreviousRoom() const override { return m_previousRoom; }
    void SetPreviousRoom(std::string name) override { m_previousRoom = std::move(name); }
    void AvoidRoom(std::string name) override;
    bool HasAvoidedRooms() const override { return m_badRooms > 0; }
    void OnBattleBegun() override;
    void SetMatchmakerRules(const engine::Json& rules) override;
    std::string SelectRoom(int mapId, bool createIfNeeded, int group) override;
    bool CreateRoom(int mapId, int selectedGroup) override;
    bool CanJoin(const std::string& roomName) const override;
    bool IsOneTooManyOfHisClan() const override;
    bool FightsWithoutHisClan() const override;

    /// Which of so many maps belongs to a slot of the clock. Each round of slots has every map once, in an order of its
    /// own: a battle takes about as long as a few slots, and would else lead to the same map again and again.
    static size_t MapOfSlot(int64_t slot, size_t maps);
    /// Draws the level of the room to play in, and sets the chances of the bots' kinds for it.
    int GetMatchmakingGroup(int vehicleGroup);
    /// Draws a level and looks for a room of it on any map. Without one it gives the random map and an empty name.
    MapId GetSuitableMapId(std::string& roomName);

    void Reaction(Message message, engine::Params& parameters) override;
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    engine::Routine StartTime();
    std::string MapForOwnRoom() const;
    void LoadMap(const std::string& map);
    void ChangeMap(const std::string& map);
    void MoveTo(const engine::RoomInfo& room);

    bool IsAvoided(const std::string& roomName) const;
    /// Without a map any will do, but the room must stay open while it loads.
    bool CheckRoom(const engine::RoomInfo& room, std::optional<int> mapId) const;
    const engine::RoomInfo* FindRoom(std::optional<int> mapId, int group) const;
    int MyClan() const;
    const Matchmaking::MatchmakerRule& SelectMatchmakerRule() const;

    float m_maximumStartTime = 15;   // seconds of search
    float m_ignoreRoomsWithLifeTime = 10;   // seconds that a room must still be open for the search to take it
    bool m_debug = false;

    RoomSelectStrategy m_strategy = ClanStrategy;
    engine::Run m_startRoutine;
    std::string m_previousRoom;
    std::set<std::string> m_avoidedRooms;
    int m_badRooms = 0;   // of them since the player's last battle
    bool m_hasMoved = false;   // since his last press on Battle, to a room on another map than the one loaded
    std::vector<Matchmaking::MatchmakerRule> m_rules;

    engine::Injected<engine::RoomClient> m_rooms;
    engine::Injected<IGameData> m_gameData;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<IProfile> m_profile;
    engine::Injected<IBattleStatistics> m_battleStatistics;
    engine::Injected<IUI> m_ui;
    engine::Injected<ILogger> m_logger{"matchmaker"};
};
}
