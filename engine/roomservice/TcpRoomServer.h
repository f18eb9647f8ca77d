#pragma once

#include "engine/roomservice/ListeningSocket.h"
#include "engine/roomservice/RoomLimits.h"

#include <atomic>
#include <string>
#include <thread>

namespace engine
{
class RoomService;

/// Serves a RoomService over TCP, on its own thread and without shared state.
class TcpRoomServer
{
public:
    /// Listens at "host:port", at any free port for port 0. Throws when it can't.
    explicit TcpRoomServer(const std::string& address, RoomLimits limits = {}, std::string key = "");
    ~TcpRoomServer();
    TcpRoomServer(const TcpRoomServer&) = delete;

    int Port() const { return m_socket.Port(); }

private:
    void Run() const;
    void AcceptWaiting(RoomService& service) const;

    ListeningSocket m_socket;
    RoomLimits m_limits;
    std::string m_key;
    std::atomic<bool> m_isEnding = false;
    std::thread m_thread;
};
}
