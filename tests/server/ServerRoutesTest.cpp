/*
 * Throws random form fields at the route of each data key and expects a JSON object without an
 * internal server error back, then compares the client's own routing table with the server's. The
 * first test needs a running server with a player in it, and the second only reads the table file
 * and asks server::Routes. Both take their paths from Routes::PathOf(), so a data key without a
 * working route shows up in either.
 */
#include <random>

#include "engine/base/Files.h"
#include "game/interfaces/data/link/Error.h"
#include "server/requests/Routes.h"
#include "tests/server/ServerPlayerTest.h"

using engine::Json;

TEST_F(ServerPlayerTest, MalformedFieldsAreRefusedAndDoNoHarm)
{
    const char* fields[]{"unitId", "json", "module", "slot", "slotId", "nick", "playerId", "email", "password", "id",
        "productCode", "receipt", "itemId", "tankId", "action", "fee", "prices", "clanId", "room", "message", "country",
        "lastMessageId", "team", "battleId", "rewardId", "data", "lastTimestamp", "friends", "social", "image"};
    // A mix of wrong types, numbers beyond 32 and 64 bits, nested JSON with bad members, and bytes
    // that aren't valid UTF-8. Any of them can land in any field.
    const char* values[]{"", "0", "1", "-1", "99999999999", "99999999999999999999", "[]", "{}", "null", "[[]]", "[{}]",
        "[1]", R"([{"consumableId":1e99,"slotId":-1,"count":-1}])", R"([{"currency":"Exp","value":"x"}])", "Cannon",
        "1e300", R"({"events":[1,{"type":1,"unitId":1}]})", "\xff\xfe"};

    Enter();
    // The fixed seed gives the same forms in each run, so a failure can be repeated.
    std::mt19937 random(1);
    for (int round = 0; round < 4; ++round)
        for (KV::DataKey key : engine::Members<KV::DataKey>())
        {
            TestClient::Fields form;
            // Each field is left out one time in four, so that missing fields are tried together
            // with bad ones.
            for (const char* field : fields)
                if (random() % 4 > 0)
                    form.emplace_back(field, values[random() % std::size(values)]);
            std::string path = server::Routes::PathOf(key);
            Json reply = client.Ask(path, form);
            EXPECT_TRUE(reply.IsObject()) << path;
            EXPECT_NE(reply["error"].Int(), int(Http::Error::INTERNAL_SERVER_ERROR)) << path;
        }
    // The player who sent all of this must still be able to enter.
    EXPECT_TRUE(client.Enter().IsObject());
}

/// What the client's request router posts to, the server must answer.
TEST_F(ServerPlayerTest, EveryRouteOfTheClientIsAnswered)
{
    const char* table = "content/resources/Entities/DataTransfers/ServerTransfers.assets.json";
    const Json routes = Json::Parse(engine::ReadFile(table).value()).value();
    // With an empty table the loop below would pass without checking anything.
    EXPECT_FALSE(routes.Members().empty());

    server::Routes answered;
    for (const auto& [name, asset] : routes.Members())
    {
        const Json& route = asset["ServerDataTransfer"];
        auto key = engine::Parse<KV::DataKey>(route["dataKey"].Text());
        // Has to end the test on failure, as the next line dereferences the key.
        ASSERT_TRUE(key.has_value()) << name;
        EXPECT_EQ(route["path"].Text(), server::Routes::PathOf(*key)) << name;
        std::string rest;
        EXPECT_TRUE(answered.Find(route["path"].Text(), rest)) << name;
    }
}
