/*
 * Logs a host's first warning at once, counts the later ones and lets Tick write the latest of
 * them with their number once a second.
 */
#include "engine/roomservice/HostLog.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"

namespace engine
{
void HostLog::Warning(const std::string& host, const std::string& text)
{
    constexpr size_t mostHosts = 100;
    // Once 100 hosts are listed, new ones share the entry "many", so the map stays bounded.
    const bool hasPlace = m_hosts.size() < mostHosts || m_hosts.contains(host);
    const auto [entry, isFirst] = m_hosts.try_emplace(hasPlace ? host : "many");
    if (isFirst)
        return Log::Warning(text);
    ++entry->second.lines;
    entry->second.latest = text;
}

void HostLog::Tick(double now)
{
    if (now < m_nextSecond)
        return;
    m_nextSecond = now + 1;
    std::erase_if(m_hosts, [](const auto& entry) { return entry.second.lines == 0; });
    for (auto& [host, leftOut] : m_hosts)
    {
        // The latest line is itself written, so 5 held back give "4 more left out".
        const int others = std::exchange(leftOut.lines, 0) - 1;
        Log::Warning(leftOut.latest + (others > 0 ? Format(" ({0} more left out)", others) : ""));
    }
}
}
