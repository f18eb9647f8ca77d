/*
 * Checks work that is described first and begun later. A Pending begins its work when Then or
 * Start is called, and the work reports through an Answer. The Waiting that Then returns can
 * cancel the interest in it, and the end of the owner passed to Then does the same. Bench keeps
 * each Answer it is given, so a test decides when and in which order work ends.
 */
#include "engine/base/Pending.h"

using namespace engine;

namespace
{
/// Work that ends when the test says so.
struct Bench
{
    std::vector<Answer<int>> begun;
    // The lambda holds the address of this Bench, so a Bench must stay where it was made.
    Pending<int> work{[this](Answer<int> answer) { begun.push_back(answer); }};
    std::vector<std::string> log;
    Owned<Object> owner = MakeOwned<Object>();

    Waiting<int> Ask(const Pending<int>& pending)
    {
        return pending.Then(
            &*owner, [this](int value) { log.push_back(std::to_string(value)); },
            [this](const std::string& error) { log.push_back(error); });
    }
};
}

TEST(Pending, StartsWithThenAndOnceForEach)
{
    Bench bench;
    EXPECT_EQ(bench.begun.size(), 0u);
    Waiting<int> first = bench.Ask(bench.work);
    Waiting<int> second = bench.Ask(bench.work);
    ASSERT_EQ(bench.begun.size(), 2u);

    bench.begun[1].Give(2);
    EXPECT_TRUE(second.IsDone() && !first.IsDone());
    bench.begun[0].Fail("broken");
    bench.begun[0].Give(3);   // too late
    EXPECT_EQ(bench.log, (std::vector<std::string>{"2", "broken"}));
    EXPECT_EQ(second.Value(), 2);
    EXPECT_EQ(first.Value(), std::nullopt);
}

TEST(Pending, EndsSilentlyWhenNoLongerWanted)
{
    Bench bench;
    Waiting<int> cancelled = bench.Ask(bench.work);
    // Letting go of the returned Waiting cancels nothing: this work stays wanted until the owner
    // ends.
    bench.Ask(bench.work);
    cancelled.Cancel();
    EXPECT_FALSE(bench.begun[0].IsWanted());
    EXPECT_TRUE(bench.begun[1].IsWanted());
    bench.owner.reset();
    EXPECT_FALSE(bench.begun[1].IsWanted());
    bench.begun[0].Give(1);
    bench.begun[1].Give(1);
    EXPECT_TRUE(bench.log.empty());
}

TEST(Pending, SharesOnePieceOfWork)
{
    Bench bench;
    Pending<int> shared = bench.work.Shared();
    bench.Ask(shared);
    // The work began with the first Ask and goes on for the others, though this one withdraws.
    bench.Ask(shared).Cancel();
    bench.Ask(shared);
    ASSERT_EQ(bench.begun.size(), 1u);
    bench.begun[0].Give(7);
    EXPECT_EQ(bench.log, (std::vector<std::string>{"7", "7"}));
    bench.Ask(shared);   // delivered before the call returns
    EXPECT_EQ(bench.log.size(), 3u);
    EXPECT_EQ(bench.begun.size(), 1u);
}

TEST(Pending, MapTurnsTheValueAndPassesTheRestOn)
{
    Bench bench;
    int turned = 0;
    Pending<std::string> text = bench.work.Map([&](int value) { return ++turned, "n" + std::to_string(value); });
    std::string result;
    std::string error;
    auto ask = [&] {
        return text.Then(
            &*bench.owner, [&](std::string t) { result = t; }, [&](const std::string& e) { error = e; });
    };
    ask();
    ask();
    ask().Cancel();
    // Cancelling the mapped wait reaches through Map to the work beneath it.
    EXPECT_FALSE(bench.begun[2].IsWanted());
    bench.begun[0].Give(4);
    bench.begun[1].Fail("no");
    EXPECT_EQ(result, "n4");
    EXPECT_EQ(error, "no");
    // Only the value given was turned: the error went past the function, and the cancelled wait
    // got no value.
    EXPECT_EQ(turned, 1);
}

TEST(Pending, LogsAnErrorThatNobodyHandles)
{
    std::vector<std::string> lines;
    int handler = Log::AddHandler([&](const Log::Line& line, auto&) { lines.push_back(line.text); });
    Pending<int>::Failed("no such sound").Start();
    Pending<int>().Start();
    Log::RemoveHandler(handler);
    EXPECT_EQ(lines, std::vector<std::string>{"no such sound"});
}
