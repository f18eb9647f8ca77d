#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
/// Collects what the server wants the player to read.
class IMailBox : public virtual ISender, public virtual ISubscriber
{
public:
    virtual void CheckNotifications() = 0;   // shows those that are waiting
};
}
