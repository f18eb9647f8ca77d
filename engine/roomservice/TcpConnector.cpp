/*
 * Races non-blocking connects to a list of addresses. Each Move may start one more attempt and
 * then polls those under way. The first to succeed leaves the list and belongs to the caller,
 * while the destructor closes the rest.
 */
#include "engine/roomservice/TcpConnector.h"

#include <poll.h>
#include <unistd.h>

namespace engine
{
namespace
{
constexpr std::chrono::milliseconds headStart{200};   // of each address before the next

bool IsWaiting(int socket)
{
    // Writable means decided, whether the connect succeeded or failed; IsConnected tells which.
    pollfd state{socket, POLLOUT, 0};
    return poll(&state, 1, 0) == 0;
}

bool IsConnected(int socket)
{
    int error = 0;
    socklen_t size = sizeof error;
    getsockopt(socket, SOL_SOCKET, SO_ERROR, &error, &size);
    return error == 0;
}
}

TcpConnector::~TcpConnector()
{
    for (int socket : m_sockets)
        close(socket);
}

std::optional<int> TcpConnector::Move()
{
    // With no attempt left waiting, the next address doesn't have to sit out the 200 ms.
    if (m_tried < m_addresses.size() && (m_sockets.empty() || std::chrono::steady_clock::now() >= m_nextTry))
        TryNext();

    std::optional<int> connected;
    std::erase_if(m_sockets, [&](int socket) {
        // After a winner the remaining sockets stay listed, so that the destructor closes them.
        if (connected || IsWaiting(socket))
            return false;
        if (IsConnected(socket))
            connected = socket;
        else
            close(socket);
        return true;
    });
    return connected;
}

void TcpConnector::TryNext()
{
    SocketAddress& address = m_addresses[m_tried++];
    m_nextTry = std::chrono::steady_clock::now() + headStart;
    const int socket = ::socket(address.storage.ss_family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    if (connect(socket, address.Data(), address.size) == 0 || errno == EINPROGRESS)
        m_sockets.push_back(socket);
    else
        close(socket);
}
}
