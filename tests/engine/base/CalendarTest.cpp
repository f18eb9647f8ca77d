/*
 * Checks that seconds since 1970 become the right date texts and turn back into the same seconds.
 */
#include "engine/base/Calendar.h"

using namespace engine;

TEST(Calendar, WritesDates)
{
    // The two big numbers are neighbouring seconds around midnight before 29 February 2000.
    const std::tuple<int64_t, std::string_view, std::string_view> cases[] = {
        {0, "dd/MM/yy", "01/01/70"},
        {951782399, "dd/MM/yyyy HH:mm:ss", "28/02/2000 23:59:59"},
        {951782400, "d.M.yy", "29.2.00"},
        {0, "hh:mm", "12:00"},
        {13 * 3600 + 5 * 60, "hh:mm", "01:05"},
        {13 * 3600 + 5 * 60, "HH:mm", "13:05"},
    };
    for (const auto& [seconds, pattern, text] : cases)
    {
        EXPECT_EQ(DateText(Utc({seconds}), pattern), text);
        EXPECT_EQ(FromUtc(Utc({seconds})), WallTime{seconds});
    }
}
