#pragma once

#include "engine/base/objects/Object.h"

#include <cstdint>
#include <ctime>

namespace engine
{
/// A calendar time: whole seconds and a fraction.
struct WallTime
{
    int64_t seconds = 0;   // since 1970-01-01 00:00 UTC
    int nanoseconds = 0;

    double Seconds() const { return double(seconds) + nanoseconds * 1e-9; }
    auto operator<=>(const WallTime&) const = default;
};

/// The program's only source of time. Tests step it explicitly; real time and the calendar then follow the steps.
class Clock final : public Object
{
public:
    /// Whether the clock follows the system's time or only explicit steps.
    enum class Source
    {
        Device,
        Steps,
    };
    explicit Clock(Source source = Source::Device);

    float Scale = 1;   // 0 stops physics, scaled waits and ticks, but not frames

    double Time() const { return m_time; }   // game seconds since start, scaled
    double RealTime() const;   // seconds since start, unscaled, read live
    double RealTimeWithSleep() const;   // the same, and it goes on while the computer is suspended
    float FrameTime() const { return m_inPhysics ? FixedStep() : m_frameTime; }   // may be 0
    float RealFrameTime() const { return m_realFrameTime; }
    double SceneTime() const { return m_time - m_sceneStart; }   // game seconds since the scene became active
    static constexpr float FixedStep() { return 0.02f; }
    int FrameCount() const { return m_frames; }
    WallTime UtcNow() const;
    std::tm LocalNow() const;
    std::tm Local(WallTime moment) const;

    /// Advances a stepped clock's real time and calendar. This becomes the length of the next frame.
    void Step(double seconds);
    void Sleep(double seconds);   // a stepped clock's computer is suspended for so long
    void SetUtcNow(WallTime now);   // stepped clocks only
    void SetMinutesEast(int minutes);   // of a stepped clock's local time

    // For the frame loop
    void BeginFrame();
    void CountFrame() { ++m_frames; }
    void BeginScene() { m_sceneStart = m_time; }
    void SetInPhysics(bool inPhysics) { m_inPhysics = inPhysics; }

private:
    double DeviceSeconds() const;
    double DeviceSleep() const;

    Source m_source;
    double m_start = 0;
    double m_sleptBefore = 0;
    double m_stepped = 0;
    double m_slept = 0;
    WallTime m_utcStart;
    int m_minutesEast = 0;
    double m_lastFrame = 0;
    double m_time = 0;
    double m_sceneStart = 0;
    float m_frameTime = 0;
    float m_realFrameTime = 0;
    int m_frames = 0;
    bool m_inPhysics = false;
};
}
