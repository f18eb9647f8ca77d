/*
 * Checks how Clock::GetTimerString turns seconds into text, first in English and then in Russian.
 */
#include "game/ui/framework/text/Clock.h"

#include "game/interfaces/ui/Localizer.h"
#include "game/wiring/ProjectInstaller.h"
#include "tests/EngineTest.h"

using namespace KV;

TEST_F(EngineTest, TimerTextsShowTheTwoLargestUnits)
{
    content = "content";
    Start({.Name = "dustline", .Install = InstallProject});
    Localizer::SetLanguage(LocalizationLanguage::English);
    Run(0.1);

    // 90061 is 86400 + 3600 + 61, so the day and the hour are shown and the rest is dropped. The
    // trimmed form leaves out a second unit of zero, and a negative time has its sign on both
    // units.
    const std::tuple<int, const char*, const char*> cases[] = {{90061, "1d 1h", "1 d 1 h"}, {86400, "1d 0h", "1 d"},
        {3600, "1h 0min", "1 h"}, {3599, "59min 59s", "59 min 59 s"}, {59, "0min 59s", "0 min 59 s"},
        {0, "0min 0s", "0 min"}, {-61, "-1min -1s", "-1 min -1 s"}};
    for (auto [seconds, plain, trimmed] : cases)
    {
        EXPECT_EQ(KV::Clock::GetTimerString(seconds, false), plain);
        EXPECT_EQ(KV::Clock::GetTimerString(seconds, true), trimmed);
    }

    Localizer::SetLanguage(LocalizationLanguage::Russian);
    Run(0.1);
    // 61 seconds add the minute and the second, so the two texts together cover all four Russian
    // units.
    EXPECT_EQ(KV::Clock::GetTimerString(90061, false) + " " + KV::Clock::GetTimerString(61, false), "1д 1ч 1мин 1с");
}
