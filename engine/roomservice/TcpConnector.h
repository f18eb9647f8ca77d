#pragma once

#include <chrono>
#include <optional>
#include <sys/socket.h>
#include <vector>

namespace engine
{
/// An IP address and a port.
struct SocketAddress
{
    sockaddr_storage storage{};
    socklen_t size = sizeof storage;

    sockaddr* Data() { return reinterpret_cast<sockaddr*>(&storage); }
};

/// Connects to a host that may have several addresses, without blocking. It tries them in turn, as curl does. One that
/// is silent holds up the next for a moment only, and the first that answers counts.
class TcpConnector
{
public:
    explicit TcpConnector(std::vector<SocketAddress> addresses) : m_addresses(std::move(addresses)) {}
    ~TcpConnector();
    TcpConnector(const TcpConnector&) = delete;

    /// Returns the connected socket once there is one. The caller closes it.
    std::optional<int> Move();
    bool HasFailed() const { return m_sockets.empty() && m_tried == m_addresses.size(); }

private:
    void TryNext();

    std::vector<SocketAddress> m_addresses;
    size_t m_tried = 0;
    std::chrono::steady_clock::time_point m_nextTry;
    std::vector<int> m_sockets;   // that wait for an answer
};
}
