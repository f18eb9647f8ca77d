#pragma once

#include <string>

namespace engine
{
struct RoomPlayer;

/// Callbacks for connection and room events. They run only inside `RoomClient::Receive`. Causes are RoomCause values.
class IRoomListener
{
public:
    virtual ~IRoomListener() = default;

    virtual void OnConnected() {}
    virtual void OnLobbyEntered() {}
    virtual void OnRoomsChanged() {}
    virtual void OnRoomCreated() {}
    virtual void OnRoomEntered() {}
    virtual void OnEnterFailed(int code, const std::string& text) {}   // back in the lobby
    virtual void OnPlayerEntered(const RoomPlayer& player) {}
    virtual void OnPlayerLeft(const RoomPlayer& player) {}
    virtual void OnMasterChanged(const RoomPlayer& master) {}
    virtual void OnRoomLeft() {}
    virtual void OnConnectFailed(int cause) {}
    virtual void OnConnectionLost(int cause) {}
    virtual void OnDisconnected() {}
};
}
