/*
 * Checks how a host and a port are joined and split: an IPv6 address needs brackets, because its
 * own colons would hide where the port begins.
 */
#include "engine/base/text/Url.h"

using namespace engine;

TEST(Url, AddressesOfIPv6HaveBrackets)
{
    for (const auto& [host, address] :
        {std::pair("games.example.org", "games.example.org:5820"), {"::", "[::]:5820"}, {"fd00::7", "[fd00::7]:5820"}})
    {
        EXPECT_EQ(JoinAddress(host, 5820), address);
        EXPECT_EQ(SplitAddress(address).host, host);
        EXPECT_EQ(SplitAddress(address).port, "5820");
    }
    EXPECT_EQ(JoinAddress("[fd00::7]", 5820), "[fd00::7]:5820") << "somebody may write them";
    EXPECT_EQ(SplitAddress("localhost").port, "");
}
