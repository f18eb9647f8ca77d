/*
 * Counts by key within a span common to all keys; while 100'000 keys are counted, further ones are
 * refused.
 */
#include "server/Throttle.h"

namespace server
{

bool Throttle::Allows(const std::string& key, int64_t now)
{
    constexpr size_t mostKeys = 100'000;
    if (now >= m_spanEnd)
    {
        m_counts.clear();
        m_spanEnd = now + m_seconds;
    }
    if (m_counts.size() >= mostKeys && !m_counts.contains(key))
        return false;
    int& count = m_counts[key];
    return count < m_most && ++count;
}

}
