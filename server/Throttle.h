#pragma once

#include <cstdint>
#include <string>
#include <unordered_map>

namespace server
{

/// A rate limiter by key. The counts are kept in memory, so a request that is refused and rolled back still counts.
class Throttle
{
public:
    Throttle(int most, int64_t seconds) : m_most(most), m_seconds(seconds) {}

    /// Counts one more time and returns whether that is within the limit.
    bool Allows(const std::string& key, int64_t now);
    /// Seconds until all counts begin anew.
    int64_t TimeLeft(int64_t now) const { return m_spanEnd - now; }
    void Forget(const std::string& key) { m_counts.erase(key); }

private:
    const int m_most;
    const int64_t m_seconds;
    int64_t m_spanEnd = 0;
    std::unordered_map<std::string, int> m_counts;
};

}
