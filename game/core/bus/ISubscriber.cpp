/*
 * Delivers a message to one subscriber inside a contract check that lasts until Reaction returns
 * or throws.
 */
#include "game/core/bus/ISubscriber.h"

#include "game/core/bus/Contract.h"
#include "game/core/bus/Message.h"

namespace KV
{
void Tell(ISubscriber& subscriber, Message message, engine::Params parameters)
{
    Contract::Delivery check(message, parameters);
    subscriber.Reaction(message, parameters);
}
}
