/*
 * Knows no friends: requests go nowhere, and a list handed in is dropped rather than kept.
 */
#include "engine/base/Creatable.h"
#include "engine/base/Json.h"
#include "game/interfaces/social/IFriendsManager.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInFriendsManager final : public StandIn<IFriendsManager>
{
public:
    const engine::Json& FriendListFromServer() const override { return None<engine::Json>(); }
    void SetFriendListFromServer(engine::Json rows) override {}
    void GetFriendsRequest() override {}
    // False for every player, including one named in a list just given to SetFriendListFromServer.
    bool CheckOnFriendShip(int playerID) const override { return {}; }
    bool CheckOnOnline(int playerID) const override { return {}; }
};

ENGINE_CLASS(StandInFriendsManager)
}
