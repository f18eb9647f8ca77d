#pragma once

#include "engine/rooms/IObjectFactory.h"
#include "engine/rooms/RoomClient.h"
#include "engine/rooms/RoomEvent.h"
#include "engine/roomservice/RoomService.h"
#include "tests/EngineTest.h"
#include "tests/engine/rooms/TestLink.h"

/// One client with its own objects, and a record of all that it hears.
struct RoomsPlayer final : engine::Object, virtual engine::IRoomListener, virtual engine::IRoomEventReceiver
{
    RoomsPlayer(
        const std::string& name, std::function<engine::Ref<engine::ILink>()> makeLink, const std::string& key = "");
    /// Over test links.
    RoomsPlayer(const std::string& name, engine::RoomService& service);

    std::vector<std::string> log;
    std::string Log() { return engine::Join(std::exchange(log, {}), ", "); }

    engine::Services services;
    engine::Ref<TestLink> link;   // the newest one
    double delay = 0;   // of links to come
    engine::Ref<engine::RoomClient> client;
    std::vector<engine::Ref<engine::SceneObject>> made;

    void OnConnected() override { Note("connected"); }
    void OnLobbyEntered() override { Note("lobby"); }
    void OnRoomsChanged() override { Note("list"); }
    void OnRoomCreated() override { Note("created"); }
    void OnRoomEntered() override { Note("entered"); }
    void OnEnterFailed(int code, const std::string&) override { Note("refused " + std::to_string(code)); }
    void OnPlayerEntered(const engine::RoomPlayer& player) override { Note("+" + player.name); }
    void OnPlayerLeft(const engine::RoomPlayer& player) override { Note("-" + player.name); }
    void OnMasterChanged(const engine::RoomPlayer& master) override { Note("master " + master.name); }
    void OnRoomLeft() override { Note("left"); }
    void OnConnectFailed(int cause) override { Note("failed " + std::to_string(cause)); }
    void OnConnectionLost(int cause) override { Note("lost " + std::to_string(cause)); }
    void OnDisconnected() override { Note("disconnected"); }
    void OnRoomEvent(const engine::RoomEvent& event) override;

    std::function<void(const std::string& line)> onNote;

private:
    void Note(const std::string& line);
};

/// One room service and the clients of a test, which the frames of one program move.
class RoomsTest : public EngineTest
{
protected:
    void SetUp() override;
    void TearDown() override;

    engine::Ref<RoomsPlayer> Add(const std::string& name);
    /// The first of them makes a room, the others join one after the other. The records are empty afterwards.
    void Gather(std::vector<engine::Ref<RoomsPlayer>> players, engine::RoomOptions options = {});
    /// A client of the service's that only speaks in frames.
    engine::Ref<engine::ILink> AddRaw(const std::string& host = "");

    engine::Random random{1};
    engine::RoomLimits limits{.highestActor = 899, .connections = 50, .spawnTime = INFINITY};   // most spawn nothing
    std::string key;   // of the service
    engine::Ref<engine::RoomService> service;
    std::vector<engine::Ref<RoomsPlayer>> all;
};
