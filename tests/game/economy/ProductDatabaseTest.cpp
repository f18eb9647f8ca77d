/*
 * Checks that the product list survives a round trip through JSON, that the shipped list agrees
 * with the server's tables, and that a market object hides the right children. Each test writes
 * its content before Start, and then reads the result from the static ProductDatabase or from the
 * scene.
 */
#include "game/economy/bank/platform/ProductDatabase.h"

#include "engine/base/Files.h"
#include "engine/base/text/Json.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/inject/Services.h"
#include "game/economy/bank/platform/KorvaneProduct.h"
#include "tests/EngineTest.h"

using namespace engine;
using namespace KV;

using ProductDatabaseTest = EngineTest;

TEST_F(ProductDatabaseTest, WritesWhatItHasReadAndRefusesAnUnknownType)
{
    // The comparison below is by string, so this must match Serialize's output exactly: key order,
    // no spaces, and the empty IdOverrides written out.
    const std::string list = R"({"products":[{"Id":"gold_100","Type":"Consumable","IdOverrides":[]}]})";
    Write(ProductDatabase::JSON_PRODUCTS_DATABASE_PATH, list);
    Start();
    ASSERT_EQ(ProductDatabase::GetProducts().size(), 1u);
    EXPECT_EQ(ProductDatabase::Serialize().Write(), list);
    EXPECT_THROW(ProductDatabase::Deserialize(R"({"products":[{"Id":"a","Type":"Gift"}]})"), std::invalid_argument);
}

TEST_F(ProductDatabaseTest, TheShippedListNamesWhatTheServerSellsForCash)
{
    auto read = [](const std::string& path) { return Json::Parse(ReadFile("content/" + path).value()).value(); };
    const Json options = read("server/options.json"), rules = read("server/rules.json");
    // The special offer stands in the rules, not in the catalogue, so it is put in by hand before
    // the forCash entries join it.
    std::set<std::string> sold{rules["specialOffer"]["innap"]["id"].Text()}, listed;
    for (const Json& product : options["DonateCatalog"].Items())
        if (product["forCash"].Bool())
            sold.insert(product["id"].Text());

    Write(ProductDatabase::JSON_PRODUCTS_DATABASE_PATH, read(ProductDatabase::JSON_PRODUCTS_DATABASE_PATH).Write());
    Start();
    for (const Ref<KorvaneProduct>& product : ProductDatabase::GetProducts())
        listed.insert(product->Id);
    // Sets ignore order and repeats: a product missing on either side fails, one listed twice does
    // not.
    EXPECT_EQ(listed, sold);
}

using AndroidMarketTest = EngineTest;

TEST_F(AndroidMarketTest, HidesOnlyTheOtherStoresObjects)
{
    Write("resources/Market.object.json",
        R"({ "AndroidMarket": { "amazonObjects": ["Other"] }, "children": [{ "name": "Own" }, { "name": "Other" }] })");
    Start();
    Ref<SceneObject> market = Services::Project().Create("Market");
    Frame();
    EXPECT_TRUE(market->Find("Own")->IsActive());
    EXPECT_FALSE(market->Find("Other")->IsActive());
}
