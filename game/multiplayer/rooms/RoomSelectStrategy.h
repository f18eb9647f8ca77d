#pragma once

#include "engine/rooms/Room.h"

namespace KV::NET
{
using RoomCandidates = std::vector<const engine::RoomInfo*>;

/// Picks one of the rooms that a player may enter, or none. `myClan` is 0 for a player without a clan.
using RoomSelectStrategy = const engine::RoomInfo* (*)(const RoomCandidates& rooms, int myClan);

/// Prefers a room where a clanmate waits, and skips those that have no place for his clan.
const engine::RoomInfo* ClanStrategy(const RoomCandidates& rooms, int myClan);
/// Ignores clans.
const engine::RoomInfo* GetFirstOne(const RoomCandidates& rooms, int myClan);

/// Returns whether the room has a place for another member of this clan. Each side has room for one clan.
bool IsRoomSuitable(const engine::RoomInfo& room, int myClan);
}
