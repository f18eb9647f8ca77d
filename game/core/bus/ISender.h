#pragma once

#include "engine/base/Value.h"
#include "game/core/bus/IDescribed.h"
#include "game/core/bus/Message.h"

namespace KV
{
class ISubscriber;
template<class T> class WeakList;

/// A service that others listen to. It never keeps a subscriber alive.
class ISender : public virtual IDescribed
{
public:
    virtual const WeakList<ISubscriber>& Subscribers() const = 0;
    /// Adding the same one again does nothing.
    virtual void AddSubscriber(const engine::Ref<ISubscriber>& subscriber) = 0;
    virtual void RemoveSubscriber(const engine::Ref<ISubscriber>& subscriber) = 0;
    /// Delivers to every subscriber before it returns, last added first. One that fails is logged, the others still
    /// hear.
    virtual void Event(Message message, engine::Params parameters = {}) = 0;
};
}
