#pragma once

#include "engine/resources/Asset.h"
#include "engine/scene/Component.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"
#include "game/core/bus/WeakList.h"

namespace KV
{
/// The subscribers of one sender, and the delivery to them.
class MessageLine
{
public:
    const WeakList<ISubscriber>& Subscribers() const { return m_subscribers; }
    void Add(const engine::Ref<ISubscriber>& subscriber);
    void Remove(const engine::Ref<ISubscriber>& subscriber);
    void Deliver(Message message, engine::Params& parameters);

private:
    WeakList<ISubscriber> m_subscribers;
    int m_deliveries = 0;   // deliveries in progress; meanwhile removal only nulls an entry
};

/// Adds the ISender implementation to a plain class, a component or a data asset.
template<class Base> class SenderOf : public Base, public virtual ISender
{
public:
    const WeakList<ISubscriber>& Subscribers() const override { return m_line.Subscribers(); }
    void AddSubscriber(const engine::Ref<ISubscriber>& subscriber) override { m_line.Add(subscriber); }
    void RemoveSubscriber(const engine::Ref<ISubscriber>& subscriber) override { m_line.Remove(subscriber); }
    void Event(Message message, engine::Params parameters = {}) override { m_line.Deliver(message, parameters); }

private:
    MessageLine m_line;
};

class SenderBase : public SenderOf<engine::Object>
{
public:
    std::string Description() const override;   // "[MainData]"
};

class NodeSenderBase : public SenderOf<engine::Component>
{
public:
    std::string Description() const override;   // "[MainData] name of the scene object"
};

class ScriptableSenderBase : public SenderOf<engine::Asset>
{
public:
    std::string Description() const override;   // "[VehicleHangar] name of the asset"
};
}
