/*
 * Checks a map that walks its entries in the order of their slots. A new key takes the slot freed
 * last, or goes to the end if none is free, so the order is that of insertion only until something
 * is removed. The last test runs a fixed series of steps on this map and on std::map and compares
 * the two after each step.
 */
#include "engine/base/OrderedMap.h"

using namespace engine;

namespace
{
using Map = OrderedMap<int, std::string>;
using Keys = std::vector<int>;
}

TEST(OrderedMap, ReusesFreedSlotsLastOneFirst)
{
    Map map = {{5, "a"}, {3, "b"}, {4, "c"}, {1, "d"}};
    EXPECT_EQ(map.Keys(), (Keys{5, 3, 4, 1}));
    // Keys 3 and 5 leave slots 1 and 0. Key 7 then takes slot 0, key 8 takes slot 1, and key 9 is
    // added at the end.
    map.Remove(3);
    map.Remove(5);
    EXPECT_EQ(map.Keys(), (Keys{4, 1}));
    map.Set(4, "kept in place");
    map.Set(7, "x");
    EXPECT_EQ(map.Keys(), (Keys{7, 4, 1}));
    map.Set(8, "y");
    map.Set(9, "z");
    EXPECT_EQ(map.Keys(), (Keys{7, 8, 4, 1, 9}));

    map.Clear();
    map.Set(2, "new");
    map.Set(1, "new");
    EXPECT_EQ(map.Keys(), (Keys{2, 1}));
}

TEST(OrderedMap, FindsAddsAndRefuses)
{
    Map map = {{1, "a"}};
    EXPECT_FALSE(map.Add(1, "b"));
    EXPECT_TRUE(map.Add(2, "b"));
    EXPECT_EQ(map.Get(1), "a");
    EXPECT_EQ(map.Get(9, "none"), "none");
    EXPECT_THROW(map.At(9), std::out_of_range);
    map[3] += "c";
    EXPECT_EQ(map.At(3), "c");
    EXPECT_FALSE(map.Remove(9));
    EXPECT_EQ(map.Count(), 3u);
    EXPECT_EQ(map, (Map{{3, "c"}, {2, "b"}, {1, "a"}}));   // the order doesn't count
    EXPECT_NE(map, (Map{{3, "c"}, {2, "b"}, {4, "a"}}));
}

TEST(OrderedMap, MayChangeDuringAWalk)
{
    Map map = {{1, "a"}, {2, "b"}, {3, "c"}};
    Keys walked;
    for (const auto& [key, value] : map)
    {
        walked.push_back(key);
        if (key == 1)
        {
            // Forty more entries come and go within one step of the walk. It then has to pass the
            // empty slot of 2 and still reach 3.
            for (int i = 10; i < 50; ++i)
                map.Set(i, "more");
            map.Remove(2);
            for (int i = 10; i < 50; ++i)
                map.Remove(i);
        }
        else
            map.Remove(key);   // a reference into the entry itself
    }
    EXPECT_EQ(walked, (Keys{1, 3}));
    EXPECT_EQ(map.Keys(), Keys{1});
}

namespace
{
/// Most keys share their hash with others.
struct CrowdedKey
{
    int number;
    bool operator==(const CrowdedKey&) const = default;
};
}

template<> struct std::hash<CrowdedKey>
{
    size_t operator()(CrowdedKey key) const { return size_t(key.number % 3); }
};

TEST(OrderedMap, TellsKeysWithEqualHashesApart)
{
    constexpr int keys = 40;
    OrderedMap<CrowdedKey, int> map;
    std::map<int, int> expected;
    for (int step = 0, number = 1; step < 2000; ++step)
    {
        number = number * 73 % 1009;
        const int key = number % keys;
        if (number % 5 < 2)
            EXPECT_EQ(map.Remove({key}), expected.erase(key) > 0);
        else
        {
            map.Set({key}, step);
            expected[key] = step;
        }
        ASSERT_EQ(map.Count(), expected.size());
        // Steps are not negative, so -1 can only mean that the key is absent.
        for (int other = 0; other < keys; ++other)
            ASSERT_EQ(map.Get({other}, -1), expected.contains(other) ? expected[other] : -1) << step;
    }
}
