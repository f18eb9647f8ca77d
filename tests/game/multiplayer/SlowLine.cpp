/*
 * Carries frames between game clients and a room service on one background thread. Run accepts a
 * client, pairs it with a delayed link to the service, and then moves the frames of the pairs both
 * ways about every two milliseconds, through one call of Relay per direction. The setters store
 * atomics that the loop reads on each pass, so a new delay or bandwidth also reaches links that
 * are already open.
 */
#include "tests/game/multiplayer/SlowLine.h"

#include "engine/roomservice/RoomLimits.h"
#include "engine/roomservice/TcpLink.h"
#include "tests/engine/rooms/TestLink.h"

#include <netinet/in.h>
#include <unistd.h>

using namespace engine;

namespace
{
/// Returns how many bytes it has relayed, as the service counts them.
int Relay(ILink& from, ILink& to, bool isCut)
{
    int relayed = 0;
    from.Move();
    while (std::optional<std::string> frame = from.Receive())
    {
        // A cut line still drains and counts its frames and then drops them, so a sender notices
        // nothing but the silence.
        relayed += int(frame->size()) + RoomLimits().frameBytes;
        if (!isCut)
            to.Send(std::move(*frame));
    }
    if (from.HasEnded())
        to.Close();
    to.Flush();
    return relayed;
}
}

SlowLine::SlowLine(int servicePort, double roundTrip, double jitter)
    : m_servicePort(servicePort),
      m_roundTrip(roundTrip),
      m_socket(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0))
{
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    auto* general = reinterpret_cast<sockaddr*>(&address);
    socklen_t size = sizeof address;
    if (bind(m_socket, general, size) != 0 || listen(m_socket, SOMAXCONN) != 0 ||
        getsockname(m_socket, general, &size) != 0)
        throw std::runtime_error("the relay can't listen");
    m_port = ntohs(address.sin_port);
    // Started last, when the socket listens and m_port is set, since Run uses the socket at once.
    m_thread = std::jthread([=, this](std::stop_token stop) { Run(stop, jitter); });
}

SlowLine::~SlowLine()
{
    // Assigning an empty jthread asks the old one to stop and joins it, so Run no longer uses the
    // socket when it is closed.
    m_thread = {};
    close(m_socket);
}

void SlowLine::Run(const std::stop_token& stop, double jitter)
{
    Clock clock;
    double secondEnds = 1;
    int relayed = 0;   // in this second
    std::vector<std::pair<Ref<ILink>, Ref<TestLink>>> links;   // to a client, and to the service for it
    for (; !stop.stop_requested(); std::this_thread::sleep_for(std::chrono::milliseconds(2)))
    {
        if (int accepted = accept4(m_socket, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC); accepted >= 0)
        {
            Ref<TestLink> slow = New<TestLink>(clock, New<TcpLink>("127.0.0.1:" + std::to_string(m_servicePort)));
            slow->jitter = jitter;
            links.emplace_back(New<TcpLink>(accepted), slow);
        }
        for (const auto& [client, service] : links)
        {
            // A round trip of 0.2 and a jitter of 0.04 give 0.08, the lower end of the 0.08 to
            // 0.12 that a frame may take.
            service->delay = (m_roundTrip - jitter) / 2;
            service->bytesPerSecond = m_bytesPerSecond;
            relayed += Relay(*client, *service, m_isCut);
            Relay(*service, *client, m_isCut);
        }
        // Taken on each pass, before the reset below, so a second that is still running counts
        // too.
        m_busiestSecond = std::max(int(m_busiestSecond), relayed);
        if (clock.RealTime() < secondEnds)
            continue;
        secondEnds = clock.RealTime() + 1;
        relayed = 0;
    }
}
