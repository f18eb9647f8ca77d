/*
 * Turns an address into a listening TCP socket, and the addresses of peers into the text by which
 * they are counted. The constructor resolves, binds and listens, and either leaves an open
 * descriptor or throws. An address that comes as text is parsed and then treated like that of a
 * socket, so a peer gives the same text either way.
 */
#include "engine/roomservice/ListeningSocket.h"

#include <arpa/inet.h>
#include <netdb.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/base/text/Url.h"

namespace engine
{
namespace
{
std::string RemoteHost(const in_addr& address)
{
    char text[INET_ADDRSTRLEN];
    const std::string host = inet_ntop(AF_INET, &address, text, sizeof text);
    return host.starts_with("127.") ? "" : host;
}

/// A machine may have IPv6 switched off.
bool HasIPv6()
{
    const int socket = ::socket(AF_INET6, SOCK_STREAM, 0);
    close(socket);
    return socket >= 0;
}
}

ListeningSocket::ListeningSocket(const std::string& address)
{
    auto [host, port] = SplitAddress(address);
    if (host == "::" && !HasIPv6())
        host = "0.0.0.0";
    const addrinfo wanted{.ai_flags = AI_PASSIVE, .ai_socktype = SOCK_STREAM};
    addrinfo* found = nullptr;
    if (getaddrinfo(host.c_str(), port.c_str(), &wanted, &found) != 0)
        throw std::runtime_error("Can't listen at " + address + ": that is no address.");

    m_socket = socket(found->ai_family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    const int on = 1, off = 0;
    // Allows a restart while connections of the previous run still linger in TIME_WAIT.
    setsockopt(m_socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    setsockopt(m_socket, IPPROTO_IPV6, IPV6_V6ONLY, &off, sizeof off);   // fails for IPv4, which doesn't matter
    const bool isListening = bind(m_socket, found->ai_addr, found->ai_addrlen) == 0 && listen(m_socket, SOMAXCONN) == 0;
    // Saved at once, since freeaddrinfo and close may change errno.
    const int error = errno;
    freeaddrinfo(found);
    if (isListening)
        return;
    // The destructor doesn't run for an object whose constructor throws.
    close(m_socket);
    throw std::runtime_error("Can't listen at " + address + ": " +
        (error == EADDRINUSE ? "another program uses port " + port : std::strerror(error)) + ".");
}

ListeningSocket::~ListeningSocket() { close(m_socket); }

int ListeningSocket::Port() const
{
    sockaddr_storage address{};
    socklen_t size = sizeof address;
    // Asks the socket itself, so that port 0 yields the port which the system has picked.
    getsockname(m_socket, reinterpret_cast<sockaddr*>(&address), &size);
    char port[NI_MAXSERV];
    getnameinfo(reinterpret_cast<sockaddr*>(&address), size, nullptr, 0, port, sizeof port, NI_NUMERICSERV);
    return std::stoi(port);
}

std::string RemoteHost(const sockaddr& peer)
{
    if (peer.sa_family == AF_INET)
        return RemoteHost(reinterpret_cast<const sockaddr_in&>(peer).sin_addr);
    in6_addr address = reinterpret_cast<const sockaddr_in6&>(peer).sin6_addr;
    // A socket for both families reports IPv4 peers as mapped IPv6 addresses, with the IPv4
    // address in the last four bytes.
    if (IN6_IS_ADDR_V4MAPPED(&address))
        return RemoteHost(*reinterpret_cast<const in_addr*>(&address.s6_addr32[3]));
    if (IN6_IS_ADDR_LOOPBACK(&address))
        return "";
    // Clears the lower 64 of the 128 bits, so all addresses of one such network give the same
    // text.
    address.s6_addr32[2] = address.s6_addr32[3] = 0;
    char text[INET6_ADDRSTRLEN];
    return inet_ntop(AF_INET6, &address, text, sizeof text);
}

std::string RemoteHost(std::string_view address)
{
    // Only numeric addresses are parsed, so this text never causes a DNS lookup.
    const addrinfo wanted{.ai_flags = AI_NUMERICHOST};
    addrinfo* found = nullptr;
    if (getaddrinfo(std::string(address).c_str(), nullptr, &wanted, &found) != 0)
        return "unknown";
    const std::string host = RemoteHost(*found->ai_addr);
    freeaddrinfo(found);
    return host;
}
}
