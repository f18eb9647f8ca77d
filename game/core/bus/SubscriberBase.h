/*
 * A base for plain objects that subscribe: it ignores every message until a subclass overrides the
 * reaction.
 */
#pragma once

#include "engine/base/objects/Object.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
class SubscriberBase : public engine::Object, public virtual ISubscriber
{
public:
    std::string Description() const override { return "[" + engine::Class::Of(typeid(*this)).Name() + "]"; }
    void Reaction(Message message, engine::Params& parameters) override {}
};
}
