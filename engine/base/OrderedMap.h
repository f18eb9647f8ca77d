/*
 * Keeps entries in a vector of slots and finds them through a SlotIndex, which leads from hashes
 * to slot numbers, counts the entries and names the slot for the next new key. Lookups go through
 * SlotOf, and new keys through Insert once the caller has found the key missing. Insert and Remove
 * change slots and index together, as the two must stay in step. Iteration goes by slot number,
 * not by hash.
 */
#pragma once

#include "engine/base/SlotIndex.h"

#include <functional>
#include <initializer_list>
#include <optional>
#include <stdexcept>
#include <utility>
#include <vector>

namespace engine
{
/// A hash map with a deterministic iteration order, the same on every client. Entries are in slots: without removals
/// that is the order of insertion; a removal frees its slot, and the next new key takes the slot that was freed last.
/// Entries may be added and removed while iterating.
template<class K, class V> class OrderedMap
{
public:
    using Entry = std::pair<const K, V>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<Entry> entries)
    {
        // A repeated key keeps its first place but takes the last value.
        for (const Entry& entry : entries)
            Set(entry.first, entry.second);
    }
    OrderedMap(const OrderedMap&) = default;
    OrderedMap(OrderedMap&& other) noexcept { *this = std::move(other); }
    OrderedMap& operator=(const OrderedMap& other)
    {
        // Copies first and then swaps, so a copy that throws leaves this map as it was.
        OrderedMap copy(other);
        return *this = std::move(copy);
    }
    OrderedMap& operator=(OrderedMap&& other) noexcept
    {
        std::swap(m_slots, other.m_slots);   // entries have constant keys and can't be assigned
        std::swap(m_index, other.m_index);
        return *this;
    }

    size_t Count() const { return m_index.Count(); }
    bool IsEmpty() const { return Count() == 0; }
    bool Has(const K& key) const { return SlotOf(key) != SlotIndex::none; }

    // The pointer holds until this key is removed or a new key is added, which may move the slots.
    V* Find(const K& key)
    {
        const uint32_t slot = SlotOf(key);
        return slot == SlotIndex::none ? nullptr : &m_slots[slot]->second;
    }
    const V* Find(const K& key) const { return const_cast<OrderedMap*>(this)->Find(key); }

    V& At(const K& key)
    {
        V* found = Find(key);
        if (!found)
            throw std::out_of_range("the map has no such key");
        return *found;
    }
    const V& At(const K& key) const { return const_cast<OrderedMap*>(this)->At(key); }

    /// The value of the key, or the fallback.
    V Get(const K& key, V fallback = V()) const
    {
        const V* found = Find(key);
        return found ? *found : std::move(fallback);
    }

    V& operator[](const K& key)
    {
        V* found = Find(key);
        return found ? *found : Insert(key, V());
    }

    void Set(const K& key, V value)
    {
        if (V* found = Find(key))
            *found = std::move(value);
        else
            Insert(key, std::move(value));
    }

    /// Adds the entry unless the key exists. Returns whether it was added.
    bool Add(const K& key, V value)
    {
        if (Has(key))
            return false;
        Insert(key, std::move(value));
        return true;
    }

    bool Remove(const K& key)
    {
        const uint32_t slot = SlotOf(key);
        if (slot == SlotIndex::none)
            return false;
        m_index.Remove(slot);
        // The slot is emptied and not erased, so the others keep their numbers. With A, B and C in
        // slots 0 to 2, removing B and adding D gives the order A, D, C.
        m_slots[slot].reset();
        return true;
    }

    void Clear() { *this = OrderedMap(); }

    std::vector<K> Keys() const
    {
        std::vector<K> keys;
        for (const Entry& entry : *this)
            keys.push_back(entry.first);
        return keys;
    }
    std::vector<V> Values() const
    {
        std::vector<V> values;
        for (const Entry& entry : *this)
            values.push_back(entry.second);
        return values;
    }

    // The order of entries doesn't count. Keys are unique, so with equal counts one direction is
    // enough.
    bool operator==(const OrderedMap& other) const
    {
        if (Count() != other.Count())
            return false;
        for (const Entry& entry : *this)
        {
            const V* found = other.Find(entry.first);
            if (!found || !(*found == entry.second))
                return false;
        }
        return true;
    }

    // Holds a slot number and no pointer to the entry, so it survives growth of the vector. A key
    // added during a loop is visited if its slot lies ahead, but not if it fills a freed slot
    // already passed.
    template<class Map, class E> class Iterator
    {
    public:
        using difference_type = std::ptrdiff_t;
        using value_type = Entry;

        Iterator(Map& map, size_t slot) : m_map(&map), m_slot(slot) { SkipFree(); }
        E& operator*() const { return *m_map->m_slots[m_slot]; }
        E* operator->() const { return &**this; }
        Iterator& operator++()
        {
            ++m_slot;
            SkipFree();
            return *this;
        }
        // Ends are compared by AtEnd and not by number: after the last of 3 slots the iterator is
        // at 3, while end() has SIZE_MAX.
        bool operator==(const Iterator& other) const { return AtEnd() ? other.AtEnd() : m_slot == other.m_slot; }

    private:
        bool AtEnd() const { return m_slot >= m_map->m_slots.size(); }
        void SkipFree()
        {
            while (!AtEnd() && !m_map->m_slots[m_slot])
                ++m_slot;
        }

        Map* m_map;
        size_t m_slot;
    };

    auto begin() { return Iterator<OrderedMap, Entry>(*this, 0); }
    auto end() { return Iterator<OrderedMap, Entry>(*this, SIZE_MAX); }
    auto begin() const { return Iterator<const OrderedMap, const Entry>(*this, 0); }
    auto end() const { return Iterator<const OrderedMap, const Entry>(*this, SIZE_MAX); }

private:
    uint32_t SlotOf(const K& key) const
    {
        uint32_t slot = m_index.First(std::hash<K>()(key));
        while (slot != SlotIndex::none && !(m_slots[slot]->first == key))
            slot = m_index.Next(slot);
        return slot;
    }

    // The key must not exist yet, or it would be in the map twice.
    V& Insert(const K& key, V value)
    {
        const uint32_t slot = m_index.NextFree();
        // If no slot is free, NextFree names the one after the last, and the vector grows by it.
        if (slot == m_slots.size())
            m_slots.emplace_back();
        m_slots[slot].emplace(key, std::move(value));
        // Add isn't told the slot: it has to take the one that NextFree named, so nothing may
        // change the index in between.
        m_index.Add(std::hash<K>()(key));
        return m_slots[slot]->second;
    }

    std::vector<std::optional<Entry>> m_slots;
    SlotIndex m_index;
};
}
