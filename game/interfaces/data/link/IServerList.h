#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
/// The game servers and the one that was chosen. Nobody talks to a server before the message ServerApproved.
class IServerList : public virtual ISender, public virtual ISubscriber
{
public:
    virtual std::string ServerName() const = 0;
    virtual std::string ShortServerName() const = 0;
    virtual std::string ServerURL() const = 0;
};
}
