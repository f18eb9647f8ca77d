#pragma once

#include <algorithm>
#include <vector>

namespace KV
{
/// A small ordered dictionary in two parallel lists. Look-ups are linear. RemoveSafe defers a removal, so it may be
/// called while iterating.
template<class TKey, class TValue> class AEDictionary
{
public:
    int Count() const { return int(m_keys.size()); }
    const std::vector<TKey>& Keys() const { return m_keys; }
    const std::vector<TValue>& Values() const { return m_values; }
    bool ContainsKey(const TKey& key) const { return IndexOfKey(key) >= 0; }
    int IndexOfKey(const TKey& key) const { return IndexIn(m_keys, key); }   // -1 when absent

    /// Returns TValue() for an absent key.
    TValue Get(const TKey& key) const { return ContainsKey(key) ? m_values[IndexOfKey(key)] : TValue(); }

    void Set(const TKey& key, TValue value)
    {
        if (ContainsKey(key))
            m_values[IndexOfKey(key)] = std::move(value);
        else
            Add(key, std::move(value));
    }

    /// Keeps the old value when the key is present.
    void Add(const TKey& key, TValue value)
    {
        if (ContainsKey(key))
            return;
        m_keys.push_back(key);
        m_values.push_back(std::move(value));
    }

    // These two use the first entry with this value, and throw when there is none.
    const TKey& GetKey(const TValue& value) const { return m_keys.at(IndexIn(m_values, value)); }
    void SetKey(const TValue& value, TKey newKey) { m_keys.at(IndexIn(m_values, value)) = std::move(newKey); }

    bool Remove(const TKey& key)
    {
        const int index = IndexOfKey(key);
        if (index >= 0)
            RemoveAt(index);
        return index >= 0;
    }

    void RemoveAt(int index)
    {
        if (index < 0 || index >= Count())
            throw std::out_of_range("the dictionary has no such index");
        m_keys.erase(m_keys.begin() + index);
        m_values.erase(m_values.begin() + index);
    }

    /// Marks the key for removal by Synchronize. Returns false when it is absent or already marked.
    bool RemoveSafe(const TKey& key)
    {
        if (!ContainsKey(key) || IndexIn(m_trash, key) >= 0)
            return false;
        m_trash.push_back(key);
        return true;
    }

    /// Removes the marked keys. Returns whether any key was marked.
    bool Synchronize()
    {
        const std::vector<TKey> marked = std::exchange(m_trash, {});
        for (const TKey& key : marked)
            Remove(key);
        return !marked.empty();
    }

    /// The marks of RemoveSafe stay.
    void Clear()
    {
        m_keys.clear();
        m_values.clear();
    }

    /// Iteration yields the values, and removes the marked keys first.
    auto begin() { return Synchronize(), m_values.begin(); }
    auto end() { return m_values.end(); }

private:
    template<class T> static int IndexIn(const std::vector<T>& list, const T& item)
    {
        const auto found = std::ranges::find(list, item);
        return found == list.end() ? -1 : int(found - list.begin());
    }

    std::vector<TKey> m_keys;
    std::vector<TValue> m_values;
    std::vector<TKey> m_trash;   // keys marked by RemoveSafe
};
}
