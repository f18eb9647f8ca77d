#pragma once

#include "engine/roomservice/RoomLimits.h"
#include "tests/engine/rooms/TestLink.h"
#include "tests/game/multiplayer/Peer.h"
#include "tests/game/road/BattleTest.h"

namespace KV
{
class IPlayerListInfo;
}

/// The whole game in a room with peers, on one stepped clock. There are no bots.
class RoomBattleTest : public BattleTest
{
protected:
    static constexpr int me = 1;   // the game creates the room
    static constexpr int masterView = 100, tankListView = 2, basesView = 3;

    RoomBattleTest();
    ~RoomBattleTest() override;
    void TearDown() override;

    void EnterHangarWithRooms();
    void ClickBattle();
    /// From the start of the game until its room is open.
    void OpenRoom();
    /// One that stands in the lobby. "ram" and its like are the properties by which the master is chosen.
    Peer& ConnectPeer(const std::string& name, engine::ValueMap properties = {});
    Peer& AddPeer(const std::string& name, KV::PlayerIdentity identity = {}, engine::ValueMap properties = {});
    void RunUntilBattleStarts();
    void PassMasterTo(const Peer& peer);
    void AnswerBox(const std::string& button = "Accept");
    void CloseResult();   // of the last battle, when the hangar shows one

    static engine::RoomClient& Rooms();
    static KV::IPlayerListInfo& Players();
    static KV::IUnitBehaviour& Vehicle(int playerId);
    static int HitPointsOf(int playerId) { return HitPoints(Vehicle(playerId)); }
    /// Returns how many warnings that hold this text were logged since the last call.
    int TakeWarnings(const std::string& text);

    /// Of the room service, set before the hangar is entered. Not every peer spawns a player.
    engine::RoomLimits limits{.spawnTime = INFINITY};
    engine::Ref<TestLink> gameLink;   // the newest one
    bool isServiceDown = false;
    int refusals = 0;   // of rooms that the game wanted to enter or create

private:
    std::function<engine::Ref<engine::ILink>()> m_makeLink;
    std::vector<engine::Ref<Peer>> m_peers;
    std::vector<std::string> m_warnings;
    int m_warningsHandler;
};
