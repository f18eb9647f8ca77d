#pragma once

#include "engine/base/Object.h"

#include <algorithm>
#include <vector>

namespace KV
{
/// A list of weak references. The entry of a destroyed object is null, and counts, until it is purged.
template<class T> class WeakList
{
public:
    size_t Count() const { return m_list.size(); }
    engine::Ref<T> operator[](size_t index) const { return m_list.at(index).Lock(); }

    /// -1 when it is not in the list.
    int IndexOf(const engine::Ref<T>& item) const
    {
        auto found = std::ranges::find_if(m_list, [&](const engine::Weak<T>& entry) { return entry.Lock() == item; });
        return found == m_list.end() ? -1 : int(found - m_list.begin());
    }
    bool Contains(const engine::Ref<T>& item) const { return IndexOf(item) >= 0; }

    void Add(const engine::Ref<T>& item) { m_list.emplace_back(item); }
    void Set(size_t index, const engine::Ref<T>& item) { m_list.at(index) = engine::Weak<T>(item); }
    void RemoveAt(size_t index) { m_list.erase(m_list.begin() + index); }
    void Clear() { m_list.clear(); }
    void Purge()
    {
        std::erase_if(m_list, [](const engine::Weak<T>& entry) { return !entry; });
    }

private:
    std::vector<engine::Weak<T>> m_list;
};
}
