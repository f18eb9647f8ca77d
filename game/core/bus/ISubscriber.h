#pragma once

#include "engine/base/Value.h"
#include "game/core/bus/IDescribed.h"

namespace KV
{
enum class Message : int;

/// Receives the messages of the senders that it subscribed to.
class ISubscriber : public virtual IDescribed
{
public:
    /// All subscribers share the parameters, so the next one sees any change to them.
    virtual void Reaction(Message message, engine::Params& parameters) = 0;
};

/// Hands a message to one subscriber directly, without a sender. The parameters are checked as in `ISender::Event`, but
/// an exception reaches the caller.
void Tell(ISubscriber& subscriber, Message message, engine::Params parameters = {});
}
