/*
 * Maps service types to registered services and creates the container itself on first use. A
 * lookup that finds nothing yields a new Empty instead of null, so callers can call it without a
 * check. Registering sends StaticInit through the container, while removing a service sends
 * nothing.
 */
#include "game/core/bus/StaticContainer.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/core/bus/Message.h"

using namespace engine;

namespace KV
{
StaticContainer& StaticContainer::Instance()
{
    if (!*m_instance)
        New<StaticContainer>()->SaveInstance();
    return **m_instance;
}

Ref<IStatic> StaticContainer::Get(KV::StaticType type)
{
    // The map doesn't hold the container, so it answers for itself.
    if (type == KV::StaticType::StaticContainer)
        return Instance();
    const Ref<IStatic>* found = Instance().m_services.Find(type);
    return found && *found ? *found : Ref<IStatic>(New<Empty>(NameOf(type)));
}

void StaticContainer::Set(KV::StaticType type, const Ref<IStatic>& service)
{
    StaticContainer& container = Instance();
    if (!service)
    {
        container.m_services.Remove(type);
        return;
    }
    // Stored before the event, so that a reaction to StaticInit can already look the service up.
    container.m_services.Set(type, service);
    container.Event(Message::StaticInit, {int(type), service});
}

void StaticContainer::SaveInstance()
{
    m_instance = Ref<StaticContainer>(*this);
    Event(Message::StaticInit, {int(StaticType()), this});
}

// The next Instance() call makes a new container, without the old registrations and subscribers.
void StaticContainer::DeleteInstance() { m_instance = Ref<StaticContainer>(); }

void StaticContainer::LogMissing(KV::StaticType type)
{
    Log::Error(Format("Static Type '{0}' is not initialized. If it was not 'OnDestroy' try to release interface '{0}' "
                      "in 'Empty' class!",
        NameOf(type)));
}

const WeakList<ISubscriber>& Empty::Subscribers() const
{
    // Static because the caller gets a reference, which must outlive this call.
    static const WeakList<ISubscriber> none;
    return none;
}

void Empty::AddSubscriber(const Ref<ISubscriber>& subscriber)
{
    Log::Error((subscriber ? subscriber->Description() : "nobody") + " try add to " + Description() + " entity!");
}

void Empty::Event(Message, Params) { Log::Error("Try event " + Description() + " entity!"); }
}
