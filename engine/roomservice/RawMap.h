#pragma once

#include "engine/roomservice/RoomCodec.h"

namespace engine
{
/// A map of the codec whose keys and values stay as they travelled: the room service has no need to understand them.
class RawMap
{
public:
    RawMap() = default;
    /// Anything but a map of at most so many entries makes the reader bad.
    RawMap(FrameReader& from, size_t mostEntries);

    const std::vector<std::pair<std::string, std::string>>& Entries() const { return m_entries; }
    const std::string* Find(std::string_view key) const;
    void Set(std::string_view key, std::string_view value);
    /// Keys with none as value go, others stay.
    void Change(const RawMap& changes);
    /// The present values of the other's keys, none for missing ones.
    RawMap ValuesOf(const RawMap& other) const;
    bool HoldsAllOf(const RawMap& other) const;
    size_t Bytes() const;
    void Write(FrameWriter& to) const;

private:
    std::vector<std::pair<std::string, std::string>> m_entries;
};

/// A list of texts, each as it travelled.
std::vector<std::string> ReadRawTexts(FrameReader& from, size_t mostEntries);
}
