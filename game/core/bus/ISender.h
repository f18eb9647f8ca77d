#pragma once

#include "engine/base/Value.h"
#include "game/core/bus/IDescribed.h"

namespace KV
{
class ISubscriber;
template<class T> class WeakList;
enum class Message : int;

/// Sends messages to its subscribers. It holds them weakly.
class ISender : public virtual IDescribed
{
public:
    virtual const WeakList<ISubscriber>& Subscribers() const = 0;
    /// Adding the same one again does nothing.
    virtual void AddSubscriber(const engine::Ref<ISubscriber>& subscriber) = 0;
    virtual void RemoveSubscriber(const engine::Ref<ISubscriber>& subscriber) = 0;
    /// Delivers synchronously to every subscriber, last added first. A subscriber's exception is logged, and delivery
    /// goes on.
    virtual void Event(Message message, engine::Params parameters = {}) = 0;
};
}
