/*
 * Checks that the stack handed to log handlers begins with the function that called Log::Error,
 * not with frames of the log itself.
 */
#include "engine/base/Log.h"

using namespace engine;

#ifndef NDEBUG   // a release has no stacks
TEST(LogTest, AnErrorsStackBeginsWithItsCallerByName)
{
    std::string stack;
    int handler = Log::AddHandler([&](const Log::Line& line, const auto&) { stack = line.stack; });
    Log::Error("");
    Log::RemoveHandler(handler);
    EXPECT_TRUE(stack.starts_with("    LogTest_AnErrorsStackBeginsWithItsCallerByName_Test::TestBody()\n")) << stack;
}
#endif
