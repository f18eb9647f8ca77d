#include "game/economy/bank/platform/ProductDatabase.h"

#include "engine/base/Json.h"
#include "tests/EngineTest.h"

using namespace engine;
using namespace KV;

using ProductDatabaseTest = EngineTest;

TEST_F(ProductDatabaseTest, WritesWhatItHasReadAndRefusesAnUnknownType)
{
    const std::string list = R"({"products":[{"Id":"gold_100","Type":"Consumable","IdOverrides":[]}]})";
    Write(ProductDatabase::JSON_PRODUCTS_DATABASE_PATH, list);
    Start();
    ASSERT_EQ(ProductDatabase::GetProducts().size(), 1u);
    EXPECT_EQ(ProductDatabase::Serialize().Write(), list);
    EXPECT_THROW(ProductDatabase::Deserialize(R"({"products":[{"Id":"a","Type":"Gift"}]})"), std::invalid_argument);
}
