#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
/// The player as the games portal knows him. Bound only there. The token is never logged.
class IMailRuData : public virtual ISender, public virtual ISubscriber
{
public:
    virtual std::string AppID() const = 0;
    virtual std::string UserName() const = 0;
    virtual std::string UserID() const = 0;
    virtual std::string Token() const = 0;
    virtual std::string Locale() const = 0;
    virtual std::string Currency() const = 0;
};
}
