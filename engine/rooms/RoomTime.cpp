/*
 * Estimates how far the service's clock is ahead, assuming that an answer travels for half the
 * round trip.
 */
#include "engine/rooms/RoomTime.h"

namespace engine
{
void RoomTime::Reset()
{
    m_answers.clear();
    m_last = 0;
}

void RoomTime::Take(double serviceTime, double now, double roundTrip)
{
    // A service time of 100 after 0.2 s, received at 40, gives 60.1.
    m_answers.push_back({serviceTime + roundTrip / 2 - now, roundTrip});
    if (m_answers.size() > 10)
        m_answers.pop_front();
    m_ahead = std::ranges::min_element(m_answers, {}, &Answer::roundTrip)->ahead;
}

double RoomTime::At(double now) const { return m_last = std::max(m_last, now + m_ahead); }
}
