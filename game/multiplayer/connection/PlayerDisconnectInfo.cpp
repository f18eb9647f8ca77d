/*
 * Converts a player's disconnect record to and from 12 big-endian bytes: an int, a float and an
 * int, in the same order both ways.
 */
#include "game/interfaces/multiplayer/PlayerDisconnectInfo.h"

#include "game/multiplayer/events/WireBytes.h"

using namespace engine;

namespace KV::Disconnect
{
std::vector<uint8_t> PlayerDisconnectInfo::Serialize(const PlayerDisconnectInfo& info)
{
    WireWriter to;
    to.Put(info.InnerId, std::endian::big);
    to.Put(info.ReconnectTill, std::endian::big);
    to.Put(info.TeamId, std::endian::big);
    return to.Take();
}

Ref<PlayerDisconnectInfo> PlayerDisconnectInfo::Deserialize(std::span<const uint8_t> bytes)
{
    WireReader from(bytes);
    int innerId = from.Take<int>(std::endian::big);
    float reconnectTill = from.Take<float>(std::endian::big);
    int teamId = from.Take<int>(std::endian::big);
    // A failed read is noticed here, after all three fields, and gives null instead of a partly
    // filled record.
    return from.IsBad() ? nullptr : New<PlayerDisconnectInfo>(innerId, reconnectTill, teamId);
}
}
