/*
 * Sends requests for one player and leaves the answer, its changes and the profile in the fixture
 * for the tests to compare.
 */
#include "tests/server/ServerPlayerTest.h"

#include "game/interfaces/data/link/Error.h"
#include "server/requests/Routes.h"

void ServerPlayerTest::Enter()
{
    Start();
    client = NewClient();
    profile = client.Enter();
}

std::string ServerPlayerTest::Do(KV::DataKey key, TestClient::Fields fields)
{
    answer = client.Ask(server::Routes::PathOf(key), std::move(fields));
    changes = answer["profileChanges"];
    // Asked for separately and after refusals too, so tests see what the server really holds.
    profile = client.Profile();
    if (answer["status"].Int() == 0)
        return engine::NameOf(Http::Error(answer["error"].Int()));

    std::string names;
    for (const auto& [name, value] : std::as_const(changes).Members())
        names += (names.empty() ? "" : " ") + name;
    return names;
}
