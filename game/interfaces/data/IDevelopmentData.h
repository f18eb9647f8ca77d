#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
/// Information about the running build.
class IDevelopmentData : public virtual ISender, public virtual ISubscriber
{
public:
    virtual std::string Version() const = 0;
    virtual std::string FullVersionInfo() const = 0;
    virtual std::string Platform() const = 0;
    virtual std::string Market() const = 0;
    virtual std::string PhotonVersion() const = 0;   // only clients with the same value share rooms
    virtual bool DebugOn() const = 0;
};
}
