#pragma once

#include "server/books/Time.h"

namespace server
{

/// The game's days and weeks. Days end at 4 in the morning of the server's zone, and weeks with a Sunday. The zone
/// counts without daylight saving, so that each day has 24 hours.
class Calendar
{
public:
    /// `zone` is in seconds east of UTC.
    constexpr explicit Calendar(int64_t zone) : m_shift(zone - 4 * Hour) {}
    /// In the zone of this machine, or of the variable TZ. `now` tells the year, since zones change.
    static Calendar OfMachine(int64_t now);

    /// The number of a day since 1970.
    constexpr int64_t DayOf(int64_t time) const { return (time + m_shift) / Day; }
    constexpr int64_t EndOfDay(int64_t time) const { return (DayOf(time) + 1) * Day - m_shift; }
    constexpr int64_t EndOfWeek(int64_t time) const   // 1970 began on a Thursday
    {
        return (((DayOf(time) + 3) / 7 + 1) * 7 - 3) * Day - m_shift;
    }
    /// A day or week that was planned in another zone ends with the next end of a day in this one: later, never
    /// earlier. The planned end stays stored, or a server that moves each day would never reach it.
    constexpr int64_t ActualEnd(int64_t planned) const { return EndOfDay(planned - 1); }

private:
    int64_t m_shift;   // seconds from UTC to a clock whose midnight ends the days
};

}
