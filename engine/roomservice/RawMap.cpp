/*
 * Holds a map's keys and values as the encoded bytes they came in, so that looking up, merging and
 * forwarding are plain comparisons and copies of bytes. Reading cuts one whole value out of the
 * frame, walks it with a reader of its own and passes any failure back to the frame's reader. Set
 * keeps each key unique, and the merging and size methods rely on that. In a set of changes, an
 * encoded none stands for removal.
 */
#include "engine/roomservice/RawMap.h"

namespace engine
{
namespace
{
// None has no payload, so its type byte is the whole encoded value.
const std::string rawNone(1, char(ValueCode::None));

int Open(FrameReader& value, ValueCode code, size_t mostEntries)
{
    int count = value.Open(code);
    // The count is returned even when it is too high. The callers' loops end because the reader is
    // bad.
    if (size_t(count) > mostEntries)
        value.Refuse();
    return count;
}

/// Reads the next value, which must be of one of these types, without decoding it.
std::string_view ReadRaw(FrameReader& from, std::initializer_list<ValueCode> types)
{
    std::string_view value = from.RawValue();
    // A failed read gives an empty view, which has no type byte to look at.
    if (value.empty() || std::ranges::find(types, ValueCode(value[0])) == types.end())
        from.Refuse();
    return value;
}
}

RawMap::RawMap(FrameReader& from, size_t mostEntries)
{
    FrameReader value(from.RawValue());
    for (int left = Open(value, ValueCode::Map, mostEntries); left > 0 && !value.IsBad(); --left)
    {
        std::string_view key = ReadRaw(value, {ValueCode::Int, ValueCode::Text});
        // If a key comes twice, the later value replaces the earlier one.
        Set(key, value.RawValue());
    }
    if (value.IsBad())
        from.Refuse();
}

const std::string* RawMap::Find(std::string_view key) const
{
    for (const auto& [known, value] : m_entries)
        if (known == key)
            return &value;
    return nullptr;
}

void RawMap::Set(std::string_view key, std::string_view value)
{
    if (const std::string* known = Find(key))
        *const_cast<std::string*>(known) = value;
    else
        m_entries.emplace_back(key, value);
}

void RawMap::Change(const RawMap& changes)
{
    for (const auto& [key, value] : changes.m_entries)
        if (value == rawNone)
            std::erase_if(m_entries, [&](const auto& entry) { return entry.first == key; });
        else
            Set(key, value);
}

RawMap RawMap::ValuesOf(const RawMap& other) const
{
    RawMap values;
    for (const auto& [key, value] : other.m_entries)
    {
        const std::string* present = Find(key);
        // The none makes the result an undo: for {a:1} and changes {a:2, b:3} it is {a:1, b:none},
        // and Change with that restores a and removes b.
        values.Set(key, present ? *present : rawNone);
    }
    return values;
}

RawMap RawMap::Only(const std::vector<std::string>& keys) const
{
    RawMap chosen;
    std::ranges::copy_if(m_entries, std::back_inserter(chosen.m_entries),
        [&](const auto& entry) { return std::ranges::find(keys, entry.first) != keys.end(); });
    return chosen;
}

bool RawMap::HoldsAllOf(const RawMap& other) const
{
    return std::ranges::all_of(other.m_entries, [&](const auto& entry) {
        // A missing key fails the test even if the other map holds none for it.
        const std::string* value = Find(entry.first);
        return value && *value == entry.second;
    });
}

size_t RawMap::Bytes() const
{
    size_t bytes = 0;
    for (const auto& [key, value] : m_entries)
        bytes += key.size() + value.size();
    return bytes;
}

RawMap::Size RawMap::SizeAfter(const RawMap& changes) const
{
    Size size{m_entries.size(), Bytes()};
    for (const auto& [key, value] : changes.m_entries)
    {
        // Takes the old entry out before the new one is counted. With 2 entries of 10 bytes each,
        // replacing a 5-byte value with one of 6 goes from {2, 20} over {1, 10} to {2, 21}.
        if (const std::string* present = Find(key))
            size = {size.entries - 1, size.bytes - key.size() - present->size()};
        if (value != rawNone)
            size = {size.entries + 1, size.bytes + key.size() + value.size()};
    }
    return size;
}

void RawMap::Write(FrameWriter& to) const
{
    to.Code(ValueCode::Map);
    to.Short(uint16_t(m_entries.size()));
    for (const auto& [key, value] : m_entries)
    {
        to.Raw(key);
        to.Raw(value);
    }
}

std::vector<std::string> ReadRawTexts(FrameReader& from, size_t mostEntries)
{
    std::vector<std::string> texts;
    FrameReader value(from.RawValue());
    for (int left = Open(value, ValueCode::List, mostEntries); left > 0 && !value.IsBad(); --left)
        texts.emplace_back(ReadRaw(value, {ValueCode::Text}));
    if (value.IsBad())
        from.Refuse();
    return texts;
}
}
