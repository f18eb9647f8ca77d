/*
 * Changes a list from inside its own walk and spells the visits as digits. Entries are visited by
 * ascending order number, whatever order they were added in.
 */
#include "engine/scene/StepList.h"

#include "engine/scene/Component.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(StepListTest, AWalkVisitsEachEntryAheadOnceWhileTheListChanges)
{
    std::array<Component, 8> parts;
    StepList list;
    auto add = [&](uint64_t order) { list.Add(order, parts[order]); };
    for (uint64_t order : {6, 2, 3, 5})
        add(order);

    std::string visited;
    auto note = [&](Component& part) { visited += std::to_string(&part - parts.data()); };
    list.Walk([&](Component& part) {
        note(part);
        if (&part != &parts[3])
            return;
        // 2 and 1 lie behind the walk, 4 and 5 ahead of it, so only 4 and 5 change this walk.
        list.Remove(2);
        list.Remove(3);   // itself, and back again
        add(3);
        add(1);
        add(4);
        list.Remove(5);
        list.Remove(7);   // never listed
    });
    EXPECT_EQ(std::exchange(visited, ""), "2346");
    list.Walk(note);
    EXPECT_EQ(visited, "1346");
}
