/*
 * Checks that HostLog writes a host's first warning at once, holds back more until a second has
 * passed and then writes the last with a count of those dropped. Tick passes the time, so nothing
 * has to wait.
 */
#include "engine/roomservice/HostLog.h"
#include "engine/base/Log.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(HostLogTest, CountsWhatItLeavesOutAndForgetsWhoIsQuiet)
{
    std::string log;
    const int handler = Log::AddHandler([&](const Log::Line& line, const auto&) { log += line.text + "\n"; });
    const auto written = [&] { return std::exchange(log, ""); };
    HostLog hosts;
    hosts.Tick(0);
    for (const char* text : {"first", "second", "third"})
        hosts.Warning("192.0.2.7", text);
    hosts.Warning("192.0.2.8", "other");
    EXPECT_EQ(written(), "first\nother\n");
    hosts.Tick(0.9);
    EXPECT_EQ(written(), "");
    hosts.Tick(1);
    EXPECT_EQ(written(), "third (1 more left out)\n");
    hosts.Tick(2);
    // After a quiet second the host counts as new, so its warning is written at once.
    hosts.Warning("192.0.2.7", "later");
    EXPECT_EQ(written(), "later\n");

    constexpr int strangers = 100'000, mostLines = 250;
    for (int i = 0; i < strangers; ++i)
        hosts.Warning(std::to_string(i), "flood");
    hosts.Tick(3);
    const std::string flood = written();
    EXPECT_LT(std::ranges::count(flood, '\n'), mostLines);
    Log::RemoveHandler(handler);
}
