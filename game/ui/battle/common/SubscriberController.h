#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/SubscriberComponent.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// A window or item that also listens to senders of the message bus.
class SubscriberController : public SubscriberComponent<VNController>
{
protected:
    /// Listens to `next` in place of `current`, and stores it there. Either may be none.
    template<class T> void ListenInstead(engine::Ref<T>& current, const std::type_identity_t<engine::Ref<T>>& next)
    {
        if (engine::Ref<ISender> sender = current.template As<ISender>())
            sender->RemoveSubscriber(*this);
        current = next;
        if (engine::Ref<ISender> sender = current.template As<ISender>())
            sender->AddSubscriber(*this);
    }
};
}
