#include "server/books/Calendar.h"

#include <algorithm>
#include <ctime>

namespace server
{

/// The smaller offset is the one without daylight saving, which covers either January or July. tm_isdst doesn't tell:
/// Ireland sets it in winter.
Calendar Calendar::OfMachine(int64_t now)
{
    const std::time_t time = now;
    std::tm today{};
    localtime_r(&time, &today);
    auto offsetIn = [&](int month) {
        std::tm date{.tm_mday = 1, .tm_mon = month, .tm_year = today.tm_year, .tm_isdst = -1};
        std::mktime(&date);
        return date.tm_gmtoff;
    };
    constexpr int january = 0, july = 6;
    return Calendar(std::min(offsetIn(january), offsetIn(july)));
}

}
