#pragma once

#include "engine/base/Global.h"
#include "engine/base/OrderedMap.h"
#include "game/core/bus/IStatic.h"
#include "game/core/bus/SenderBase.h"

namespace KV
{
/// A registry through which project-wide code finds a scene's services. It is also the app-wide channel for messages
/// that belong to no single service. It sends StaticInit for every registration. Any number is a valid key, also one
/// without a member.
class StaticContainer final : public SenderBase, public virtual IStatic
{
public:
    /// Returns the shared container, which is created on first use.
    static StaticContainer& Instance();

    /// Returns the registered service, or a new Empty.
    static engine::Ref<IStatic> Get(KV::StaticType type);
    /// Returns the service as a T. Logs an error and returns null when no T is registered.
    template<class T> static engine::Ref<T> Get(KV::StaticType type)
    {
        engine::Ref<T> found = Get(type).template As<T>();
        if (!found)
            LogMissing(type);
        return found;
    }
    /// A null service removes the registration.
    static void Set(KV::StaticType type, const engine::Ref<IStatic>& service);

    static void Listen(KV::StaticType type, const engine::Ref<ISubscriber>& subscriber)
    {
        Get(type)->AddSubscriber(subscriber);
    }
    static void Leave(KV::StaticType type, const engine::Ref<ISubscriber>& subscriber)
    {
        Get(type)->RemoveSubscriber(subscriber);
    }

    bool IsEmpty() const override { return false; }
    KV::StaticType StaticType() const override { return KV::StaticType::StaticContainer; }
    void SaveInstance() override;
    void DeleteInstance() override;
    void Reaction(Message message, engine::Params& parameters) override {}

private:
    static void LogMissing(KV::StaticType type);

    static inline engine::Global<engine::Ref<StaticContainer>> m_instance;
    engine::OrderedMap<KV::StaticType, engine::Ref<IStatic>> m_services;   // without the container itself
};

/// A null object for an unregistered service. It accepts every call and logs the misuse.
class Empty final : public engine::Object, public virtual IStatic
{
public:
    explicit Empty(std::string staticClassName) : m_staticClassName(std::move(staticClassName)) {}

    std::string Description() const override { return "[Empty of " + m_staticClassName + "]"; }
    const WeakList<ISubscriber>& Subscribers() const override;
    void AddSubscriber(const engine::Ref<ISubscriber>& subscriber) override;
    void RemoveSubscriber(const engine::Ref<ISubscriber>& subscriber) override {}
    void Event(Message message, engine::Params parameters = {}) override;
    void Reaction(Message message, engine::Params& parameters) override {}

    bool IsEmpty() const override { return true; }
    KV::StaticType StaticType() const override { return KV::StaticType::Empty; }
    void SaveInstance() override { StaticContainer::Set(KV::StaticType::Empty, *this); }
    void DeleteInstance() override { StaticContainer::Set(KV::StaticType::Empty, nullptr); }

private:
    std::string m_staticClassName;
};
}
