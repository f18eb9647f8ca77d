#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
/// Collects the server's notifications for the player.
class IMailBox : public virtual ISender, public virtual ISubscriber
{
public:
    virtual void CheckNotifications() = 0;   // shows those that are waiting
};
}
