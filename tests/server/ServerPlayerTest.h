#pragma once

#include "game/interfaces/data/DataKey.h"
#include "tests/server/ServerTest.h"

/// One player and what his requests change.
class ServerPlayerTest : public ServerTest
{
protected:
    static constexpr const char* BadRequest = "INTERNAL_INVALID_PARAMETERS";
    static constexpr const char* TooPoor = "SHOP_NOT_ENOUGH_MONEY";

    /// Starts the server and lets a new player in.
    void Enter();

    /// The names of the values that the answer changes, or that of the error.
    std::string Do(KV::DataKey key, TestClient::Fields fields = {});

    TestClient client{"", ""};
    engine::Json profile;   // after the last request
    engine::Json answer;
    engine::Json changes;
};
