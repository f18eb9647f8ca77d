#pragma once

#include <cstdint>
#include <string>

namespace KV
{
struct Clock
{
    static constexpr int64_t MINUTE_SECONDS = 60;
    static constexpr int64_t HOUR_SECONDS = 60 * MINUTE_SECONDS;
    static constexpr int64_t DAY_SECONDS = 24 * HOUR_SECONDS;
    static constexpr int64_t MONTH_SECONDS = 30 * DAY_SECONDS;
    static constexpr int64_t YEAR_SECONDS = 365 * DAY_SECONDS;

    /// Formats a duration as its two largest units, with titles from Localizer: "1d 0h". The trimmed form puts a blank
    /// before each title and drops a second part of 0: "1 d".
    static std::string GetTimerString(int64_t seconds, bool trimmedResult);
};
}
