/*
 * Declares two enums through the macros and checks that names, values and members can be read
 * back. NameOf turns a value into text and Parse goes the other way. The rules passed to Parse
 * decide which spellings it takes, and a refused text gives an empty optional.
 */
#include "engine/base/Enum.h"

using namespace engine;

// Left follows None, so it is 0 and Right is 1. Trunk repeats the 16 of Boot, which makes seven
// members but six different values.
ENGINE_ENUM(Door, None = -1, Left, Right, Both = 8, Boot = 1 << 4, High = -2147483647, Trunk = Boot, )

ENGINE_ENUM(Side, Front, Back)
ENGINE_ENUM_NAME(Side, Back, "Rear end")

TEST(Enum, KnowsItsMembers)
{
    EXPECT_EQ(NameOf(Door::None), "None");
    EXPECT_EQ(NameOf(Door::Trunk), "Boot");   // the first of two with one value
    EXPECT_EQ(NameOf(Door(77)), "77");
    EXPECT_EQ(Members<Door>().size(), 7u);
    EXPECT_EQ(Members<Door>()[1], Door::Left);
    // As unsigned numbers the negative values come last: High is 0x80000001 and None is
    // 0xFFFFFFFF.
    EXPECT_EQ(ValuesUnsigned<Door>(),
        (std::vector<Door>{Door::Left, Door::Right, Door::Both, Door::Boot, Door::High, Door::None}));
    EXPECT_TRUE(IsMember(Door::High));
    EXPECT_FALSE(IsMember(Door(77)));
    EXPECT_EQ(NameOf(Side::Back), "Rear end");
    EXPECT_EQ(Parse<Side>("Rear end"), Side::Back);
}

TEST(Enum, ReadsTextsByRules)
{
    constexpr auto exact = ParseRules::Exact;
    constexpr auto anyCase = ParseRules::AnyCase;
    constexpr auto numbers = ParseRules::Numbers;
    constexpr auto lists = ParseRules::Lists;
    struct Case
    {
        std::string_view text;
        ParseRules rules;
        std::optional<int> value;
    };
    // With lists, the members in a text are combined: Right is 1 and Boot is 16, which gives 17,
    // though no member has that value. One unknown or empty part refuses the whole text.
    const Case cases[] = {
        {"Right", exact, 1},
        {" Right ", exact, 1},
        {"right", exact, std::nullopt},
        {"rIGHT", anyCase, 1},
        {"1", anyCase, std::nullopt},
        {"1", numbers, 1},
        {"77", numbers, 77},
        {"-1", numbers, -1},
        {"99999999999", numbers, std::nullopt},
        {"1x", numbers, std::nullopt},
        {"", numbers, std::nullopt},
        {"Right, Boot", exact, std::nullopt},
        {"Right, Boot", lists, 17},
        {"Right,16", numbers + lists, 17},
        {"right, BOOT", anyCase + numbers + lists, 17},
        {"Right, Roof", lists, std::nullopt},
        {"Right,", lists, std::nullopt},
    };
    for (const Case& test : cases)
    {
        std::optional<Door> door = Parse<Door>(test.text, test.rules);
        EXPECT_EQ(door ? std::optional<int>(int(*door)) : std::nullopt, test.value) << '"' << test.text << '"';
    }
}
