/*
 * Fills patterns with values and compares the text. A placeholder holds an index, then optionally
 * a width after a comma and a format after a colon. A pattern that can't be filled comes back
 * whole behind a mark, and an error is logged, so the caller still gets a text.
 */
#include "engine/base/Format.h"

#include "engine/base/Log.h"
#include "engine/base/maths/Decimal.h"

using namespace engine;

ENGINE_ENUM(Gear, Neutral, First)

TEST(Format, FillsPatterns)
{
    struct Case
    {
        std::string_view pattern;
        Value value;
        std::string_view text;
    };
    // Widths count characters, not bytes: Вася has four letters in eight bytes and gets one space
    // to reach 5. A negative width puts the spaces behind. Halves are rounded away from zero, so
    // 1.25 gives 1.3, and -0.04 loses its sign when it becomes zero.
    const Case cases[] = {
        {"{0} of {0}", 5, "5 of 5"},
        {"{{{0}}}", "x", "{x}"},
        {"{0}", 2.5f, "2.5"},
        {"{0}", true, "True"},
        {"{0}", Gear::First, "First"},
        {"[{0,5}]", "Вася", "[ Вася]"},
        {"[{0,-5}]", 12, "[12   ]"},
        {"[{0,2}]", "long", "[long]"},
        {"[{0,6:F1}]", 1.25, "[   1.3]"},
        {"units/{0:D2}", 7, "units/07"},
        {"units/{0:D2}", 112, "units/112"},
        {"{0:D3}", -7, "-007"},
        {"{0:x2}{0:X2}", 10, "0a0A"},
        {"{0:X8}", -1, "FFFFFFFF"},
        {"{0:F1}", 0.15, "0.2"},   // as a player would round it
        {"{0:F1}", -0.04, "0.0"},
        {"{0:F2}", 999.996, "1000.00"},
        {"{0:F1}", 1.5e-7, "0.0"},
        {"{0:f1}", 3, "3.0"},
        {"{0:N0}", 1500, "1,500"},
        {"{0:N0}", -1234567.5, "-1,234,568"},
        {"{0:00}", 5, "05"},
        {"{0:00}", 100, "100"},
        {"{0:0.#}", 16.04f, "16"},
        {"{0:0.#}", 0.5f, "0.5"},
        {"{0:#.#}", 0.5f, ".5"},
        {"{0:#0.00}", Decimal(4.5), "4.50"},
        {"{0:0}", 1e20, "100000000000000000000"},
        {"{0:F1}", "text", "text"},
    };
    for (const Case& test : cases)
        EXPECT_EQ(Format(test.pattern, ValueList{test.value}), test.text) << test.pattern;
    EXPECT_EQ(Format("{1}, {0}", "a", 2), "2, a");
    EXPECT_EQ(Format("{0}{{"), "{0}{{");   // no values, no pattern
}

TEST(Format, MarksAndLogsBadPatterns)
{
    int errors = 0;
    // The handler counts errors only. It holds a reference to `errors`, so it has to be removed
    // before the test returns.
    int handler = Log::AddHandler([&](const Log::Line& line, auto&) { errors += line.kind == LogKind::Error; });
    for (std::string pattern :
        {"{1}", "{", "{0", "}", "{a}", "{}", "{-1}", "{0:D2}", "{0:F999}", "{0:0a}", "{0:0.0.0}", "{0,x}"})
        EXPECT_EQ(Format(pattern, 2.5), "[?] " + pattern);
    Log::RemoveHandler(handler);
    EXPECT_EQ(errors, 12);
}
