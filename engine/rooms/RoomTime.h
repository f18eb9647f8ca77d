#pragma once

#include <cstdint>
#include <deque>

namespace engine
{
/// The service's clock, as a client works it out from answers.
class RoomTime
{
public:
    /// A new service: nothing is known yet.
    void Reset();
    /// An answer that came `roundTrip` seconds after its question; the fastest of the last ten is trusted.
    void Take(double serviceTime, double now, double roundTrip);
    /// Never runs backwards; it waits.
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
