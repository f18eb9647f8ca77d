/*
 * Splits a duration into days, hours, minutes and seconds and joins two neighbouring amounts.
 */
#include "game/ui/framework/text/Clock.h"

#include "engine/base/text/Text.h"
#include "game/interfaces/ui/Localizer.h"

namespace KV
{
std::string Clock::GetTimerString(int64_t seconds, bool trimmedResult)
{
    struct Amount
    {
        int64_t count;
        const char* titleKey;
    };
    const Amount amounts[] = {{seconds / DAY_SECONDS, "TimeDays"}, {seconds % DAY_SECONDS / HOUR_SECONDS, "TimeHours"},
        {seconds % HOUR_SECONDS / MINUTE_SECONDS, "TimeMinutes"}, {seconds % MINUTE_SECONDS, "TimeSeconds"}};
    auto textOf = [&](const Amount& amount) {
        return std::to_string(amount.count) + (trimmedResult ? " " : "") + Localizer::GetText(amount.titleKey);
    };

    // Stops at minutes, so that a second unit always follows: 3725 seconds give 1 hour and 2
    // minutes, 45 seconds give 0 minutes and 45 seconds.
    const int first = seconds >= DAY_SECONDS ? 0 : seconds >= HOUR_SECONDS ? 1 : 2;
    const Amount& second = amounts[first + 1];
    // A dropped second part leaves a trailing blank, which Trimmed removes.
    const std::string text = textOf(amounts[first]) + " " + (trimmedResult && second.count == 0 ? "" : textOf(second));
    return std::string(engine::Trimmed(text));
}
}
