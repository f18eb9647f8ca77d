#pragma once

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <unistd.h>

/// A plain TCP connection to a port of this machine, for peers that don't keep to a protocol.
class RawConnection
{
public:
    explicit RawConnection(int port) : m_socket(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0))
    {
        const int on = 1;
        const timeval patience{.tv_sec = 5};
        setsockopt(m_socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
        setsockopt(m_socket, SOL_SOCKET, SO_SNDTIMEO, &patience, sizeof patience);
        const sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(port), .sin_addr{htonl(INADDR_LOOPBACK)}};
        if (connect(m_socket, reinterpret_cast<const sockaddr*>(&address), sizeof address) != 0)
            throw std::runtime_error("can't connect to port " + std::to_string(port));
    }
    RawConnection(RawConnection&& other) noexcept : m_socket(std::exchange(other.m_socket, -1)) {}
    ~RawConnection() { close(m_socket); }

    static int PortOf(const std::string& url) { return std::stoi(url.substr(url.rfind(':') + 1)); }
    int Socket() const { return m_socket; }

    /// Returns whether all of it went out.
    bool Send(std::string_view bytes) const
    {
        return send(m_socket, bytes.data(), bytes.size(), MSG_NOSIGNAL) == ssize_t(bytes.size());
    }

    /// The next bytes that arrive. Empty when the peer has closed the connection, none when nothing comes in time.
    std::optional<std::string> Receive(double seconds) const
    {
        pollfd waiting{m_socket, POLLIN};
        if (poll(&waiting, 1, int(seconds * 1000)) <= 0)
            return std::nullopt;
        char block[1 << 16];
        return std::string(block, size_t(std::max<ssize_t>(recv(m_socket, block, sizeof block, 0), 0)));
    }

private:
    int m_socket;
};
