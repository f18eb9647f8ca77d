#pragma once

#include "engine/base/Stack.h"
#include "engine/base/objects/Object.h"

#include <functional>
#include <memory>
#include <vector>

namespace engine
{
template<class... A> class Action;

/// Binds an object's method as a handler. Handlers with the same object and method are equal, so a new one can
/// unsubscribe an old one: `changed.Add(Bind<&Window::OnChanged>(this));
/// changed.Remove(Bind<&Window::OnChanged>(this));`
template<auto method, class T> struct Bound
{
    T* object;
};

template<auto method, class T> Bound<method, T> Bind(T* object) { return {object}; }

/// Removes a handler that can't be compared, such as a lambda.
class Subscription
{
public:
    Subscription() = default;
    void End()
    {
        if (auto ended = m_ended.lock())
            *ended = true;
        m_ended.reset();
    }

private:
    template<class... A> friend class Action;
    explicit Subscription(const std::shared_ptr<bool>& ended) : m_ended(ended) {}

    std::weak_ptr<bool> m_ended;
};

namespace detail
{
/// The part of an Action that doesn't depend on its arguments.
class HandlerList
{
public:
    struct Handler
    {
        Weak<Object> owner;
        const void* method;   // identifies a bound method; null for other functions
        std::shared_ptr<const void> function;   // a std::function<void(A...)>
        std::shared_ptr<bool> ended;

        bool IsWanted() const { return owner && !(ended && *ended); }
    };

    void Add(Handler handler);
    void Remove(const Object& owner, const void* method);
    void Clear() { m_handlers.reset(); }
    bool IsEmpty() const;
    /// Stays as it is when handlers are added or removed. Null when there are none.
    std::shared_ptr<const std::vector<Handler>> Snapshot() const { return m_handlers; }

private:
    std::vector<Handler>& Change();

    std::shared_ptr<std::vector<Handler>> m_handlers;
};
}

/// An event: a list of handlers, called in the order of subscription. Each call iterates over a snapshot, so a handler
/// added meanwhile is not called and one removed still is. Handlers of destroyed objects are skipped. Exceptions
/// propagate to the caller.
template<class... A> class Action
{
public:
    template<auto method, class T> void Add(Bound<method, T> bound)
    {
        T* object = bound.object;
        Add(
            Cast<Object>(object), MethodKey<method>(), [object](A... arguments) { (object->*method)(arguments...); },
            nullptr);
    }

    /// Removes the handler. Of several equal ones it removes the last.
    template<auto method, class T> void Remove(Bound<method, T> bound)
    {
        m_handlers.Remove(*Cast<Object>(bound.object), MethodKey<method>());
    }

    /// Adds a function that is called for as long as `owner` exists.
    template<class Owner> Subscription Add(Owner* owner, std::function<void(A...)> function)
    {
        auto ended = std::make_shared<bool>(false);
        Add(Cast<Object>(owner), nullptr, std::move(function), ended);
        return Subscription(ended);
    }

    void Clear() { m_handlers.Clear(); }
    bool IsEmpty() const { return m_handlers.IsEmpty(); }

    void operator()(A... arguments) const
    {
        auto handlers = m_handlers.Snapshot();
        if (!handlers)
            return;
        CheckStack();   // a handler may raise the event again
        for (const detail::HandlerList::Handler& handler : *handlers)
            if (handler.IsWanted())
                (*static_cast<const Function*>(handler.function.get()))(arguments...);
    }

private:
    using Function = std::function<void(A...)>;

    template<auto method> static const void* MethodKey()
    {
        static const char key = 0;
        return &key;
    }

    void Add(Object* owner, const void* method, Function function, std::shared_ptr<bool> ended)
    {
        m_handlers.Add({*owner, method, std::make_shared<Function>(std::move(function)), std::move(ended)});
    }

    detail::HandlerList m_handlers;
};
}
