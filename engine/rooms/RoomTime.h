#pragma once

#include <cstdint>
#include <deque>

namespace engine
{
/// The client's estimate of the service's clock, from pings.
class RoomTime
{
public:
    /// Discards all samples, for a new connection.
    void Reset();
    /// Adds a sample that took `roundTrip` seconds. The fastest of the last ten is used.
    void Take(double serviceTime, double now, double roundTrip);
    /// Returns the service's time. It pauses rather than running backwards.
    double At(double now) const;

private:
    struct Answer
    {
        double ahead;   // how far the service's clock is ahead of the own
        double roundTrip;
    };
    std::deque<Answer> m_answers;
    double m_ahead = 0;
    mutable double m_last = 0;
};
}
