#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/scene/Routine.h"

namespace engine
{
class Room;
class RoomClient;
}

namespace KV
{
class IBattleController;
class IConnector;
class ILogger;
class IMainData;
class IMatchMaker;
class ISceneManager;
class IUI;

/// Finds the player another room when nobody starts the battle in this one. Anybody can open a room, or get the master
/// role in another's, and never start. An honest room counts down to its closing, second by second, and soon after that
/// the player drives. He also leaves when two of his clan were faster, since a battle takes no more.
class RoomWatch final : public engine::Object
{
public:
    /// Ends when the player drives or the room is left.
    engine::Routine WaitForBattle();

private:
    bool IsInBattle() const;
    int TimeToClose() const;
    int LongestDelay() const;
    void LookForAnotherRoom(const std::string& why);

    engine::Ref<engine::Room> m_room;

    engine::Injected<IMainData> m_mainData;
    engine::Injected<IBattleController> m_battleController;
    engine::Injected<IMatchMaker> m_matchMaker;
    engine::Injected<IConnector> m_connector;
    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<IUI> m_ui;
    engine::Injected<engine::RoomClient> m_rooms;
    engine::Injected<ILogger> m_logger{"battle"};
};
}
