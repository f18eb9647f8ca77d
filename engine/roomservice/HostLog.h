#pragma once

#include <string>
#include <unordered_map>

namespace engine
{
/// Warnings that remote hosts cause. Strangers cause any number, so the log gets one line for each host and second, and
/// a count of those left out.
class HostLog
{
public:
    /// `host` is empty for this machine.
    void Warning(const std::string& host, const std::string& text);
    /// Writes what was left out. To be called several times a second, with the time in seconds.
    void Tick(double now);

private:
    struct LeftOut
    {
        int lines = 0;
        std::string latest;
    };

    double m_nextSecond = 0;
    std::unordered_map<std::string, LeftOut> m_hosts;   // that have had their line in this second
};
}
