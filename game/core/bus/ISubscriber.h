#pragma once

#include "engine/base/Value.h"
#include "game/core/bus/IDescribed.h"
#include "game/core/bus/Message.h"

namespace KV
{
/// Hears the messages of the senders to which it was added.
class ISubscriber : public virtual IDescribed
{
public:
    /// The array goes on to the next subscriber: what is changed here, that one sees.
    virtual void Reaction(Message message, engine::Params& parameters) = 0;
};
}
