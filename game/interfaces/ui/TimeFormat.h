#pragma once

namespace KV
{
/// How KELTools::GetTimeString writes a duration. Its periods are days, hours, minutes and seconds.
struct TimeFormat
{
    static constexpr int allNonZero = 5;

    int periodsCount = 4;   // 1 to 4: the number of largest periods shown; or allNonZero
    bool shortening = false;   // "h" for "hours"
    bool showZeros = false;   // also leading periods that are 0
    bool alwaysTwoDigits = true;   // "05 minutes"
    bool dots = false;   // "h." for "h"
    bool secondsOnly = false;   // "100 seconds"

    /// "3 h 5 m"
    static constexpr TimeFormat Short(int periodsCount)
    {
        return {.periodsCount = periodsCount, .shortening = true, .alwaysTwoDigits = false};
    }
};
}
