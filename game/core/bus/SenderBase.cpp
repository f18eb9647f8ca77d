/*
 * Delivers a sender's messages to its subscribers and describes senders for the log. A delivery
 * may be nested in another or change the list it walks, so a count of running deliveries decides
 * whether an entry may really be removed.
 */
#include "game/core/bus/SenderBase.h"

#include "engine/base/Log.h"
#include "engine/base/Stack.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Contract.h"
#include "game/core/bus/Message.h"

using namespace engine;

namespace KV
{
namespace
{
std::string ClassText(const Object& object) { return "[" + Class::Of(typeid(object)).Name() + "]"; }
}

void MessageLine::Add(const Ref<ISubscriber>& subscriber)
{
    // A second add is ignored, so a subscriber doesn't get the same message twice.
    if (subscriber && !m_subscribers.Contains(subscriber))
        m_subscribers.Add(subscriber);
}

void MessageLine::Remove(const Ref<ISubscriber>& subscriber)
{
    int place = subscriber ? m_subscribers.IndexOf(subscriber) : -1;
    if (place < 0)
        return;
    // Erasing would shift the places that a running delivery still has to visit.
    if (m_deliveries > 0)
        m_subscribers.Set(place, nullptr);
    else
        m_subscribers.RemoveAt(place);
}

void MessageLine::Deliver(Message message, Params& parameters)
{
    CheckStack();   // a reaction may send the message again
    Contract::Delivery check(message, parameters);
    bool hasGaps = false;
    ++m_deliveries;
    // Runs from the newest to the oldest. With three subscribers it visits 2, 1, 0; one added by a
    // reaction lands at 3 and misses this message.
    for (size_t place = m_subscribers.Count(); place-- > 0;)
    {
        Ref<ISubscriber> subscriber = m_subscribers[place];
        if (!subscriber)
        {
            hasGaps = true;
            continue;
        }
        try
        {
            subscriber->Reaction(message, parameters);
        }
        catch (...)
        {
            Ref<Object> failed = subscriber.As<Object>();   // none when it has ended itself
            Log::Exception("a reaction to " + NameOf(message) + " failed", failed ? &*failed : nullptr);
        }
        // The reaction may have unsubscribed its own subscriber, so the entry is read again.
        hasGaps |= !m_subscribers[place];
    }
    if (--m_deliveries == 0 && hasGaps)
        m_subscribers.Purge();
}

std::string SenderBase::Description() const { return ClassText(*this); }
std::string NodeSenderBase::Description() const { return ClassText(*this) + " " + Here().Name; }
std::string ScriptableSenderBase::Description() const { return ClassText(*this) + " " + AssetName; }
}
