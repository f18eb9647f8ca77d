#pragma once

#include <string>
#include <string_view>

struct sockaddr;

namespace engine
{
/// A non-blocking TCP socket that listens. No second program can listen on its port.
class ListeningSocket
{
public:
    /// Listens at "host:port", at any free port for port 0. The host "::" stands for all addresses of this machine,
    /// those of IPv4 too. Throws one sentence for the user when it can't.
    explicit ListeningSocket(const std::string& address);
    ~ListeningSocket();
    ListeningSocket(const ListeningSocket&) = delete;

    int Descriptor() const { return m_socket; }
    int Port() const;

private:
    int m_socket = -1;
};

/// The numeric host of a peer, by which its connections and requests are counted. Empty for this machine. Of an IPv6
/// address it is the network, since each household has one to itself.
std::string RemoteHost(const sockaddr& peer);
/// The same for an address that a proxy has written; "unknown" when it is none.
std::string RemoteHost(std::string_view address);
}
