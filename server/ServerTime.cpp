#include "server/ServerTime.h"

#include "server/books/Time.h"

namespace server
{

namespace
{

template<class Clock> double SecondsBy()
{
    return std::chrono::duration<double>(Clock::now().time_since_epoch()).count();
}

}

ServerTime::ServerTime(Seconds clock, Seconds elapsed)
    : m_clock(clock ? std::move(clock) : SecondsBy<std::chrono::system_clock>),
      m_elapsed(elapsed ? std::move(elapsed) : SecondsBy<std::chrono::steady_clock>)
{
}

int64_t ServerTime::Now()
{
    std::lock_guard lock(m_mutex);
    const double elapsed = m_elapsed();
    m_clockAtLast = m_clock();
    m_last = std::max(m_clockAtLast, m_last + elapsed - m_elapsedAtLast);
    m_elapsedAtLast = elapsed;
    if (m_clockAtLast >= m_last - double(Day))
        m_behindSince.reset();
    else if (!m_behindSince)
        m_behindSince = elapsed;
    return int64_t(m_last);
}

std::optional<int64_t> ServerTime::ClockToTakeOver() const
{
    constexpr double patience = 600;
    std::lock_guard lock(m_mutex);
    const bool isToBeTaken = m_behindSince && m_elapsedAtLast - *m_behindSince >= patience;
    return isToBeTaken ? std::optional(int64_t(m_clockAtLast)) : std::nullopt;
}

void ServerTime::GoOnFrom(int64_t time)
{
    std::lock_guard lock(m_mutex);
    m_last = double(time);
    m_elapsedAtLast = m_elapsed();
    m_behindSince.reset();
}

}
