/*
 * Derives real time, the calendar and scaled game time from either the device or explicit steps.
 * DeviceSeconds and DeviceSleep hide which source is in use, and real time is counted from the
 * values the constructor took. BeginFrame turns the real time since its last call into the frame's
 * game time, so it must run once a frame.
 */
#include "engine/base/Clock.h"

#include <algorithm>
#include <chrono>
#include <cmath>

namespace engine
{
namespace
{
constexpr double longestFrame = 0.3;   // longer frames are clamped, so that nothing jumps after a stall
constexpr float largestScale = 10;   // physics could not keep up with more

// Rounding down keeps the fraction positive for negative seconds too: 10.2 s and -0.5 give -1
// whole and 0.5 over, so 9.7 s.
WallTime After(WallTime moment, double seconds)
{
    double whole = std::floor(seconds);
    int64_t nanoseconds = moment.nanoseconds + int64_t((seconds - whole) * 1e9);
    return {moment.seconds + int64_t(whole) + nanoseconds / 1'000'000'000, int(nanoseconds % 1'000'000'000)};
}

WallTime DeviceUtc()
{
    auto since = std::chrono::system_clock::now().time_since_epoch();
    int64_t nanoseconds = std::chrono::duration_cast<std::chrono::nanoseconds>(since).count();
    return {nanoseconds / 1'000'000'000, int(nanoseconds % 1'000'000'000)};
}
}

Clock::Clock(Source source) : m_source(source), m_utcStart(DeviceUtc())
{
    m_start = DeviceSeconds();
    m_sleptBefore = DeviceSleep();
}

double Clock::DeviceSeconds() const
{
    if (m_source == Source::Steps)
        return m_stepped;
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

/// The steady clock stands still while the computer is suspended.
double Clock::DeviceSleep() const
{
    if (m_source == Source::Steps)
        return m_slept;
    std::timespec sinceBoot{};
    clock_gettime(CLOCK_BOOTTIME, &sinceBoot);
    // The time since boot includes suspension, so this difference grows only while the computer
    // sleeps.
    return double(sinceBoot.tv_sec) + double(sinceBoot.tv_nsec) * 1e-9 - DeviceSeconds();
}

double Clock::RealTime() const { return DeviceSeconds() - m_start; }

double Clock::RealTimeWithSleep() const { return RealTime() + DeviceSleep() - m_sleptBefore; }

WallTime Clock::UtcNow() const { return m_source == Source::Steps ? After(m_utcStart, m_stepped) : DeviceUtc(); }

std::tm Clock::LocalNow() const { return Local(UtcNow()); }

std::tm Clock::Local(WallTime moment) const
{
    std::tm parts{};
    // A stepped clock adds its own offset and reads the result as UTC, so the device's time zone
    // has no influence.
    std::time_t seconds = moment.seconds + (m_source == Source::Steps ? m_minutesEast * 60 : 0);
    if (m_source == Source::Steps)
        gmtime_r(&seconds, &parts);
    else
        localtime_r(&seconds, &parts);
    return parts;
}

void Clock::Step(double seconds) { m_stepped += seconds; }

void Clock::Sleep(double seconds)
{
    m_slept += seconds;
    // Steps don't include sleep, so the calendar's start is moved instead.
    m_utcStart = After(m_utcStart, seconds);
}

// UtcNow adds the steps again, so those already taken are subtracted here.
void Clock::SetUtcNow(WallTime now) { m_utcStart = After(now, -m_stepped); }

void Clock::SetMinutesEast(int minutes) { m_minutesEast = minutes; }

void Clock::BeginFrame()
{
    double now = RealTime();
    double before = std::exchange(m_lastFrame, now);
    m_realFrameTime = float(now - before);
    // After a stall of 2 s at half scale the game advances by 0.3 * 0.5 = 0.15 s, while
    // RealFrameTime still tells 2.
    double scaled = std::clamp(now - before, 0., longestFrame) * std::clamp(Scale, 0.f, largestScale);
    m_frameTime = float(scaled);
    m_time += scaled;   // no rounding, so that waits end in a predictable frame
}
}
