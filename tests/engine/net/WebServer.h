#pragma once

#include "engine/net/WebCall.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

/// Takes connections on loopback and answers each with the text that the test has set.
class WebServer
{
public:
    WebServer()
    {
        sockaddr_in address{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
        socklen_t size = sizeof address;
        bind(m_socket, reinterpret_cast<sockaddr*>(&address), size);
        listen(m_socket, 8);
        getsockname(m_socket, reinterpret_cast<sockaddr*>(&address), &size);
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
    }
    ~WebServer()
    {
        for (int connection : m_connections)
            close(connection);
        close(m_socket);
    }

    /// The next request, read up to the end of its body.
    std::string Take()
    {
        int connection = -1;
        while ((connection = accept(m_socket, nullptr, nullptr)) < 0)
            engine::MoveWebCalls();
        m_connections.push_back(connection);
        std::string text;
        char block[4096];
        while (!IsWhole(text))
        {
            engine::MoveWebCalls();
            ssize_t size = recv(connection, block, sizeof block, MSG_DONTWAIT);
            text.append(block, size_t(std::max<ssize_t>(size, 0)));
        }
        return text;
    }
    void Answer(size_t connection, std::string_view text, bool isLast = true)
    {
        send(m_connections[connection], text.data(), text.size(), MSG_NOSIGNAL);
        if (isLast)
            shutdown(m_connections[connection], SHUT_RDWR);
    }
    /// Closes the next connection without reading it.
    void Drop()
    {
        m_connections.push_back(accept(m_socket, nullptr, nullptr));
        shutdown(m_connections.back(), SHUT_RDWR);
    }
    /// Whether somebody has connected whom Take has not met.
    bool HasCaller()
    {
        pollfd waiting{m_socket, POLLIN, 0};
        return poll(&waiting, 1, 0) > 0;
    }
    /// Whether the client has closed the connection.
    bool IsLeft(size_t connection)
    {
        char byte;
        return recv(m_connections[connection], &byte, 1, MSG_DONTWAIT) == 0;
    }

    std::string url;

private:
    static bool IsWhole(const std::string& text)
    {
        size_t end = text.find("\r\n\r\n");
        size_t length = text.find("Content-Length: ");
        return end != std::string::npos &&
            (length == std::string::npos || text.size() >= end + 4 + std::stoul(text.substr(length + 16)));
    }

    int m_socket = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0);
    std::vector<int> m_connections;
};
