/*
 * Keeps the friend list as raw JSON for whoever sets and reads it.
 */
#pragma once

#include "engine/base/text/Json.h"
#include "game/interfaces/social/IFriendsManager.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// Of a player without friends.
class FakeFriendsManager final : public FakeService<IFriendsManager>
{
public:
    engine::Json rows;

    const engine::Json& FriendListFromServer() const override { return rows; }
    void SetFriendListFromServer(engine::Json given) override { rows = std::move(given); }
    void GetFriendsRequest() override {}
    // Does not look into rows, so even a player listed there counts as no friend; CheckOnOnline()
    // does the same.
    bool CheckOnFriendShip(int playerID) const override { return false; }
    bool CheckOnOnline(int playerID) const override { return false; }
};
}
