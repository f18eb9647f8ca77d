/*
 * Parses JSON texts and writes them back. Numbers keep the digits they were read with, so a text
 * survives the round trip and an integer too big for 64 bits isn't lost. Invalid text gives no
 * value, and a message if the caller passes a string for it.
 */
#include "engine/base/text/Json.h"

using namespace engine;

TEST(Json, ReadsWhatItWrites)
{
    std::string text = R"({"a":[1,-0.50,1e3,true,null,"\"\\\n\t/"],"b":{},"a":[],"größe":9223372036854775807})";
    std::optional<Json> json = Json::Parse(text);
    ASSERT_TRUE(json);
    EXPECT_EQ(json->Write(), text);   // members in their order, numbers with their digits
    EXPECT_EQ(json->Members()[0].second.Items()[1].Number(), -0.5);
    EXPECT_EQ(*Json::Parse(json->Write(4)), *json);

    EXPECT_EQ(Json::Parse(" // why\n [ 7 ] // and how\n")->Items()[0].Int(), 7);
    EXPECT_EQ(Json::Parse(R"("\u00e4\ud83d\ude97\/")")->Text(), "ä🚗/");
    EXPECT_EQ(Json::Parse("18446744073709551616")->NumberText(), "18446744073709551616");
}

TEST(Json, RefusesInvalidText)
{
    // The last two are not valid UTF-8; half of a surrogate pair without its partner is refused as
    // well.
    const char* texts[] = {"", "[1,]", "[1", "{\"a\"}", "{\"a\":1,}", "{a:1}", "[1]2", "01", "-", "1.", ".5", "+1",
        "1e", "NaN", "tru", "'a'", "\"a", "\"\n\"", R"("\x")", R"("\u12")", R"("\ud83d")", R"("\ud83d\u0041")",
        "\"\xff\"", "\"\xc3\""};
    for (const char* text : texts)
    {
        std::string error;
        EXPECT_FALSE(Json::Parse(text, &error)) << text;
        EXPECT_FALSE(error.empty()) << text;
    }
    std::string error;
    Json::Parse("[1,\n  secret]", &error);
    EXPECT_EQ(error, "line 2, column 3: a value is expected");   // and nothing of the text itself

    // Nesting has a limit: 200 levels pass and 100,000 are refused.
    EXPECT_TRUE(Json::Parse(std::string(200, '[') + std::string(200, ']')));
    EXPECT_FALSE(Json::Parse(std::string(100'000, '[')));
}
