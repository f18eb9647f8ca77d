/*
 * Packs a country's number of players into a record of ten bytes and reads it back. Both
 * directions must handle the fields in the same order, the big-endian count before the text.
 */
#include "game/interfaces/multiplayer/RoomCountryInfo.h"

#include "engine/base/Format.h"
#include "game/multiplayer/events/WireBytes.h"

using namespace engine;

namespace Matchmaking
{
namespace
{
constexpr size_t countryCodeSize = 2;
constexpr size_t countryRecordSize = 10;
}

std::string RoomCountryInfo::ToString() const
{
    return Format("RoomCountryInfo (country='{0}', players={1})", countryName, players);
}

std::vector<uint8_t> RoomCountryInfo::Serialize(const RoomCountryInfo& info)
{
    KV::WireWriter to;
    to.Put(info.players, std::endian::big);
    to.PutText(info.countryName.substr(0, countryCodeSize));
    std::vector<uint8_t> bytes = to.Take();
    // Pads with zeros, since Deserialize refuses any other length.
    bytes.resize(countryRecordSize);
    return bytes;
}

Ref<RoomCountryInfo> RoomCountryInfo::Deserialize(std::span<const uint8_t> bytes)
{
    // The reader is asked only once, after both reads, whether one of them failed.
    KV::WireReader from(bytes);
    int players = from.Take<int>(std::endian::big);
    std::string countryName = from.TakeText();
    return from.IsBad() || bytes.size() != countryRecordSize ? nullptr : New<RoomCountryInfo>(countryName, players);
}
}
