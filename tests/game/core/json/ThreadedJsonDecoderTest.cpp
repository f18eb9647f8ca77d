/*
 * Checks that JSON texts are decoded apart from the caller and that the results come back while
 * frames run, with an error text for broken input.
 */
#include "game/core/json/ThreadedJsonDecoder.h"
#include "tests/EngineTest.h"
#include "tests/WaitFor.h"

using namespace engine;

TEST_F(EngineTest, LargeTextsAreParsedBesideTheFrames)
{
    Start();
    std::map<std::string, std::string> results;
    auto decode = [&](const std::string& text) {
        // Runs after decode has returned, so the text is copied; the results are only referenced
        // and must live until all three have arrived.
        Http::ThreadedJsonDecoder::Decode(text, [&results, text](const Json& data, const std::string& error) {
            results[text] = error.empty() ? data.Write() : "!";
        });
    };
    decode("[1, 2]");
    decode("null");
    decode("{ broken");
    EXPECT_TRUE(results.empty());
    WaitFor([&] { return results.size() == 3; }, [&] { Frame(); });
    EXPECT_EQ(results, (std::map<std::string, std::string>{{"[1, 2]", "[1,2]"}, {"null", "null"}, {"{ broken", "!"}}));
}
