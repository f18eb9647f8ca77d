/*
 * Writes durations as numbers with localized words. GetTimeString splits the seconds into four
 * periods, has ShownPeriods choose which to print and takes the word for days from
 * GetLocatizedDays, which picks one of three forms by the last digits. Negative durations give
 * "<0" and are not split.
 */
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELTools.h"

#include "engine/base/Text.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr int secondsOfDay = 86'400;

/// Which of days, hours, minutes and seconds are shown.
std::array<bool, 4> ShownPeriods(const std::array<int, 4>& time, int periodsCount, bool showZeros)
{
    auto [days, hours, minutes, seconds] = time;
    bool d = days > 0;
    bool h = hours > 0;
    bool m = minutes > 0;
    switch (periodsCount)
    {
    case 1:
        // Just the largest period that is not zero: 3700 seconds show 1 hour, and 0 seconds show
        // nothing.
        return {d, !d && h, !d && !h && m, !d && !h && !m && seconds > 0};
    case 2:
        // The largest period and the one below it: 3700 seconds show 1 hour and 1 minute, while
        // 180000 show 2 days and 2 hours.
        return {d, d || h, !d && (h || m || showZeros), !d && !h};
    case 3:
        return {d, d || h || showZeros, d || h || m || showZeros, !d};
    case 4:
        // Seconds are unconditional here, so even a duration of 0 leaves something to read.
        return {d || showZeros, d || h || showZeros, d || h || m || showZeros, true};
    case 5:
        return {d, h, m, seconds > 0};
    // An unknown count shows no period, which makes the text empty.
    default:
        return {};
    }
}
}

std::string KELTools::GetLocatizedDays(int seconds, bool withNumber, bool secondsIsDays)
{
    int days = secondsIsDays ? seconds : seconds / secondsOfDay;
    // The remainder of a negative number is negative in C++, so the sign is removed to let -1 take
    // the same form as 1.
    int last = std::abs(days) % 10;
    int lastTwo = std::abs(days) % 100;
    // 11 to 14 belong here despite their last digit. So 5, 12 and 20 take UI_Day_3, 21 takes
    // UI_Day_1 and 22 takes UI_Day_2.
    bool isMany = last == 0 || last > 4 || (lastTwo > 10 && lastTwo < 15);
    std::string word = KELGUI::Localize(isMany ? "UI_Day_3" : last == 1 ? "UI_Day_1" : "UI_Day_2");
    return withNumber ? std::to_string(days) + " " + word : word;
}

std::string KELTools::GetTimeString(
    int seconds, int periodsCount, bool shortening, bool showZeros, bool alwaysTwoDigits, bool dots, bool secondsOnly)
{
    if (seconds < 0)
        return "<0";
    std::array<int, 4> time{seconds / secondsOfDay, seconds % secondsOfDay / 3600, seconds % 3600 / 60, seconds % 60};
    // Replaces the split, so the full count lands in the seconds and the larger periods are zero.
    if (secondsOnly)
        time = {0, 0, 0, seconds};
    std::array<std::string, 4> words{GetLocatizedDays(time[0], false, true), KELGUI::Localize("UI_Hours"),
        KELGUI::Localize("UI_Minutes"), KELGUI::Localize("UI_Seconds")};
    std::array<bool, 4> isShown = ShownPeriods(time, periodsCount, showZeros);

    std::string text;
    for (size_t period = 0; period < time.size(); ++period)
    {
        if (!isShown[period])
            continue;
        // Days are not padded, only the periods after them.
        bool isPadded = alwaysTwoDigits && period > 0 && time[period] < 10;
        std::string word = words[period];
        if (shortening && !word.empty())
            word = Characters(word, 0, 1) + (dots ? "." : "");
        text += (isPadded ? "0" : "") + std::to_string(time[period]) + " " + word + (period < 3 ? " " : "");
    }
    return text;
}
}
