/*
 * Checks the small containers and the helpers for lists: integers packed into one number, a
 * dictionary that keeps its order and finds keys by value, and functions that pick, erase and
 * shuffle. Much of it concerns the edges, such as empty input, indexes past the end, ties, and
 * changes during an iteration.
 */
#include "game/core/collections/AEDictionary.h"
#include "game/core/collections/ListInt.h"
#include "game/core/collections/ListTools.h"
#include "game/core/collections/SafeLinq.h"
#include "game/core/values/Clamper.h"

using namespace engine;
using namespace KV;

namespace
{
TEST(ListInt, PacksSmallNumbers)
{
    AETools::ListInt list(4);
    for (int value : {1, 2, 3})
        list.Add(value);
    // Each value takes four bits, the first one lowest, and unused bits are ones: 0xFFFFF321 is
    // -3295. For the same reason -1 reads as an empty list.
    EXPECT_EQ(list.Serialize(), -3295);
    AETools::ListInt read(4, -3295);
    EXPECT_EQ(std::vector<int>(read.begin(), read.end()), (std::vector{1, 2, 3}));
    EXPECT_EQ(AETools::ListInt(32, -1).Count(), 0);
    EXPECT_EQ(AETools::ListInt(32, 5)[0], 5);
    AETools::ListInt wide(16);
    for (int value : {1, 2, 3})
        wide.Add(value);
    // Two values of 16 bits fill the number, so the third isn't taken.
    EXPECT_EQ(wide.Count(), 2);
}

TEST(AEDictionary, KeepsItsOrderAndFindsKeysByValue)
{
    AEDictionary<char, int> dictionary;
    dictionary.Add('b', 1);
    // Add leaves an existing key as it is, while Set replaces its value in place.
    dictionary.Add('b', 9);
    dictionary.Set('a', 2);
    dictionary.Set('a', 3);
    EXPECT_EQ(dictionary.Values(), (std::vector{1, 3}));
    EXPECT_EQ(dictionary.Get('x'), 0);

    // Finds the entry by its value 3 and renames its key from a to c, which is why removing a
    // fails later.
    dictionary.SetKey(3, 'c');
    EXPECT_EQ(dictionary.GetKey(3), 'c');
    EXPECT_THROW(dictionary.GetKey(9), std::out_of_range);
    EXPECT_THROW(dictionary.RemoveAt(2), std::out_of_range);
    EXPECT_FALSE(dictionary.Remove('a'));
    EXPECT_TRUE(dictionary.Remove('b'));
    EXPECT_EQ(dictionary.Keys(), std::vector{'c'});
}

TEST(AEDictionary, MarkedKeysAreRemovedBeforeTheNextIteration)
{
    AEDictionary<char, int> dictionary;
    for (int i = 0; i < 3; ++i)
        dictionary.Add(char('a' + i), i);
    auto walkAndMark = [&] {
        std::string seen;
        // RemoveSafe returns true only for the first mark, hence one "!". The marked 1 is still
        // seen in this walk and is gone in the next.
        for (int value : dictionary)
            seen += std::to_string(value) + (dictionary.RemoveSafe('b') ? "!" : "");
        return seen;
    };
    EXPECT_EQ(walkAndMark(), "0!12");
    EXPECT_EQ(walkAndMark(), "02");

    dictionary.RemoveSafe('a');
    dictionary.Clear();
    EXPECT_TRUE(dictionary.Synchronize());
    EXPECT_FALSE(dictionary.Synchronize());
}

TEST(SafeLinq, EmptyRangesGiveTheDefaultAndMapsCompareByKey)
{
    // All values are negative, so a search that started from the default 0 would fail here.
    EXPECT_EQ(SafeLinq::Max(std::vector{-3, -1, -2}), -1);
    EXPECT_EQ(SafeLinq::Min(std::vector<int>()), 0);
    // Of two equal keys the first one wins.
    EXPECT_EQ(SafeLinq::Max(std::vector<std::pair<int, char>>{{3, 'a'}, {7, 'b'}, {7, 'c'}}).second, 'b');
    EXPECT_EQ(SafeLinq::Min(OrderedMap<int, char>{{5, 'a'}, {2, 'z'}}).second, 'z');
}

TEST(ListTools, ErasesShufflesAndDraws)
{
    std::vector list{1, 2, 3, 4};
    // The last element fills the gap, so the order isn't kept.
    ListTools::EraseSwap(list, 0);
    EXPECT_EQ(list, (std::vector{4, 2, 3}));
    EXPECT_THROW(ListTools::EraseSwap(list, 3), std::out_of_range);

    Random::Global().Seed(1);
    std::set<std::vector<int>> orders;
    for (int i = 0; i < 100; ++i)
    {
        std::vector shuffled = list;
        ListTools::Shuffle(shuffled);
        orders.insert(shuffled);
    }
    // Three elements have 3! = 6 orders, and 100 shuffles from a fixed seed have to reach them
    // all.
    EXPECT_EQ(orders.size(), 6u);

    Ref<Clamper> only = New<Clamper>();
    EXPECT_EQ(ListTools::RandomElement<Clamper>({only}), only);
    EXPECT_FALSE(ListTools::RandomElement<Clamper>({}));
    EXPECT_ANY_THROW(ListTools::RandomElement<Clamper>({5}));
}
}
