/*
 * Checks in which order an Action calls its listeners and what happens when the list or the owners
 * change. Listeners note their calls in the shared list heard, which Raise empties before it
 * delivers a value and then returns. The owners a and b are Owned, so a test can destroy one while
 * it is still subscribed.
 */
#include "engine/base/objects/Action.h"

using namespace engine;

namespace
{
std::vector<std::string> heard;

struct Listener : Object
{
    std::string name;
    explicit Listener(std::string name) : name(std::move(name)) {}
    void Hear(int value) { heard.push_back(name + std::to_string(value)); }
    void Other(int) { heard.push_back(name + " other"); }
};

struct ActionTest : testing::Test
{
    Action<int> action;
    Owned<Listener> a = MakeOwned<Listener>("a");
    Owned<Listener> b = MakeOwned<Listener>("b");

    std::vector<std::string> Raise(int value)
    {
        heard.clear();
        action(value);
        return heard;
    }
};
using Heard = std::vector<std::string>;
}

TEST_F(ActionTest, CallsInOrderAndRemovesByEquality)
{
    action.Add(Bind<&Listener::Hear>(&*a));
    action.Add(Bind<&Listener::Hear>(&*b));
    action.Add(Bind<&Listener::Hear>(&*a));
    EXPECT_EQ(Raise(1), (Heard{"a1", "b1", "a1"}));
    action.Remove(Bind<&Listener::Other>(&*a));   // another method
    // The last equal entry goes: without the first one the order would be b2, a2.
    action.Remove(Bind<&Listener::Hear>(&*a));   // one of the two
    EXPECT_EQ(Raise(2), (Heard{"a2", "b2"}));
}

TEST_F(ActionTest, SkipsDestroyedOwnersAndEndedSubscriptions)
{
    action.Add(Bind<&Listener::Hear>(&*a));
    Subscription first = action.Add(&*b, [](int) { heard.push_back("first"); });
    action.Add(&*b, [](int) { heard.push_back("second"); });
    first.End();
    // Ending a subscription twice does no harm.
    first.End();
    a.reset();
    EXPECT_EQ(Raise(1), Heard{"second"});
    b.reset();
    // Entries whose owner is destroyed no longer count.
    EXPECT_TRUE(action.IsEmpty());
    EXPECT_EQ(Raise(2), Heard{});
}

TEST_F(ActionTest, WalksTheListAsItWas)
{
    // The outer call walks this listener and Hear of b. The inner one, with 2, walks the changed
    // list, this listener and Other of b, and ends first; then the outer call goes on to b1.
    action.Add(&*a, [&](int value) {
        heard.push_back("changes");
        action.Remove(Bind<&Listener::Hear>(&*b));   // still called this time
        action.Add(Bind<&Listener::Other>(&*b));   // not yet
        if (value == 1)
            action(2);   // ends before the outer delivery goes on
        action.Clear();
    });
    action.Add(Bind<&Listener::Hear>(&*b));
    EXPECT_EQ(Raise(1), (Heard{"changes", "changes", "b other", "b1"}));
    EXPECT_TRUE(action.IsEmpty());
}

TEST_F(ActionTest, LetsErrorsThrough)
{
    action.Add(&*a, [](int) { throw std::runtime_error("broken"); });
    EXPECT_THROW(action(1), std::runtime_error);
}

TEST_F(ActionTest, OneThatRaisesItselfWithoutEndThrows)
{
    // Endless recursion has to end in an exception that can be caught, before the stack runs out.
    action.Add(&*a, [&](int value) { action(value); });
    EXPECT_THROW(action(1), std::runtime_error);
}
