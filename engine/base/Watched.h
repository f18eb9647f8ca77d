#pragma once

#include "engine/base/objects/Action.h"

namespace engine
{
/// An observable value. Setting the current value notifies nobody. Copies start without listeners.
template<class T> class Watched
{
public:
    using Kind = T;

    Watched() = default;
    Watched(T value) : m_value(std::move(value)) {}
    Watched(const Watched& other) : m_value(other.m_value) {}
    Watched& operator=(const Watched& other) { return *this = other.m_value; }
    Watched& operator=(T value)
    {
        if (m_value == value)
            return *this;
        m_value = std::move(value);
        m_changes(m_value);
        return *this;
    }

    const T& Get() const { return m_value; }
    operator const T&() const { return m_value; }

    /// Calls the handler at once with the current value, then on every change.
    template<auto method, class Listener> void Watch(Bound<method, Listener> bound)
    {
        m_changes.Add(bound);
        (bound.object->*method)(m_value);
    }
    template<class Owner> Subscription Watch(Owner* owner, std::function<void(T)> function)
    {
        Subscription subscription = m_changes.Add(owner, function);
        function(m_value);
        return subscription;
    }

    /// The change event, for subscribing without the initial call and for unsubscribing.
    Action<T>& Changes() { return m_changes; }

private:
    T m_value = T();
    Action<T> m_changes;
};
}
