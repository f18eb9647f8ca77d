/*
 * Checks the text helpers: clock times, rounding, markup tags, dumps for the log, text between
 * markers, and enum names. The last test runs a countdown over simulated seconds and watches its
 * stop event. Most cases sit at a boundary, such as the last second before an hour or a marker
 * that is never closed.
 */
#include "game/core/text/TextTools.h"

#include "game/core/text/AETools.h"
#include "game/core/text/Counter.h"
#include "game/core/text/EnumTools.h"
#include "tests/GameTest.h"

using namespace engine;
using namespace KV;

namespace
{
TEST(TextTools, Clocks)
{
    // Hours appear only from 3600 seconds on and don't wrap at a day: 360000 seconds are 100
    // hours.
    const std::pair<int, const char*> cases[] = {{0, "00:00"}, {59, "00:59"}, {61, "01:01"}, {3599, "59:59"},
        {3600, "01:00:00"}, {3661, "01:01:01"}, {360000, "100:00:00"}};
    for (auto [seconds, text] : cases)
        EXPECT_EQ(ToTime(seconds), text);
    EXPECT_EQ(ToTime(59.9f), "00:59");
    EXPECT_EQ(GetTimeString({.tm_sec = 7, .tm_min = 5, .tm_hour = 21}), "21:05:07");
}

TEST(TextTools, HalvesRoundToTheEvenNeighbour)
{
    // These values are exact in binary, so they are true halves: 0.125 goes down to 0.12 and 0.375
    // up to 0.38.
    const std::tuple<float, int, float> cases[] = {
        {0.125f, 2, 0.12f}, {0.375f, 2, 0.38f}, {-2.5f, 0, -2}, {1.5f, 0, 2}};
    for (auto [value, power, rounded] : cases)
        EXPECT_EQ(Round(value, power), rounded) << value;
}

TEST(TextTools, Tags)
{
    // Names match in any case and the unknown font is skipped. The space before color in the next
    // check isn't trimmed, so that name is unknown too.
    EXPECT_EQ(FormatString("hi", "Color:red;size:20;style:b,i;font:x"),
        "<i><b><size=20><color=red>hi</color></size></b></i>");
    EXPECT_EQ(FormatString("hi", " color:red"), "hi");
    // 0.5 * 255 is 127.5, which is cut to 7F; the alpha isn't written.
    EXPECT_EQ(FormatString("hi", Colour(0.5f, 1, 0, 0)), "<color=#7FFF00>hi</color>");
    EXPECT_THROW(FormatString("hi", "color"), std::exception);
    EXPECT_THROW(FormatString("hi", "size:1;size:2"), std::exception);
}

TEST(TextTools, TextsForTheLog)
{
    EXPECT_EQ(ToFullString({5, nullptr, "x"}), "Objects:\nint: 5\nnull type: null\nstd::string: x\n");
    // The separator also follows the last entry.
    EXPECT_EQ(DebugString(OrderedMap<std::string, int>{{"b", 1}, {"a", 2}}, "; "), "b: 1; a: 2; ");
    // The second argument is the first index to take and the third the greatest number of entries.
    // A start past the end gives an empty text.
    EXPECT_EQ(Concat({"a", "b", "c"}, 1), "\nb\nc");
    EXPECT_EQ(Concat({"a", "b", "c"}, 1, 1), "\nb");
    EXPECT_EQ(Concat({"a"}, 2, 5), "");
}

TEST(AETools, ReadsTextsBetweenMarkers)
{
    // The index moves past each closing marker: 3 after "[a]", 7 after "[bb]". "[c" has no end, so
    // there is no text and the index stays behind its bracket at 8. With no opening marker left it
    // becomes -1, and remains so.
    const std::pair<std::optional<std::string>, int> steps[] = {{"a", 3}, {"bb", 7}, {{}, 8}, {{}, -1}, {{}, -1}};
    int index = 0;
    for (const auto& [text, next] : steps)
    {
        EXPECT_EQ(AETools::GetParam("[a][bb][c", index, "[", "]"), text);
        EXPECT_EQ(index, next);
    }
}

ENGINE_ENUM(Sample, Unknown = -1, SomeValue = 3, ABCValue = 2, Level2Up = 7)

TEST_F(EngineTest, EnumerationsAreParsedByExactNameAndShownAsWords)
{
    // Words part at capitals and digits, but a run of capitals such as ABC stays whole.
    EXPECT_EQ(ToFriendlyString(Sample::SomeValue), "Some Value");
    EXPECT_EQ(ToFriendlyString(Sample::ABCValue), "ABC Value");
    EXPECT_EQ(ToFriendlyString(Sample::Level2Up), "Level 2 Up");

    Sample value{};
    EXPECT_TRUE(TryParseToEnum("SomeValue", value));
    EXPECT_EQ(value, Sample::SomeValue);
    EXPECT_FALSE(TryParseToEnum("3", value));
    // A failure overwrites the value. Without a given default it becomes ABCValue, the smallest
    // one not below zero, although Unknown is declared first.
    EXPECT_EQ(value, Sample::ABCValue);
    Expect("Can't parse value somevalue to enum of type Sample");
    EXPECT_FALSE(TryParseToEnum("somevalue", value, Sample::Unknown, true));
    EXPECT_EQ(value, Sample::Unknown);
}

struct CounterTest : GameTest
{
};

TEST_F(CounterTest, CountsDownAndStops)
{
    auto& counter = Make<Counter>();
    int stops = 0;
    counter.OnStop.Add(&counter, [&] { ++stops; });

    counter.StartTimer(2);
    std::string shown;
    for (int second = 0; second < 4; ++second)
    {
        // The first run is a single frame and shows the starting count; each further one lasts a
        // second. A comma marks a running counter and a dot a stopped one.
        Run(second ? 1 : 0.02);
        shown += std::to_string(counter.CurrentCount()) + (counter.IsActive() ? "," : ".");
    }
    EXPECT_EQ(shown, "2,1,0.0.");
    EXPECT_EQ(stops, 1);

    counter.StartTimer(5);
    Run(0.5);
    counter.StopTimer();
    Run(2);
    // Stopping by hand keeps the count and doesn't raise OnStop, whereas MoveToEnd raises it even
    // on a stopped counter.
    EXPECT_EQ(counter.CurrentCount(), 5);
    EXPECT_EQ(stops, 1);
    counter.MoveToEnd();
    EXPECT_EQ(stops, 2);
}
}
