/*
 * Checks how prices and settings are read from a server's answer: unreadable list entries are
 * logged and left out, and a missing price becomes zero silver.
 */
#include "game/core/json/AnswerReaders.h"

#include "tests/GameTest.h"

using namespace engine;
using namespace KV;

namespace
{
struct AnswerReadersTest : GameTest
{
};

TEST_F(AnswerReadersTest, PricesInWholeOrExactAmounts)
{
    Json price = *Json::Parse(R"({ "currency": "gold", "value": 10.7 })");
    // GetPrice rounds 10.7 to the whole 11, while GetCurrencyValues below keeps the fraction.
    EXPECT_EQ(GetPrice(price)->ToString(), "Gold: 11");
    EXPECT_EQ(GetPrice(Json())->ToString(), "Silver: 0");

    Expect("\"text\"");
    std::vector<Ref<CurrencyValue>> values = GetCurrencyValues(Json::List({price, "text", price}));
    ASSERT_EQ(values.size(), 2u);
    EXPECT_EQ(values[1]->ToString(), "Gold: 10.7");
}

TEST_F(AnswerReadersTest, ABadSettingIsLeftOut)
{
    Expect("Setting name not found!");
    auto settings = GetSettingsFromResponce(*Json::Parse(R"({ "settings": [{ "setting": 2, "level": 3 }, {}] })"));
    ASSERT_TRUE(settings);
    ASSERT_EQ(settings->size(), 1u);
    EXPECT_EQ(settings->at(0)->Level(), 3);
    // A missing list gives no result at all, but one that is null still gives a result.
    EXPECT_FALSE(GetSettingsFromResponce(Json::Object()));
    EXPECT_TRUE(GetSettingsFromResponce(*Json::Parse(R"({ "settings": null })")));
}
}
