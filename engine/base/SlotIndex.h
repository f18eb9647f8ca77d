#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

namespace engine
{
/// The hash table of an OrderedMap. It knows the hash of each slot and leaves the keys to the map, so that all maps
/// share its code.
class SlotIndex
{
public:
    static constexpr uint32_t none = UINT32_MAX;

    size_t Count() const { return m_count; }
    /// Returns the first slot with this hash, or none. Different keys can have the same.
    uint32_t First(size_t hash) const;
    /// Returns the next slot with the same hash, or none.
    uint32_t Next(uint32_t slot) const;

    /// Returns the slot that the next Add takes: the one that was freed last, else a new one at the end.
    uint32_t NextFree() const { return m_free == none ? uint32_t(m_slots.size()) : m_free; }
    void Add(size_t hash);
    void Remove(uint32_t slot);

private:
    struct Slot
    {
        size_t hash;
        uint32_t next;   // in its bucket; of a free slot the one that was freed before it
    };
    size_t BucketOf(size_t hash) const;
    uint32_t Match(uint32_t slot, size_t hash) const;
    void Grow();

    std::vector<Slot> m_slots;
    std::vector<uint32_t> m_buckets;   // the first slot of each; their number is a power of two
    uint32_t m_free = none;
    size_t m_count = 0;
};
}
