/*
 * Runs both servers in a forked child, so that a test can freeze or kill them without any orderly
 * shutdown. The child reports its address and port through a pipe, and the constructor waits for
 * them.
 */
#pragma once

#include <csignal>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/base/Log.h"
#include "engine/roomservice/TcpRoomServer.h"
#include "server/GameServer.h"

/// A game server and a room service in a process of its own, that can be killed.
class ServerProcess
{
public:
    explicit ServerProcess(const server::ServerOptions& options)
    {
        int pipes[2];
        if (pipe(pipes) != 0)
            throw std::runtime_error("no pipe");
        m_process = fork();
        if (m_process == 0)
        {
            server::GameServer gameServer(options);
            gameServer.Start();
            engine::TcpRoomServer rooms("127.0.0.1:0");
            engine::Log::AddHandler([](const auto&, const auto&) {});
            const std::string addresses = gameServer.Url() + " " + std::to_string(rooms.Port());
            if (write(pipes[1], addresses.data(), addresses.size()) > 0)
                for (;; usleep(100'000))
                    engine::Log::DeliverWaiting();
            // Leaves without the parent's exit handlers, which the child has inherited.
            _exit(1);
        }
        // With this end still open here, read() would wait forever if the child died before it
        // wrote.
        close(pipes[1]);
        char text[100] = {};
        if (read(pipes[0], text, sizeof text - 1) > 0)
            std::istringstream(text) >> m_url >> m_roomsPort;
        close(pipes[0]);
    }

    ~ServerProcess() { Kill(); }

    const std::string& Url() const { return m_url; }
    int RoomsPort() const { return m_roomsPort; }

    pid_t Id() const { return m_process; }
    /// Returns once it works on nothing any more.
    void Halt() const
    {
        kill(m_process, SIGSTOP);
        // The signal alone doesn't wait; WUNTRACED makes waitpid() return once the child has
        // stopped.
        waitpid(m_process, nullptr, WUNTRACED);
    }

    void Kill()
    {
        // For kill(), 0 and -1 mean whole groups of processes.
        if (m_process <= 0)
            return;
        kill(m_process, SIGKILL);
        // Setting the id to 0 makes a second call harmless, such as the destructor's.
        waitpid(std::exchange(m_process, 0), nullptr, 0);
    }

private:
    pid_t m_process = 0;
    std::string m_url;
    int m_roomsPort = 0;
};
