#pragma once

#include "engine/base/objects/Object.h"

namespace Matchmaking
{
/// The number of a room's players from one country. It travels as the room codec's custom type 'R'.
struct RoomCountryInfo final : engine::Object
{
    RoomCountryInfo() = default;
    RoomCountryInfo(std::string countryName, int players) : countryName(std::move(countryName)), players(players) {}
    RoomCountryInfo(const RoomCountryInfo& other, int playerCountDelta)
        : RoomCountryInfo(other.countryName, other.players + playerCountDelta)
    {
    }

    std::string countryName;   // at most two bytes travel
    int players = 0;

    bool IsShared() const { return countryName.empty(); }
    std::string ToString() const;

    static std::vector<uint8_t> Serialize(const RoomCountryInfo& info);
    static engine::Ref<RoomCountryInfo> Deserialize(std::span<const uint8_t> bytes);   // none for bad bytes
};
}
