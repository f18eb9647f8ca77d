/*
 * Writes dates by a pattern of letters, taking one run of equal characters at a time, and converts
 * between UTC dates and times.
 */
#include "engine/base/Calendar.h"

namespace engine
{
std::string DateText(const std::tm& date, std::string_view pattern)
{
    std::string text;
    while (!pattern.empty())
    {
        char letter = pattern[0];
        // A run that reaches the end of the pattern gives npos, which min turns into the remaining
        // length.
        size_t count = std::min(pattern.find_first_not_of(letter), pattern.size());
        pattern.remove_prefix(count);

        // std::tm counts months from 0 and years from 1900. For h, hour 0 gives 11 % 12 + 1 = 12
        // and hour 13 gives 24 % 12 + 1 = 1.
        const std::pair<char, int> numbers[] = {
            {'d', date.tm_mday},
            {'M', date.tm_mon + 1},
            {'y', count == 2 ? date.tm_year % 100 : date.tm_year + 1900},
            {'H', date.tm_hour},
            {'h', (date.tm_hour + 11) % 12 + 1},
            {'m', date.tm_min},
            {'s', date.tm_sec},
        };
        auto found = std::ranges::find(numbers, letter, &std::pair<char, int>::first);
        if (found == std::end(numbers))
        {
            text.append(count, letter);
            continue;
        }
        std::string digits = std::to_string(found->second);
        // Pads but never cuts: 7 becomes "07" for "dd", and 17 stays "17" for "d".
        text.append(count - std::min(count, digits.size()), '0').append(digits);
    }
    return text;
}

std::tm Utc(WallTime moment)
{
    std::time_t seconds = moment.seconds;
    std::tm date{};
    gmtime_r(&seconds, &date);
    return date;
}

WallTime FromUtc(const std::tm& date)
{
    std::tm copy = date;   // the library normalises its argument
    return {timegm(&copy), 0};
}
}
