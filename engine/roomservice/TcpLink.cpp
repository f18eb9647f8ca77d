/*
 * Carries length-prefixed frames over a non-blocking TCP socket, driven by calls to Move. A link
 * begins with a lookup and the connector, or directly with an accepted socket, and goes from
 * Connecting to Open, perhaps Closing, and Ended. Send only queues in m_going, Flush hands that to
 * the socket, Read fills m_come and Receive cuts frames from it. The lookup thread shares nothing
 * but the Lookup object with the link.
 */
#include "engine/roomservice/TcpLink.h"

#include <netdb.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <unistd.h>

#include "engine/base/text/Url.h"

namespace engine
{
namespace
{
constexpr std::chrono::seconds longestFarewell{1};
constexpr size_t headSize = 4;
constexpr size_t mostAtOnce = ILink::longestFrame;   // bytes read per Move, so that no link starves the others

void Set(int socket, int level, int option, int value) { setsockopt(socket, level, option, &value, sizeof value); }

void SetUp(int socket)
{
    Set(socket, IPPROTO_TCP, TCP_NODELAY, 1);
    Set(socket, IPPROTO_TCP, TCP_USER_TIMEOUT, ILink::longestSilence * 1000);
    Set(socket, SOL_SOCKET, SO_KEEPALIVE, 1);
    // An idle connection has no unacknowledged data for TCP_USER_TIMEOUT to measure, so probes
    // must provide some. This option counts in seconds, the timeout above in milliseconds.
    Set(socket, IPPROTO_TCP, TCP_KEEPIDLE, ILink::longestSilence / 2);
    Set(socket, IPPROTO_TCP, TCP_KEEPINTVL, 1);
}

/// Removes the consumed bytes and releases the excess capacity after a burst.
void DropFront(std::string& buffer, size_t count)
{
    constexpr size_t keptCapacity = 4096;
    buffer.erase(0, count);
    // With 2000 bytes left the limit is 8000: a capacity of 100000 shrinks, one of 6000 stays for
    // reuse.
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
    // Set last, after `addresses` is filled: the link reads the addresses only once this is true.
    std::atomic<bool> isDone = false;
    std::vector<SocketAddress> addresses;

    void Find(const HostAndPort& wanted, int flags)
    {
        const addrinfo hints{.ai_flags = flags, .ai_socktype = SOCK_STREAM};
        addrinfo* found = nullptr;
        // The list stays empty then, and the connector, having no address to try, reports failure
        // at once.
        if (getaddrinfo(wanted.host.c_str(), wanted.port.c_str(), &hints, &found) != 0)
            return;
        for (const addrinfo* one = found; one; one = one->ai_next)
        {
            SocketAddress& address = addresses.emplace_back();
            std::memcpy(&address.storage, one->ai_addr, address.size = one->ai_addrlen);
        }
        freeaddrinfo(found);
    }
};

TcpLink::TcpLink(const std::string& address) : m_lookup(std::make_shared<Lookup>())
{
    const HostAndPort wanted = SplitAddress(address);
    m_lookup->Find(wanted, AI_NUMERICHOST | AI_NUMERICSERV);
    if (!m_lookup->addresses.empty())
        m_lookup->isDone = true;
    else
        std::thread([lookup = m_lookup, wanted] {
            // The captured shared pointer keeps the Lookup alive when the link is destroyed before
            // the lookup returns.
            lookup->Find(wanted, 0);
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

// Leaves m_come alone, so frames that arrived before the end can still be received; HasEnded waits
// for them.
void TcpLink::End()
{
    if (m_socket >= 0)
        close(std::exchange(m_socket, -1));
    m_connector.reset();
    m_stage = Stage::Ended;
}

void TcpLink::Connect()
{
    if (!m_connector)
        m_connector.emplace(std::move(m_lookup->addresses));
    if (const std::optional<int> socket = m_connector->Move())
    {
        // The connector has given up this socket, so the reset closes only the other attempts.
        m_connector.reset();
        SetUp(m_socket = *socket);
        m_stage = Stage::Open;
    }
    else if (m_connector->HasFailed())
        End();
}

void TcpLink::Move()
{
    if (m_stage == Stage::Connecting && m_lookup->isDone)
        Connect();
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
    // Relies on the order of Stage: Closing and Ended refuse frames, while Connecting queues them
    // until the link opens.
    if (m_stage >= Stage::Closing)
        return;
    uint32_t length = htonl(uint32_t(frame.size()));
    m_going.append(reinterpret_cast<const char*>(&length), headSize).append(frame);
}

void TcpLink::Flush()
{
    while (Unsent() > 0 && (m_stage == Stage::Open || m_stage == Stage::Closing))
    {
        // MSG_NOSIGNAL turns the SIGPIPE of a broken connection into an error code.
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
        // A short block means that the socket is drained, which spares a further call.
        if (size_t(size) < sizeof block)
            return;
        all += size_t(size);
    }
}

/// Costs a system call, and is only needed while frames wait: Read notices the end otherwise.
bool TcpLink::IsAbandoned() const
{
    pollfd socket{m_socket, POLLRDHUP, 0};
    // poll skips a negative descriptor, so a link that is still connecting doesn't count as
    // abandoned.
    return m_stage == Stage::Ended || poll(&socket, 1, 0) > 0;
}

bool TcpLink::HasFrame() const
{
    size_t size = m_come.size() - m_received;
    if (size < headSize)
        return false;
    uint32_t length = LengthAt(m_come.data() + m_received);
    // With a length of 8, 12 buffered bytes are a whole frame and 11 are not. An excessive length
    // counts at once, so that Receive can report it with an empty frame instead of waiting for the
    // bytes.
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
    // Only the offset moves; Read drops the consumed bytes later, once for many frames.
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
    // Closing a socket with unread data would reset the connection, so what still arrives is read
    // and thrown away. A result of 0 means that the peer has closed its side too.
    for (size_t all = 0; size > 0 && all < mostAtOnce; all += sizeof block)
        size = recv(m_socket, block, sizeof block, MSG_DONTWAIT);
    bool isOver = size == 0 || (size < 0 && errno != EAGAIN && errno != EINTR);
    if (isOver || std::chrono::steady_clock::now() - m_closingSince > longestFarewell)
        End();
}
}
