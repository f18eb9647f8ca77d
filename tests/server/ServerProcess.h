#pragma once

#include <csignal>
#include <sys/wait.h>
#include <unistd.h>

#include <gtest/gtest.h>

#include "server/GameServer.h"

/// A server in a process of its own, that can be killed.
class ServerProcess
{
public:
    explicit ServerProcess(const server::ServerOptions& options)
    {
        int pipes[2];
        EXPECT_EQ(pipe(pipes), 0);
        m_process = fork();
        if (m_process == 0)
        {
            server::GameServer gameServer(options);
            gameServer.Start();
            std::string url = gameServer.Url() + "\n";
            if (write(pipes[1], url.data(), url.size()) > 0)
                pause();
            _exit(1);
        }
        close(pipes[1]);
        char text[100] = {};
        ssize_t length = read(pipes[0], text, sizeof text - 1);
        close(pipes[0]);
        m_url.assign(text, length > 0 ? length - 1 : 0);
    }

    ~ServerProcess() { Kill(); }

    const std::string& Url() const { return m_url; }

    void Kill()
    {
        if (m_process <= 0)
            return;
        kill(m_process, SIGKILL);
        waitpid(std::exchange(m_process, 0), nullptr, 0);
    }

private:
    pid_t m_process = 0;
    std::string m_url;
};
