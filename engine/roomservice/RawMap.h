#pragma once

#include "engine/roomservice/RoomCodec.h"

namespace engine
{
/// A map whose keys and values stay encoded, since the room service doesn't need to decode them.
class RawMap
{
public:
    RawMap() = default;
    /// Marks the reader as bad unless it holds a map of at most `mostEntries` entries.
    RawMap(FrameReader& from, size_t mostEntries);

    const std::string* Find(std::string_view key) const;
    void Set(std::string_view key, std::string_view value);
    /// Merges the changes. An empty value removes its key.
    void Change(const RawMap& changes);
    /// The present values of the other's keys, none for missing ones.
    RawMap ValuesOf(const RawMap& other) const;
    /// The entries whose keys are in this list.
    RawMap Only(const std::vector<std::string>& keys) const;
    bool HoldsAllOf(const RawMap& other) const;
    size_t Bytes() const;
    struct Size
    {
        size_t entries, bytes;
    };
    /// The size that it would have after these changes.
    Size SizeAfter(const RawMap& changes) const;
    void Write(FrameWriter& to) const;

private:
    std::vector<std::pair<std::string, std::string>> m_entries;
};

/// Reads a list of texts without decoding them.
std::vector<std::string> ReadRawTexts(FrameReader& from, size_t mostEntries);
}
