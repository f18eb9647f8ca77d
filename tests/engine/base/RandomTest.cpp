/*
 * Checks the generator for a fixed sequence and for the limits of its ranges. The upper end is
 * left out for integers and may occur for floats.
 */
#include "engine/base/maths/Random.h"

using namespace engine;

TEST(Random, GivesTheSameNumbersForTheSameSeedOnEveryMachine)
{
    Random random(1);
    EXPECT_EQ(random.Bits(), 0x910A2DEC89025CC1u);
    EXPECT_EQ(random.Range(0, 1000), 745);
    float number = random.Range(-1.f, 1.f);
    random.Seed(1);
    // These two stand for the Bits and the integer Range above, since each of those calls draws
    // once.
    random.Bits();
    random.Bits();
    EXPECT_EQ(random.Range(-1.f, 1.f), number);
}

TEST(Random, KeepsToItsRanges)
{
    Random random(7);
    std::map<int, int> counts;
    float lowest = 1;
    float highest = 0;
    for (int i = 0; i < 30000; ++i)
    {
        ++counts[random.Range(-1, 2)];
        float share = random.Range(0.f, 1.f);
        lowest = std::min(lowest, share);
        highest = std::max(highest, share);
        ASSERT_LT(random.Unit(), 1);
        ASSERT_LE(SqrLength(random.InSphere()), 1);
    }
    ASSERT_EQ(counts.size(), 3u);
    // The seed is fixed, so the counts are the same on each run; 400 is about five standard
    // deviations.
    for (auto [value, count] : counts)
        EXPECT_NEAR(count, 10000, 400) << value;
    EXPECT_TRUE(lowest >= 0 && lowest < 0.001f && highest > 0.999f && highest <= 1) << lowest << " " << highest;

    EXPECT_EQ(random.Range(5, 5), 5);
    EXPECT_EQ(random.Range(5, 3), 5);
    EXPECT_EQ(random.Range(0.3f, 0.3f), 0.3f);
    // The width of this range, 4294967295, doesn't fit into an int.
    int wide = random.Range(INT_MIN, INT_MAX);
    EXPECT_LT(wide, INT_MAX);
}
