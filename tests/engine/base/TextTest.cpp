/*
 * Checks text helpers that work on whole characters of UTF-8 rather than on bytes. Broken bytes
 * become replacement marks instead of stopping the reading, and changes of letter case reach
 * beyond ASCII.
 */
#include "engine/base/text/Text.h"

using namespace engine;

TEST(Text, WritesNumbersAsShortAsTheyReadBack)
{
    EXPECT_EQ(ToText(25.f), "25");
    EXPECT_EQ(ToText(0.1f), "0.1");
    EXPECT_EQ(ToText(-2.5), "-2.5");
    EXPECT_EQ(ToText(100000.f), "100000");
    EXPECT_EQ(ToText(1e12), "1000000000000");
    EXPECT_EQ(ToText(1e30), "1e+30");
}

TEST(Text, CountsAndCutsByCharactersNotBytes)
{
    // Four letters of two bytes, a space, a sign of three bytes and one of four: 16 bytes, but 7
    // characters.
    EXPECT_EQ(CountCharacters("Вася €😀"), 7u);
    EXPECT_EQ(Characters("Вася €😀", 3, 3), "я €");
    EXPECT_EQ(Characters("Вася", 4), "");
    EXPECT_EQ(ToUtf8(CodePoints("Вася €😀")), "Вася €😀");
}

TEST(Text, ReadsBrokenUtf8AsMarks)
{
    const std::pair<std::string_view, size_t> cases[] = {
        {"\xD0", 1},   // cut short
        {"\xE2\x82", 2},   // cut short
        {"\x80", 1},   // no beginning
        {"\xC0\xAF", 2},   // "/" in too many bytes
        {"\xED\xA0\x80", 3},   // half of a pair
        {"\xF5\x80\x80\x80", 4},
    };
    for (const auto& [text, marks] : cases)
        EXPECT_EQ(CodePoints(text), std::u32string(marks, 0xFFFD));
    // The cut letter costs one mark, and the z after it is kept.
    EXPECT_EQ(ToUtf8(CodePoints("a\xD0z")), "a\xEF\xBF\xBDz");
}

TEST(Text, ChangesLetterCaseAlsoOutsideAscii)
{
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"ABC xyz 12", "abc xyz 12"},
        {"ЗОЛОТО Ёж", "золото ёж"},
        {"ÄÖ Żółć Čeština ŽŸ×", "äö żółć čeština žŸ×"},
        {"ΣΑ", "σα"},
    };
    for (const auto& [text, lower] : cases)
    {
        EXPECT_EQ(Lower(text), lower);
        EXPECT_EQ(Lower(Upper(text)), lower);
        EXPECT_TRUE(SameInAnyCase(text, Upper(text)));
    }
    // × and ÷ lie among the letters in Unicode, so a plain shift by 32 would turn one into the
    // other.
    EXPECT_EQ(Upper("золото, ёж ÿ÷ß"), "ЗОЛОТО, ЁЖ ÿ÷ß");
    EXPECT_FALSE(SameInAnyCase("abc", "abcd"));
}

TEST(Text, SplitsAndJoins)
{
    EXPECT_EQ(Split("a;;b;", ";"), (std::vector<std::string>{"a", "", "b", ""}));
    EXPECT_EQ(Join(Split("a;;b;", ";"), ";"), "a;;b;");
    // An empty text is one empty part, not none, so Join can give it back.
    EXPECT_EQ(Split("", ";"), std::vector<std::string>{""});
    EXPECT_EQ(Replaced("a\\nb\\n", "\\n", "\n"), "a\nb\n");
    EXPECT_EQ(Trimmed(" \t a b\r\n"), "a b");
    EXPECT_EQ(Trimmed(" \n"), "");
}
