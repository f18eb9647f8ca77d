/*
 * Alternates between accepting connections and ticking a room service until told to stop. The
 * constructor starts the thread last, when the members that Run reads are set, and the destructor
 * raises the flag and joins. The service lives inside Run, so it is built, used and destroyed on
 * that thread.
 */
#include "engine/roomservice/TcpRoomServer.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/maths/Random.h"
#include "engine/roomservice/RoomService.h"
#include "engine/roomservice/TcpLink.h"

#include <sys/socket.h>

namespace engine
{
TcpRoomServer::TcpRoomServer(const std::string& address, RoomLimits limits, std::string key)
    : m_socket(address),
      m_limits(limits),
      m_key(std::move(key))
{
    Log::Info("Rooms: listening at port " + std::to_string(Port()));
    m_thread = std::thread(&TcpRoomServer::Run, this);
}

TcpRoomServer::~TcpRoomServer()
{
    m_isEnding = true;
    m_thread.join();
}

void TcpRoomServer::Run() const
{
    constexpr std::chrono::milliseconds shortestRound{3};
    Clock clock;
    Random random;
    RoomService service(clock, random, m_limits, m_key);
    while (!m_isEnding)
    {
        // Taken before the work: a round that needs 1 ms sleeps for 2, and one longer than 3 ms
        // doesn't sleep.
        const auto nextRound = std::chrono::steady_clock::now() + shortestRound;
        AcceptWaiting(service);
        service.Tick();
        std::this_thread::sleep_until(nextRound);
    }
}

void TcpRoomServer::AcceptWaiting(RoomService& service) const
{
    // Keeps a flood of connections from holding up Tick; the others wait for the next round.
    constexpr int mostInOneRound = 64;
    for (int count = 0; count < mostInOneRound; ++count)
    {
        sockaddr_storage storage{};
        socklen_t size = sizeof storage;
        auto& peer = reinterpret_cast<sockaddr&>(storage);
        const int link = accept4(m_socket.Descriptor(), &peer, &size, SOCK_NONBLOCK | SOCK_CLOEXEC);
        if (link < 0)
            return;
        service.Accept(New<TcpLink>(link), RemoteHost(peer));
    }
}
}
