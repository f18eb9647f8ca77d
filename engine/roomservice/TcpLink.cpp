#include "engine/roomservice/TcpLink.h"

#include <netdb.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

namespace engine
{
namespace
{
constexpr int patience = 10;   // seconds
constexpr std::chrono::seconds longestFarewell{1};
constexpr size_t headSize = 4;
constexpr size_t mostAtOnce = ILink::longestFrame;   // bytes read per Move, so that no link starves the others

void Set(int socket, int level, int option, int value) { setsockopt(socket, level, option, &value, sizeof value); }

void SetUp(int socket)
{
    Set(socket, IPPROTO_TCP, TCP_NODELAY, 1);
    Set(socket, IPPROTO_TCP, TCP_USER_TIMEOUT, patience * 1000);
    Set(socket, SOL_SOCKET, SO_KEEPALIVE, 1);
    Set(socket, IPPROTO_TCP, TCP_KEEPIDLE, patience / 2);
    Set(socket, IPPROTO_TCP, TCP_KEEPINTVL, 1);
}

/// Removes the consumed bytes and releases the excess capacity after a burst.
void DropFront(std::string& buffer, size_t count)
{
    constexpr size_t keptCapacity = 4096;
    buffer.erase(0, count);
    if (buffer.capacity() > std::max(keptCapacity, 4 * buffer.size()))
        buffer.shrink_to_fit();
}

uint32_t LengthAt(const char* head)
{
    uint32_t length;
    std::memcpy(&length, head, headSize);
    return ntohl(length);
}
}

/// A DNS lookup. It runs on its own thread because it can take seconds.
struct TcpLink::Lookup
{
    std::atomic<bool> isDone = false;
    sockaddr_storage address{};
    socklen_t size = 0;   // 0: there is none

    void Find(const std::string& host, const std::string& port, int flags)
    {
        addrinfo wanted{};
        wanted.ai_socktype = SOCK_STREAM;
        wanted.ai_flags = flags;
        addrinfo* found = nullptr;
        if (getaddrinfo(host.c_str(), port.c_str(), &wanted, &found) != 0)
            return;
        std::memcpy(&address, found->ai_addr, found->ai_addrlen);
        size = found->ai_addrlen;
        freeaddrinfo(found);
    }
};

TcpLink::TcpLink(const std::string& address) : m_lookup(std::make_shared<Lookup>())
{
    size_t colon = std::min(address.rfind(':'), address.size());
    std::string host = address.substr(0, colon);
    std::string port = address.substr(std::min(colon + 1, address.size()));
    m_lookup->Find(host, port, AI_NUMERICHOST | AI_NUMERICSERV);
    if (m_lookup->size > 0)
        m_lookup->isDone = true;
    else
        std::thread([lookup = m_lookup, host, port] {
            lookup->Find(host, port, 0);
            lookup->isDone = true;
        }).detach();
}

TcpLink::TcpLink(int socket) : m_stage(Stage::Open), m_socket(socket) { SetUp(socket); }

TcpLink::~TcpLink()
{
    while (m_stage == Stage::Closing)   // at shutdown, send the remaining data first
    {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        Move();
    }
    End();
}

void TcpLink::End()
{
    if (m_socket >= 0)
        close(std::exchange(m_socket, -1));
    m_stage = Stage::Ended;
}

void TcpLink::Connect()
{
    if (m_lookup->size == 0)
        return End();
    m_socket = socket(m_lookup->address.ss_family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    SetUp(m_socket);
    m_stage = Stage::Connecting;
    if (connect(m_socket, reinterpret_cast<sockaddr*>(&m_lookup->address), m_lookup->size) != 0 && errno != EINPROGRESS)
        End();
}

void TcpLink::CheckConnected()
{
    pollfd state{m_socket, POLLOUT, 0};
    if (poll(&state, 1, 0) == 0)
        return;
    int error = 0;
    socklen_t size = sizeof error;
    getsockopt(m_socket, SOL_SOCKET, SO_ERROR, &error, &size);
    if (error)
        End();
    else
        m_stage = Stage::Open;
}

void TcpLink::Move()
{
    if (m_stage == Stage::Looking && m_lookup->isDone)
        Connect();
    if (m_stage == Stage::Connecting)
        CheckConnected();
    Flush();
    if (m_stage == Stage::Open)
        Read();
    if (m_stage == Stage::Closing)
        FinishClosing();
}

void TcpLink::Fetch()
{
    if (m_stage == Stage::Open)
        Read();
    else
        Move();
}

void TcpLink::Send(std::string frame)
{
    if (m_stage >= Stage::Closing)
        return;
    uint32_t length = htonl(uint32_t(frame.size()));
    m_going.append(reinterpret_cast<const char*>(&length), headSize).append(frame);
}

void TcpLink::Flush()
{
    while (Unsent() > 0 && (m_stage == Stage::Open || m_stage == Stage::Closing))
    {
        ssize_t size = send(m_socket, m_going.data() + m_sent, Unsent(), MSG_NOSIGNAL | MSG_DONTWAIT);
        if (size < 0 && errno != EAGAIN && errno != EINTR)
            m_sent = m_going.size();   // the connection is broken; the next read reports it
        else if (size < 0)
            break;
        else
            m_sent += size_t(size);
    }
    DropFront(m_going, std::exchange(m_sent, 0));
}

/// What has arrived must be taken first: a client that sends faster than it is served fills its own buffers, not these.
void TcpLink::Read()
{
    if (HasFrame())
        return;
    DropFront(m_come, std::exchange(m_received, 0));
    char block[16384];
    for (size_t all = 0; all < mostAtOnce;)
    {
        ssize_t size = recv(m_socket, block, sizeof block, MSG_DONTWAIT);
        if (size < 0 && (errno == EAGAIN || errno == EINTR))
            return;
        if (size <= 0)
            return End();
        m_come.append(block, size_t(size));
        if (size_t(size) < sizeof block)
            return;
        all += size_t(size);
    }
}

bool TcpLink::HasFrame() const
{
    size_t size = m_come.size() - m_received;
    if (size < headSize)
        return false;
    uint32_t length = LengthAt(m_come.data() + m_received);
    return length > longestFrame || size >= headSize + length;
}

std::optional<std::string> TcpLink::Receive()
{
    if (m_stage == Stage::Closing || !HasFrame())
        return std::nullopt;
    uint32_t length = LengthAt(m_come.data() + m_received);
    if (length > longestFrame)
    {
        m_come.clear();   // the framing is lost
        m_received = 0;
        return "";
    }
    std::string frame = m_come.substr(m_received + headSize, length);
    m_received += headSize + length;
    return frame;
}

void TcpLink::Close()
{
    m_come.clear();
    m_received = 0;
    if (m_stage != Stage::Open)
        return End();
    m_stage = Stage::Closing;
    m_closingSince = std::chrono::steady_clock::now();
    Move();
}

void TcpLink::Abort()
{
    End();
    DropFront(m_going, m_going.size());
    DropFront(m_come, m_come.size());
    m_sent = m_received = 0;
}

/// A lingering close: closing at once could discard data that the peer has not read yet.
void TcpLink::FinishClosing()
{
    if (Unsent() == 0)
        shutdown(m_socket, SHUT_WR);
    char block[16384];
    ssize_t size = 1;
    for (size_t all = 0; size > 0 && all < mostAtOnce; all += sizeof block)
        size = recv(m_socket, block, sizeof block, MSG_DONTWAIT);
    bool isOver = size == 0 || (size < 0 && errno != EAGAIN && errno != EINTR);
    if (isOver || std::chrono::steady_clock::now() - m_closingSince > longestFarewell)
        End();
}
}
