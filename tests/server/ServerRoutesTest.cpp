#include "game/interfaces/data/Error.h"
#include "server/requests/Routes.h"
#include "tests/server/ServerPlayerTest.h"

using engine::Json;

/// What the client's request router posts to, the server must answer.
TEST_F(ServerPlayerTest, EveryRouteOfTheClientIsAnswered)
{
    std::ifstream stream("content/resources/Entities/DataTransfers/ServerTransfers.assets.json");
    const Json routes = Json::Parse(std::string(std::istreambuf_iterator<char>(stream), {})).value();
    EXPECT_EQ(routes.Count(), 67u);

    server::Routes answered;
    for (const auto& [name, asset] : routes.Members())
    {
        const Json& route = asset["ServerDataTransfer"];
        auto key = engine::Parse<KV::DataKey>(route["dataKey"].Text());
        ASSERT_TRUE(key.has_value()) << name;
        EXPECT_EQ(route["path"].Text(), server::Routes::PathOf(*key)) << name;
        std::string rest;
        EXPECT_TRUE(answered.Find(route["path"].Text(), rest)) << name;
    }
}
