/*
 * Records what listeners are told, in order, and compares it with the changes made to a watched
 * value and a watched list.
 */
#include "engine/base/Watched.h"
#include "engine/base/WatchedList.h"

using namespace engine;

namespace
{
struct Listener : Object
{
    std::vector<int> heard;
    void Hear(int value) { heard.push_back(value); }
};
}

TEST(Watched, TellsTheCurrentValueAndEveryChange)
{
    Watched<int> level = 3;
    Listener all;
    Listener changes;
    level.Watch(Bind<&Listener::Hear>(&all));
    level.Changes().Add(Bind<&Listener::Hear>(&changes));
    level = 3;
    level = 4;
    // The copy doesn't take the listeners along: 5 is heard once, when level takes it, and not
    // also at copy = 5.
    Watched<int> copy = level;
    copy = 5;
    level = copy;
    EXPECT_EQ(all.heard, (std::vector<int>{3, 4, 5}));
    EXPECT_EQ(changes.heard, (std::vector<int>{4, 5}));
}

TEST(WatchedList, TellsWhatComesAndGoes)
{
    WatchedList<int> list;
    Listener added;
    std::vector<size_t> countsAfterRemoval;
    list.Added.Add(Bind<&Listener::Hear>(&added));
    // The count is read inside the notice, when the element is already gone: 3 become 2 in Remove,
    // then Clear gives 1 and 0.
    list.Removed.Add(&added, [&](int) { countsAfterRemoval.push_back(list.Count()); });
    list.Add(1);
    list.Add(2);
    list.Add(1);
    EXPECT_TRUE(list.Remove(1));
    EXPECT_FALSE(list.Remove(9));
    EXPECT_EQ(std::vector<int>(list.begin(), list.end()), (std::vector<int>{2, 1}));
    list.Clear();
    EXPECT_EQ(added.heard, (std::vector<int>{1, 2, 1}));
    EXPECT_EQ(countsAfterRemoval, (std::vector<size_t>{2, 1, 0}));
}
