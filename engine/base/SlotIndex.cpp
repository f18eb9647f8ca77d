#include "engine/base/SlotIndex.h"

#include <algorithm>
#include <utility>

namespace engine
{
uint32_t SlotIndex::First(size_t hash) const
{
    return m_buckets.empty() ? none : Match(m_buckets[BucketOf(hash)], hash);
}

uint32_t SlotIndex::Next(uint32_t slot) const { return Match(m_slots[slot].next, m_slots[slot].hash); }

void SlotIndex::Add(size_t hash)
{
    if (m_count == m_buckets.size())
        Grow();
    const uint32_t slot = NextFree();
    if (slot == m_slots.size())
        m_slots.emplace_back();
    else
        m_free = m_slots[slot].next;
    uint32_t& first = m_buckets[BucketOf(hash)];
    m_slots[slot] = {hash, first};
    first = slot;
    ++m_count;
}

void SlotIndex::Remove(uint32_t slot)
{
    uint32_t* link = &m_buckets[BucketOf(m_slots[slot].hash)];
    while (*link != slot)
        link = &m_slots[*link].next;
    *link = m_slots[slot].next;
    m_slots[slot].next = m_free;
    m_free = slot;
    --m_count;
}

size_t SlotIndex::BucketOf(size_t hash) const
{
    constexpr uint64_t golden = 0x9E3779B97F4A7C15;   // spreads hashes that differ in few bits, such as small numbers
    return (uint64_t(hash) * golden >> 32) & (m_buckets.size() - 1);
}

uint32_t SlotIndex::Match(uint32_t slot, size_t hash) const
{
    while (slot != none && m_slots[slot].hash != hash)
        slot = m_slots[slot].next;
    return slot;
}

/// Doubles the buckets. No slot is free then, since there are as many slots in use as buckets.
void SlotIndex::Grow()
{
    constexpr size_t fewest = 4;
    m_buckets.assign(std::max(fewest, m_buckets.size() * 2), none);
    for (uint32_t slot = 0; slot < m_slots.size(); ++slot)
    {
        uint32_t& first = m_buckets[BucketOf(m_slots[slot].hash)];
        m_slots[slot].next = std::exchange(first, slot);
    }
}
}
