/*
 * Checks MD5 and SHA-512 as hexadecimal text, and Base64 in both directions, where a text with
 * wrong padding or a foreign character gives no bytes at all.
 */
#include "engine/base/text/Digest.h"

using namespace engine;

TEST(Digest, MatchesPublishedValues)
{
    EXPECT_EQ(Md5("abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(Md5(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(Sha512("abc"),
        "ddaf35a193617abacc417349ae20413112e6fa4e89a97ea20a9eeee64b55d39a"
        "2192992a274fc1a836ba3c23a3feebbd454d4423643ce80e2a9ac94fa54ca49f");
}

TEST(Digest, Base64GoesThereAndBack)
{
    // The last entry has four bytes with zeros among them, so neither direction may stop at a
    // zero.
    const std::pair<std::string, std::string> cases[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {{'\0', '\xFF', '\0', '\0'}, "AP8AAA=="}};
    for (const auto& [bytes, text] : cases)
    {
        EXPECT_EQ(ToBase64(bytes), text);
        EXPECT_EQ(FromBase64(text), bytes);
    }
    for (const char* text : {"Z", "Zm9", "Zm=v", "====", "Z===", "Zm9v\n", "Zm9*"})
        EXPECT_EQ(FromBase64(text), std::nullopt) << text;
}
