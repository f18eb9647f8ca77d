/*
 * Joins two sources into a time that doesn't go back: the wall clock, which may leap, and the
 * seconds since the machine started. Begin sets the starting point; each Now adds what has elapsed
 * and draws the result towards the clock. The other methods answer from what the last Now left
 * under the mutex. A large lead stays until Follow adds the seconds that LeapToFollow gave.
 */
#include "server/ServerTime.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>

#include "server/books/Time.h"

namespace server
{

namespace
{

constexpr double Slight = 60;   // seconds by which the clock may be ahead without having leapt
constexpr double Patience = 600;
constexpr double Slowdown = 0.001;   // while the clock is behind; hardly changes a countdown of hours

double SystemClock()
{
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

/// Unlike the steady clock it goes on while the machine is suspended.
double SinceMachineStart()
{
    std::timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

}

ServerTime::ServerTime(Seconds clock, Seconds elapsed)
    : m_clock(clock ? std::move(clock) : SystemClock),
      m_elapsed(elapsed ? std::move(elapsed) : SinceMachineStart)
{
}

void ServerTime::Begin(int64_t lastStored, int64_t lead, std::optional<int64_t> machineStart)
{
    std::lock_guard lock(m_mutex);
    m_lastStored = double(lastStored);
    m_clockThen = double(lastStored + lead);
    const double clock = m_clock();
    m_elapsedAtLast = m_elapsed();
    m_now = machineStart ? std::max(m_lastStored, double(*machineStart) + m_elapsedAtLast) : AfterPause(clock);
}

double ServerTime::AfterPause(double clock) const
{
    const double pause = std::clamp(clock - m_clockThen, 0.0, double(Day));
    // If the last stored time is 1000, when the clock said 600, and it says 700 now, the pause was
    // 100 and the time goes on at 1100.
    return clock >= m_lastStored ? clock : m_lastStored + pause;
}

int64_t ServerTime::Now()
{
    std::lock_guard lock(m_mutex);
    const double clock = m_clock();
    const double elapsed = m_elapsed();   // read last, so that a stall while the clock is read is no leap
    const double passed = elapsed - std::exchange(m_elapsedAtLast, elapsed);
    m_now += passed;
    const double lead = clock - m_now;
    // Compared with the previous lead, so a clock that stays an hour ahead counts as one leap and
    // its ten minutes can run out.
    if (std::abs(lead - m_lead) > Slight)
        m_leaptAt = elapsed;
    // With 10 s passed and a lead of -100 this takes back 0.01 s, so the time still grows by 9.99.
    // A lead of 30 is closed at once.
    if (lead <= Slight)
        m_now += std::max(lead, -passed * Slowdown);
    m_lead = clock - m_now;
    return int64_t(m_now);
}

int64_t ServerTime::Lead() const
{
    std::lock_guard lock(m_mutex);
    return std::llround(m_lead);
}

int64_t ServerTime::MachineStart() const
{
    std::lock_guard lock(m_mutex);
    return int64_t(m_now - m_elapsedAtLast);
}

int64_t ServerTime::LeapToFollow() const
{
    std::lock_guard lock(m_mutex);
    const bool isLearning = m_elapsedAtLast < Patience, hasStood = m_elapsedAtLast - m_leaptAt >= Patience;
    const double leap = isLearning ? AfterPause(m_now + m_lead) - m_now : m_lead;
    return leap > Slight && (isLearning || hasStood) ? std::llround(leap) : 0;
}

void ServerTime::Follow(int64_t leap)
{
    std::lock_guard lock(m_mutex);
    m_now += double(leap);
    // Keeps m_now + m_lead at the clock's reading, so that the next Now doesn't take this step for
    // a leap.
    m_lead -= double(leap);
}

}
