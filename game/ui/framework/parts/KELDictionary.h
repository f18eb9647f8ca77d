/*
 * Maps keys to values by chained hashing over parallel arrays: a bucket holds the first slot of a
 * chain, m_next links the rest, and one slot number indexes hash codes, keys and values alike.
 * Lookups go through FindIndex; additions and overwrites go through Insert, which takes a freed
 * slot before a fresh one and grows the arrays when neither is left. Removed slots stay below
 * m_count with a negative hash code, so walks over the slots have to skip them. Changes raise
 * m_version, which makes enumerators created earlier throw.
 */
#pragma once

#include "engine/resources/Fields.h"
#include "game/ui/framework/parts/PrimeHelper.h"

#include <stdexcept>

namespace KV
{
/// A hash map stored in flat arrays, so that templates and assets can serialise it unchanged. It iterates in insertion
/// order, except that a new key reuses the slot of a removed one.
template<class TKey, class TValue, class Hash = std::hash<TKey>, class Equal = std::equal_to<TKey>> class KELDictionary
{
public:
    using Pair = std::pair<TKey, TValue>;
    class Enumerator;

    // A capacity of 0 still allocates three slots, because GetPrime rounds it up to the smallest
    // prime in its table.
    explicit KELDictionary(int capacity = 0)
    {
        if (capacity < 0)
            throw std::out_of_range("capacity");
        Initialize(capacity);
    }
    // Without the constraint, an argument such as a size_t would match this template better than
    // the capacity constructor.
    template<class Map>
    requires requires(const Map& map) { map.begin()->first; }
    explicit KELDictionary(const Map& source) : KELDictionary(int(std::distance(source.begin(), source.end())))
    {
        for (const auto& [key, value] : source)
            Add(key, value);
    }

    // Freed slots are still part of m_count, so they are taken off: five slots of which two are
    // free give 3.
    int Count() const { return m_count - m_freeCount; }
    int Capacity() const { return int(m_buckets.size()); }
    bool IsReadOnly() const { return false; }
    bool ContainsKey(const TKey& key) const { return FindIndex(key) >= 0; }
    bool ContainsValue(const TValue& value) const
    {
        for (int i = 0; i < m_count; ++i)
            if (IsLive(i) && m_values[i] == value)
                return true;
        return false;
    }
    bool Contains(const Pair& pair) const
    {
        int place = FindIndex(pair.first);
        return place >= 0 && m_values[place] == pair.second;
    }

    // Unlike std::unordered_map, reading a missing key throws and adds nothing.
    const TValue& operator[](const TKey& key) const
    {
        int place = FindIndex(key);
        if (place < 0)
            throw std::out_of_range(TextOf(key));
        return m_values[place];
    }
    TValue Get(const TKey& key, TValue fallback) const
    {
        int place = FindIndex(key);
        return place < 0 ? std::move(fallback) : m_values[place];
    }
    std::optional<TValue> TryGetValue(const TKey& key) const
    {
        int place = FindIndex(key);
        return place < 0 ? std::nullopt : std::optional<TValue>(m_values[place]);
    }

    void Set(const TKey& key, TValue value) { Insert(key, std::move(value), false); }
    void Add(const TKey& key, TValue value) { Insert(key, std::move(value), true); }   // throws for an existing key
    void Add(const Pair& pair) { Add(pair.first, pair.second); }
    bool Remove(const TKey& key);
    bool Remove(const Pair& pair) { return Remove(pair.first); }   // the value is not compared
    void Clear();

    std::vector<TKey> Keys() const { return Live(m_keys); }
    std::vector<TValue> Values() const { return Live(m_values); }
    void CopyTo(std::vector<Pair>& array, int index) const;
    std::unordered_map<TKey, TValue, Hash, Equal> AsDictionary() const;
    Enumerator GetEnumerator() const { return Enumerator(*this); }

    void Fields(engine::FieldList& fields)
    {
        // Hash codes and chains are stored as they are, so lookups in loaded data need Hash to
        // give the same values as when the data was written.
        fields("buckets", m_buckets)("hashCodes", m_hashCodes)("next", m_next)("count", m_count)("version", m_version);
        fields("freeList", m_freeList)("freeCount", m_freeCount)("keys", m_keys)("values", m_values);
    }

private:
    static constexpr int none = -1;

    // Clearing the sign bit keeps the hash at 0 or above, which leaves negative codes free to mark
    // empty slots and keeps the modulo a valid bucket index.
    static int HashOf(const TKey& key) { return int(Hash()(key) & 0x7fffffff); }
    static std::string TextOf(const TKey& key) { return engine::detail::TextOfAny(key); }
    bool IsLive(int place) const { return m_hashCodes[place] >= 0; }
    int& BucketOf(int64_t hash) { return m_buckets[hash % int(m_buckets.size())]; }
    void Initialize(int capacity);
    int FindIndex(const TKey& key) const;
    void Insert(const TKey& key, TValue value, bool add);
    int TakePlace();
    void Resize(int size);
    template<class T> std::vector<T> Live(const std::vector<T>& array) const;

    std::vector<int> m_buckets;   // the first slot of each chain
    std::vector<int64_t> m_hashCodes;   // by slot; negative for a free slot
    std::vector<int> m_next;   // the next slot in the chain or in the free list
    std::vector<TKey> m_keys;
    std::vector<TValue> m_values;
    int m_count = 0;   // slots in use or in the free list
    int m_freeList = none;
    int m_freeCount = 0;
    int m_version = 0;   // counts changes, to invalidate enumerators
};

/// Iterates over the entries. It throws when the dictionary has changed in the meantime.
template<class TKey, class TValue, class Hash, class Equal> class KELDictionary<TKey, TValue, Hash, Equal>::Enumerator
{
public:
    // Keeps a reference, so the dictionary has to outlive its enumerator.
    explicit Enumerator(const KELDictionary& dictionary) : m_dictionary(dictionary), m_version(dictionary.m_version) {}

    const Pair& Current() const { return m_current; }
    // Skips free slots and copies the next live pair into m_current. At the end it leaves a
    // default pair there and returns false, and the index stays put, so further calls give the
    // same result.
    bool MoveNext()
    {
        CheckVersion();
        while (m_index < m_dictionary.m_count && !m_dictionary.IsLive(m_index))
            ++m_index;
        bool isThere = m_index < m_dictionary.m_count;
        m_current = isThere ? Pair(m_dictionary.m_keys[m_index], m_dictionary.m_values[m_index]) : Pair();
        m_index += isThere;
        return isThere;
    }
    void Reset()
    {
        CheckVersion();
        m_index = 0;
        m_current = {};
    }

private:
    void CheckVersion() const
    {
        if (m_version != m_dictionary.m_version)
            throw std::logic_error("Enumerator version " + std::to_string(m_version) + " != Dictionary version " +
                std::to_string(m_dictionary.m_version));
    }

    const KELDictionary& m_dictionary;
    int m_version;
    int m_index = 0;
    Pair m_current;
};

// Empties all buckets but only extends the slot arrays, so that Resize can leave the entries where
// they are and just relink them. The size is rounded up to a prime: a capacity of 10 gives 11.
template<class TKey, class TValue, class Hash, class Equal>
void KELDictionary<TKey, TValue, Hash, Equal>::Initialize(int capacity)
{
    int size = PrimeHelper::GetPrime(capacity);
    m_buckets.assign(size, none);
    m_hashCodes.resize(size, none);
    m_next.resize(size, none);
    m_keys.resize(size);
    m_values.resize(size);
}

template<class TKey, class TValue, class Hash, class Equal>
int KELDictionary<TKey, TValue, Hash, Equal>::FindIndex(const TKey& key) const
{
    // Without buckets the modulo below would divide by zero. The constructors create some, but
    // Fields may bring in empty arrays.
    if (m_buckets.empty())
        return none;
    int hash = HashOf(key);
    // The hash codes are compared first, so Equal runs only for keys whose full hash matches, not
    // for each key that shares the bucket.
    for (int place = m_buckets[hash % int(m_buckets.size())]; place >= 0; place = m_next[place])
        if (m_hashCodes[place] == hash && Equal()(m_keys[place], key))
            return place;
    return none;
}

// An existing key keeps its slot and just gets the new value. With add set it throws instead,
// before anything has changed.
template<class TKey, class TValue, class Hash, class Equal>
void KELDictionary<TKey, TValue, Hash, Equal>::Insert(const TKey& key, TValue value, bool add)
{
    int place = FindIndex(key);
    if (place >= 0 && add)
        throw std::invalid_argument("Key already exists: " + TextOf(key));
    if (place < 0)
    {
        // This may resize the buckets, so the bucket for the key must not be looked up before it.
        place = TakePlace();
        int hash = HashOf(key);
        m_hashCodes[place] = hash;
        m_keys[place] = key;
        // The new slot becomes the head of its chain and links to the former head.
        m_next[place] = std::exchange(BucketOf(hash), place);
    }
    m_values[place] = std::move(value);
    // Overwriting a value counts as a change too, so a Set during an enumeration makes the next
    // MoveNext throw.
    ++m_version;
}

template<class TKey, class TValue, class Hash, class Equal> int KELDictionary<TKey, TValue, Hash, Equal>::TakePlace()
{
    if (m_freeCount > 0)
    {
        --m_freeCount;
        // Pops the head of the free list, the slot removed last: with a list 4 -> 2 it returns 4
        // and leaves 2 as the head.
        return std::exchange(m_freeList, m_next[m_freeList]);
    }
    // A full map of 3 slots grows to GetPrime(6) = 7. One without buckets gets the smallest size,
    // 3.
    if (m_count == int(m_buckets.size()))
        Resize(m_count == 0 ? 0 : PrimeHelper::ExpandPrime(m_count));
    return m_count++;
}

/// Grows the arrays and rehashes. Called only when no slot is free.
template<class TKey, class TValue, class Hash, class Equal>
void KELDictionary<TKey, TValue, Hash, Equal>::Resize(int size)
{
    Initialize(size);
    // No slot is free here, so no negative hash code can reach BucketOf. Entries keep their slots,
    // and thus their order; only the chains are rebuilt.
    for (int place = 0; place < m_count; ++place)
        m_next[place] = std::exchange(BucketOf(m_hashCodes[place]), place);
}

template<class TKey, class TValue, class Hash, class Equal>
bool KELDictionary<TKey, TValue, Hash, Equal>::Remove(const TKey& key)
{
    int removed = FindIndex(key);
    if (removed < 0)
        return false;
    // The link points at whichever number refers to the slot, a bucket or an entry of m_next, so
    // the head of a chain needs no special case. Removing 3 from 5 -> 3 -> 1 sets m_next[5] to 1.
    int* link = &BucketOf(m_hashCodes[removed]);
    while (*link != removed)
        link = &m_next[*link];
    *link = m_next[removed];
    m_hashCodes[removed] = none;
    // Default values release what the old key and value held, such as the memory of strings.
    m_keys[removed] = TKey();
    m_values[removed] = TValue();
    // From here on m_next links the free list, so the slot must already be out of its chain.
    m_next[removed] = std::exchange(m_freeList, removed);
    ++m_freeCount;
    ++m_version;
    return true;
}

template<class TKey, class TValue, class Hash, class Equal> void KELDictionary<TKey, TValue, Hash, Equal>::Clear()
{
    // Freed slots count here as well, so a map whose entries were all removed one by one is still
    // reset and fills its slots from 0 again.
    if (m_count == 0)
        return;
    int version = m_version;
    int capacity = Capacity();
    *this = KELDictionary(capacity);
    // The fresh map starts at version 0. Going on from the old number keeps an earlier enumerator
    // from matching it by chance.
    m_version = version + 1;
}

// Copies in slot order, so the results of Keys and Values correspond position by position.
template<class TKey, class TValue, class Hash, class Equal>
template<class T>
std::vector<T> KELDictionary<TKey, TValue, Hash, Equal>::Live(const std::vector<T>& array) const
{
    std::vector<T> live;
    for (int i = 0; i < m_count; ++i)
        if (IsLive(i))
            live.push_back(array[i]);
    return live;
}

// Overwrites existing elements and never extends the array. Both checks come before the first
// write, so a failed call leaves the array as it was. An array of 5 with index 3 has room for two
// entries; a third makes it throw.
template<class TKey, class TValue, class Hash, class Equal>
void KELDictionary<TKey, TValue, Hash, Equal>::CopyTo(std::vector<Pair>& array, int index) const
{
    int length = int(array.size());
    if (index < 0 || index > length)
        throw std::out_of_range("index = " + std::to_string(index) + " array.Length = " + std::to_string(length));
    if (length - index < Count())
        throw std::invalid_argument("The number of elements in the dictionary (" + std::to_string(Count()) +
            ") is greater than the available space from index to the end of the destination array " +
            std::to_string(length) + ".");
    for (int i = 0; i < m_count; ++i)
        if (IsLive(i))
            array[index++] = {m_keys[i], m_values[i]};
}

template<class TKey, class TValue, class Hash, class Equal>
std::unordered_map<TKey, TValue, Hash, Equal> KELDictionary<TKey, TValue, Hash, Equal>::AsDictionary() const
{
    std::unordered_map<TKey, TValue, Hash, Equal> map;
    for (int i = 0; i < m_count; ++i)
        if (IsLive(i))
            map.emplace(m_keys[i], m_values[i]);
    return map;
}
}
