/*
 * Runs a TcpConnector against loopback hosts that accept, refuse or stay silent, and tells by the
 * peer's port which one it reached. Each row of the table holds the addresses and the port
 * expected, 0 where no connection can come about; Move is polled until it gives a socket or the
 * connector reports failure.
 */
#include "engine/roomservice/TcpConnector.h"
#include "engine/roomservice/ListeningSocket.h"
#include "tests/WaitFor.h"

#include <netinet/in.h>
#include <unistd.h>

using namespace engine;

namespace
{
/// Which of these hosts a socket is connected to, by its port. 0 for none.
int PeerOf(int socket)
{
    sockaddr_in peer{};
    socklen_t size = sizeof peer;
    // For -1 the call fails and peer stays zeroed, so the port reads 0, which is what the rows
    // without a connection expect.
    getpeername(socket, reinterpret_cast<sockaddr*>(&peer), &size);
    return ntohs(peer.sin_port);
}

struct Host
{
    ListeningSocket socket{"127.0.0.1:0"};
    SocketAddress address;

    Host() { getsockname(socket.Descriptor(), address.Data(), &address.size); }
};

/// Its queue is full, so the system drops whatever else arrives.
struct SilentHost : Host
{
    std::vector<std::unique_ptr<TcpConnector>> queue;

    SilentHost()
    {
        listen(socket.Descriptor(), 0);
        for (int i = 0; i < 3; ++i)
            queue.emplace_back(new TcpConnector({address}))->Move();
    }
};
}

TEST(TcpConnectorTest, TriesEachAddressAndWaitsForNoSilentOne)
{
    const Host first, second;
    const SilentHost silent;
    // The host lives only until the end of this statement, so nobody listens at its address
    // afterwards.
    const SocketAddress refusing = Host().address;
    const struct
    {
        std::vector<SocketAddress> addresses;
        int connected;   // port
    } cases[]{
        {{first.address, second.address}, first.socket.Port()},
        {{refusing, second.address}, second.socket.Port()},
        {{silent.address, refusing, silent.address, second.address}, second.socket.Port()},
        {{refusing, refusing}, 0},
        {{}, 0},
    };
    for (const auto& [addresses, expected] : cases)
    {
        TcpConnector connector(addresses);
        std::optional<int> socket;
        EXPECT_TRUE(WaitFor([&] { return (socket = connector.Move()) || connector.HasFailed(); }, [] {}));
        EXPECT_EQ(PeerOf(socket.value_or(-1)), expected);
        close(socket.value_or(-1));
    }
}
