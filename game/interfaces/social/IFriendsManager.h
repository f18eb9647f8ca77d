#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace engine
{
class Json;
}

namespace KV
{
/// The player's friends and which of them are online.
class IFriendsManager : public virtual ISender, public virtual ISubscriber
{
public:
    virtual const engine::Json& FriendListFromServer() const = 0;   // rows of the friends' leaderboard
    virtual void SetFriendListFromServer(engine::Json rows) = 0;
    virtual void GetFriendsRequest() = 0;
    virtual bool CheckOnFriendShip(int playerID) const = 0;
    virtual bool CheckOnOnline(int playerID) const = 0;
};
}
