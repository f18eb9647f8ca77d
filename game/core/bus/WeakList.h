#pragma once

#include "engine/base/objects/Object.h"

#include <algorithm>
#include <stdexcept>
#include <vector>

namespace KV
{
/// A list of weak references. The entry of a destroyed object is null, and counts, until it is purged. An index outside
/// the list throws.
template<class T> class WeakList
{
public:
    /// Yields each entry as a Ref.
    struct Iterator
    {
        const WeakList& list;
        size_t index;

        engine::Ref<T> operator*() const { return list[index]; }
        void operator++() { ++index; }
        bool operator!=(const Iterator& other) const { return index != other.index; }
    };

    size_t Count() const { return m_list.size(); }
    engine::Ref<T> operator[](size_t index) const { return m_list.at(index).Lock(); }
    Iterator begin() const { return {*this, 0}; }
    Iterator end() const { return {*this, Count()}; }

    /// Returns -1 when the item is not in the list.
    int IndexOf(const engine::Ref<T>& item) const
    {
        auto found = std::ranges::find_if(m_list, [&](const engine::Weak<T>& entry) { return entry.Lock() == item; });
        return found == m_list.end() ? -1 : int(found - m_list.begin());
    }
    bool Contains(const engine::Ref<T>& item) const { return IndexOf(item) >= 0; }

    /// Copies the entries into the array from `startIndex` on. Throws at the first that doesn't fit.
    void CopyTo(std::vector<engine::Ref<T>>& array, int startIndex) const
    {
        if (startIndex < 0)
            throw std::out_of_range("The start index must be greater than or equal to the array lower bound");
        if (size_t(startIndex) >= array.size())
            throw std::out_of_range("The start index must be less than or equal to the array upper bound");
        for (size_t i = 0; i < Count(); ++i)
        {
            if (startIndex + i >= array.size())
                throw std::invalid_argument(
                    "The array capacity is insufficient to copy all items from the source sequence");
            array[startIndex + i] = (*this)[i];
        }
    }

    void Add(const engine::Ref<T>& item) { m_list.emplace_back(item); }
    void Insert(size_t index, const engine::Ref<T>& item) { m_list.emplace(Position(index, Count() + 1), item); }
    void Set(size_t index, const engine::Ref<T>& item) { m_list.at(index) = engine::Weak<T>(item); }
    void RemoveAt(size_t index) { m_list.erase(Position(index, Count())); }

    /// Removes the item's first entry. Returns whether there was one.
    bool Remove(const engine::Ref<T>& item)
    {
        const int index = IndexOf(item);
        if (index >= 0)
            RemoveAt(index);
        return index >= 0;
    }

    void Clear() { m_list.clear(); }
    /// Removes the entries of destroyed objects.
    void Purge()
    {
        std::erase_if(m_list, [](const engine::Weak<T>& entry) { return !entry; });
    }

private:
    auto Position(size_t index, size_t limit)
    {
        if (index >= limit)
            throw std::out_of_range("the list has no such index");
        return m_list.begin() + index;
    }

    std::vector<engine::Weak<T>> m_list;
};
}
