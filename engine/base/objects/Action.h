#pragma once

#include "engine/base/objects/Object.h"

#include <algorithm>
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

/// An event: a list of handlers, called in the order of subscription. Each call iterates over a snapshot, so a handler
/// added meanwhile is not called and one removed still is. Handlers of destroyed objects are skipped. Exceptions
/// propagate to the caller.
template<class... A> class Action
{
public:
    template<auto method, class T> void Add(Bound<method, T> bound)
    {
        T* object = bound.object;
        Change().push_back({Weak<Object>(*Cast<Object>(object)), MethodKey<method>(),
            [object](A... arguments) { (object->*method)(arguments...); }, nullptr});
    }

    /// Removes the handler. Of several equal ones it removes the last.
    template<auto method, class T> void Remove(Bound<method, T> bound)
    {
        if (!m_handlers)
            return;
        auto& handlers = Change();
        Object* object = Cast<Object>(bound.object);
        for (auto handler = handlers.rbegin(); handler != handlers.rend(); ++handler)
            if (handler->method == MethodKey<method>() && handler->owner && &*handler->owner.Lock() == object)
            {
                handlers.erase(std::next(handler).base());
                return;
            }
    }

    /// Adds a function that is called for as long as `owner` exists.
    template<class Owner> Subscription Add(Owner* owner, std::function<void(A...)> function)
    {
        auto ended = std::make_shared<bool>(false);
        Change().push_back({Weak<Object>(*Cast<Object>(owner)), nullptr, std::move(function), ended});
        return Subscription(ended);
    }

    void Clear() { m_handlers.reset(); }
    bool IsEmpty() const
    {
        if (m_handlers)
            for (const Handler& handler : *m_handlers)
                if (handler.IsWanted())
                    return false;
        return true;
    }

    void operator()(A... arguments) const
    {
        auto handlers = m_handlers;   // a snapshot: changes copy the list
        if (!handlers)
            return;
        for (const Handler& handler : *handlers)
            if (handler.IsWanted())
                handler.function(arguments...);
    }

private:
    struct Handler
    {
        Weak<Object> owner;
        const void* method;
        std::function<void(A...)> function;
        std::shared_ptr<bool> ended;

        bool IsWanted() const { return owner && !(ended && *ended); }
    };

    template<auto method> static const void* MethodKey()
    {
        static const char key = 0;
        return &key;
    }

    std::vector<Handler>& Change()
    {
        if (!m_handlers)
            m_handlers = std::make_shared<std::vector<Handler>>();
        else if (m_handlers.use_count() > 1)
            m_handlers = std::make_shared<std::vector<Handler>>(*m_handlers);   // copy on write, for a running delivery
        std::erase_if(*m_handlers, [](const Handler& handler) { return !handler.IsWanted(); });
        return *m_handlers;
    }

    std::shared_ptr<std::vector<Handler>> m_handlers;
};
}
