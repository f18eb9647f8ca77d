#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
/// Watches over the connection to the room service.
class IConnector : public virtual ISender, public virtual ISubscriber
{
public:
    virtual bool InBattle() const = 0;
    /// Without a callback the player goes back to the hangar.
    virtual void ForcedDisconnect(std::function<void()> callback) = 0;
    /// Passes the master role to the best of the other players, if there are any.
    virtual void HandOverMaster() = 0;
};
}
