#include "server/ServerTime.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>

namespace server
{

namespace
{

constexpr double Slight = 60;   // seconds by which the clock may be off without having leapt
constexpr double LargestCorrection = 0.1;   // of each second
constexpr double Patience = 600;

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

bool AreClose(double one, double other) { return std::abs(one - other) <= Slight; }

}

ServerTime::ServerTime(Seconds clock, Seconds elapsed)
    : m_clock(clock ? std::move(clock) : SystemClock),
      m_elapsed(elapsed ? std::move(elapsed) : SinceMachineStart)
{
    const double now = m_clock();
    m_elapsedAtLast = m_elapsed();
    m_machineStart = now - m_elapsedAtLast;
}

int64_t ServerTime::Now()
{
    std::lock_guard lock(m_mutex);
    const double clock = m_clock();
    const double elapsed = m_elapsed();   // read last, so that a stall while the clock is read is no leap
    const double passed = elapsed - std::exchange(m_elapsedAtLast, elapsed);
    const double claimed = clock - elapsed;
    if (AreClose(claimed, m_machineStart))
    {
        m_claim.reset();
        const double most = passed * LargestCorrection;   // so the time never goes back
        m_machineStart += std::clamp(claimed - m_machineStart, -most, most);
    }
    else if (!m_claim || !AreClose(claimed, m_claim->MachineStart))
        m_claim = {claimed, elapsed};
    return int64_t(m_machineStart + elapsed);
}

std::optional<TimeLeap> ServerTime::LeapToFollow() const
{
    std::lock_guard lock(m_mutex);
    if (!m_claim || m_elapsedAtLast - m_claim->Since < Patience)
        return std::nullopt;
    const int64_t leap = std::llround(m_claim->MachineStart - m_machineStart);
    const auto now = int64_t(m_machineStart + m_elapsedAtLast) + leap;
    // What is later than the new time was stored by an earlier wrong clock, also before the machine's start.
    return TimeLeap{.First = std::min(int64_t(m_machineStart), now), .Seconds = leap, .Now = now};
}

void ServerTime::Follow(const TimeLeap& leap)
{
    std::lock_guard lock(m_mutex);
    m_machineStart += double(leap.Seconds);
    m_claim.reset();
}

int64_t ServerTime::MachineStart() const
{
    std::lock_guard lock(m_mutex);
    return std::llround(m_machineStart);
}

void ServerTime::SetMachineStart(int64_t time)
{
    std::lock_guard lock(m_mutex);
    m_machineStart = double(time);
}

void ServerTime::GoOnFrom(int64_t time)
{
    std::lock_guard lock(m_mutex);
    m_machineStart = std::max(m_machineStart, double(time) - m_elapsedAtLast);
}

}
