/*
 * Checks a list that doesn't keep its entries alive: a dead one keeps its place as null until
 * Purge removes it. The fixture owns the three objects, so clearing a member kills its entry.
 */
#include "game/core/bus/WeakList.h"

using namespace engine;
using namespace KV;

namespace
{
struct WeakListTest : testing::Test
{
    using Refs = std::vector<Ref<Object>>;

    WeakListTest()
    {
        list.Add(a);
        list.Add(c);
        list.Insert(1, b);
    }

    Refs Entries() const
    {
        Refs entries;
        for (const Ref<Object>& entry : list)
            entries.push_back(entry);
        return entries;
    }

    Ref<Object> a = New<Object>(), b = New<Object>(), c = New<Object>();
    WeakList<Object> list;
};

TEST_F(WeakListTest, ADeadEntryIsNullUntilItIsPurged)
{
    b = nullptr;
    EXPECT_EQ(Entries(), (Refs{a, nullptr, c}));
    EXPECT_TRUE(list.Contains(nullptr));
    list.Purge();
    // An index equal to the count appends: a, c becomes a, c, a, and Remove then takes only the
    // first a.
    list.Insert(2, a);
    EXPECT_TRUE(list.Remove(a));
    EXPECT_FALSE(list.Remove(nullptr));
    EXPECT_EQ(Entries(), (Refs{c, a}));
}

TEST_F(WeakListTest, IndexesAreChecked)
{
    EXPECT_THROW(list.RemoveAt(3), std::out_of_range);
    EXPECT_THROW(list.Insert(4, a), std::out_of_range);

    Refs array(4);
    EXPECT_THROW(list.CopyTo(array, -1), std::out_of_range);
    EXPECT_THROW(list.CopyTo(array, 4), std::out_of_range);
    EXPECT_THROW(list.CopyTo(array, 2), std::invalid_argument);
    // From index 2 only two of three entries fit, and these are written before the exception
    // comes.
    EXPECT_EQ(array, (Refs{nullptr, nullptr, a, b}));
}
}
