#include "engine/roomservice/TcpRoomServer.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/roomservice/RoomService.h"
#include "engine/roomservice/TcpLink.h"

#include <netdb.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

namespace engine
{
namespace
{
constexpr int roundTime = 4;   // milliseconds between two looks at the links

/// None when the address is bad or taken.
int Listen(const std::string& address)
{
    size_t colon = std::min(address.rfind(':'), address.size());
    std::string port = address.substr(std::min(colon + 1, address.size()));
    addrinfo wanted{};
    wanted.ai_socktype = SOCK_STREAM;
    wanted.ai_flags = AI_PASSIVE;
    addrinfo* found = nullptr;
    if (getaddrinfo(address.substr(0, colon).c_str(), port.c_str(), &wanted, &found) != 0)
        return -1;
    int listening = socket(found->ai_family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    int on = 1;
    setsockopt(listening, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    bool isFree = bind(listening, found->ai_addr, found->ai_addrlen) == 0 && listen(listening, SOMAXCONN) == 0;
    freeaddrinfo(found);
    if (isFree)
        return listening;
    close(listening);
    return -1;
}
}

TcpRoomServer::TcpRoomServer(const std::string& address, RoomLimits limits)
    : m_socket(Listen(address)),
      m_limits(limits)
{
    if (m_socket < 0)
        throw std::runtime_error("the room service can't listen at " + address);
    Log::Info("Rooms: listening at port " + std::to_string(Port()));
    m_thread = std::thread(&TcpRoomServer::Run, this);
}

TcpRoomServer::~TcpRoomServer()
{
    m_isEnding = true;
    m_thread.join();
    close(m_socket);
}

int TcpRoomServer::Port() const
{
    sockaddr_storage address{};
    socklen_t size = sizeof address;
    getsockname(m_socket, reinterpret_cast<sockaddr*>(&address), &size);
    char port[16];
    getnameinfo(reinterpret_cast<sockaddr*>(&address), size, nullptr, 0, port, sizeof port, NI_NUMERICSERV);
    return std::stoi(port);
}

void TcpRoomServer::Run() const
{
    Clock clock;
    Random random;
    RoomService service(clock, random, m_limits);
    while (!m_isEnding)
    {
        pollfd listening{m_socket, POLLIN, 0};
        poll(&listening, 1, roundTime);
        int link;
        while ((link = accept4(m_socket, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC)) >= 0)
            service.Accept(New<TcpLink>(link));
        service.Tick();
    }
}
}
