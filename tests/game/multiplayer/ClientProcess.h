#pragma once

#include "engine/base/text/Json.h"

#include <sys/types.h>

/// A whole headless game in a process of its own, played by the commands of ScriptedPlayer. It ends with this object.
class ClientProcess
{
public:
    /// The folder gets the client's data and its log.
    ClientProcess(const std::filesystem::path& folder, const std::string& content, const std::string& settings);
    ~ClientProcess() { Kill(); }
    ClientProcess(const ClientProcess&) = delete;

    /// Queues commands without waiting for them.
    void Tell(const std::vector<std::string>& commands);
    /// Waits until all commands have run, and returns the answer to the last. Throws when one fails.
    engine::Json Wait();
    engine::Json Ask(const std::string& command);
    void Kill();
    void SetHanging(bool isHanging) const;
    std::string Log() const;

private:
    std::string ReadLine();

    std::filesystem::path m_log;
    std::string m_output;   // other than answers
    pid_t m_id = 0;
    int m_socket = -1;   // its standard input and output
    int m_unanswered = 0;
};
