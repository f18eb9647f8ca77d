/*
 * Keeps a vector and raises an event after it has changed, so a handler sees the list in its new
 * state. Clear goes through Remove, so each element it takes out is announced separately.
 */
#pragma once

#include "engine/base/objects/Action.h"

namespace engine
{
/// An observable list. It notifies of additions and removals synchronously, after the change.
template<class T> class WatchedList
{
public:
    Action<T> Added;
    Action<T> Removed;

    void Add(T value)
    {
        m_items.push_back(value);
        Added(std::move(value));
    }
    /// Removes the first equal element.
    bool Remove(const T& value)
    {
        auto found = std::find(m_items.begin(), m_items.end(), value);
        if (found == m_items.end())
            return false;
        // Taken out before the erase, because `value` may refer to an element of this list, as it
        // does from Clear.
        T removed = std::move(*found);
        m_items.erase(found);
        Removed(std::move(removed));
        return true;
    }
    void Clear()
    {
        // With A, B, A the first A goes first, then the other A, then B.
        while (!m_items.empty())
            Remove(m_items.back());
    }

    bool Has(const T& value) const { return std::find(m_items.begin(), m_items.end(), value) != m_items.end(); }
    size_t Count() const { return m_items.size(); }
    const T& operator[](size_t index) const { return m_items[index]; }
    auto begin() const { return m_items.begin(); }
    auto end() const { return m_items.end(); }

private:
    std::vector<T> m_items;
};
}
