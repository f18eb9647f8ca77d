/*
 * Checks reads from a JSON document by slash-separated paths, where the caller's default covers
 * what is missing or unfit. BeginGroup and EndGroup move a prefix that later paths start from.
 * Other tests cover money, long fractions and text that can't be parsed.
 */
#include "game/core/json/JsonPrefs.h"
#include "game/core/values/Currency.h"
#include "game/core/values/Price.h"
#include "tests/EngineTest.h"

using namespace engine;
using namespace KV;

namespace
{
class JsonPrefsTest : public EngineTest
{
};

TEST_F(JsonPrefsTest, PathsLeadThroughObjectsAndLists)
{
    Ref<JsonPrefs> prefs = JsonPrefs::Parse(R"({ "a": { "list": [4, { "b": "x" }], "n": null } })");
    EXPECT_EQ(prefs->ValueInt("a/list/0", 7), 4);
    // Empty parts of a path are skipped, and a number leads to a list's entry.
    EXPECT_EQ(prefs->ValueString("a//list/1/b/", ""), "x");
    EXPECT_EQ(prefs->ValueInt("a/list/ +0", 7), 4);
    // In turn: past the end, negative, not a number, a null value, a missing key, and a path
    // leading on through null.
    for (const char* key : {"a/list/2", "a/list/-1", "a/list/x", "a/n", "b", "a/n/c"})
        EXPECT_EQ(prefs->ValueInt(key, 7), 7) << key;
    // A null that is present is returned as it is; only a missing key gives the default. Typed
    // reads such as ValueString use the default for both.
    EXPECT_TRUE(prefs->Value("a/n", Json(7)).IsNull());
    EXPECT_EQ(prefs->Value("a/m", Json(7)), Json(7));
    EXPECT_EQ(prefs->ValueString("a/n", "default"), "default");
    EXPECT_EQ(ExtractOrDefault(prefs->Value("a"), "n", "default"), "") << "unlike the document's reads";
    EXPECT_TRUE(prefs->Contains("a/n"));
    EXPECT_FALSE(prefs->Contains("a/m"));
    EXPECT_EQ(prefs->ValueObjectDict("a").Count(), 2u);
    // A list asked for as a dictionary, or an object asked for as a list, comes back empty.
    EXPECT_EQ(prefs->ValueObjectDict("a/list"), Json::Object());
    EXPECT_TRUE(prefs->ValueObjectList("a").empty());
    Expect("empty or null key");
    EXPECT_FALSE(prefs->Contains(""));
}

TEST_F(JsonPrefsTest, GroupsAreLeftPartByPart)
{
    Ref<JsonPrefs> prefs = JsonPrefs::Parse(R"({ "a": { "b": { "c": 1 } }, "k": 1, "l": [], "n": null })");
    // Null counts as a plain value, while even an empty list counts as a group.
    EXPECT_EQ(prefs->ChildKeys(), (std::vector<std::string>{"k", "n"}));
    EXPECT_EQ(prefs->ChildGroups(), (std::vector<std::string>{"a", "l"}));
    prefs->BeginGroup("a/b");
    EXPECT_EQ(prefs->ValueInt("c", 0), 1);
    // One EndGroup leaves only the last part, although a single BeginGroup entered both.
    prefs->EndGroup();
    EXPECT_EQ(prefs->Group(), "a");
    // A missing group can be entered too; reads in it give their defaults.
    prefs->BeginGroup("missing");
    EXPECT_EQ(prefs->ValueInt("c", 7), 7);
    EXPECT_TRUE(prefs->ChildKeys().empty());
    prefs->EndGroup();
    EXPECT_TRUE(prefs->Contains("b/c"));
}

TEST_F(JsonPrefsTest, MoneyIsReadExactly)
{
    Ref<JsonPrefs> prefs = JsonPrefs::Parse(R"({ "p": { "currency": "gold", "value": 12.10 },
        "c": { "gold": 5, "nothing": 1, "Silver": "x" } })");
    // The trailing zero survives, so the amount can't have passed through a float.
    EXPECT_EQ(prefs->Price("p")->ToString(), "Gold: 12.10");
    Ref<Currency> balance = prefs->ValueCurrency("c");
    // The unknown currency and the amount that is no number are skipped, which leaves gold.
    EXPECT_EQ(balance->Count(), 1);
    EXPECT_EQ(balance->Gold(), 5);
    EXPECT_EQ(prefs->ValuePrice("p"), (Price{12, PriceCurrency::Gold}));
    EXPECT_FALSE(prefs->ValuePrice("c"));
    Expect("names no known member");
    EXPECT_EQ(prefs->Price("none")->ToString(), "Silver: 0");
}

TEST_F(JsonPrefsTest, FractionsKeepFifteenDigits)
{
    Ref<JsonPrefs> prefs = JsonPrefs::Parse("[0.30000000000000004, 1.5, 1.0e20]");
    // 0.30000000000000004 has 17 significant digits and is cut to 0.3 at fifteen.
    EXPECT_EQ(prefs->ValueString("0", "") + " " + prefs->ValueString("1", "") + " " + prefs->ValueString("2", ""),
        "0.3 1.5 1E+20");
    EXPECT_EQ(prefs->Value("0", Decimal()), *Decimal::Parse("0.3"));
}

TEST_F(JsonPrefsTest, ABrokenTextIsAnEmptyDocument)
{
    Expect("Can't deserialize");
    Ref<JsonPrefs> prefs = JsonPrefs::Parse("{ broken");
    EXPECT_EQ(prefs->ValueInt("a", 7), 7);
    // A text that can't be parsed leaves a null document, so every path in it is missing.
    EXPECT_EQ(prefs->ToString(), "null");
}
}
