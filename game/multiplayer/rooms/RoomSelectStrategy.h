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

/// The clan of each player in the room; below 1 for those without.
std::vector<int> ClansIn(const engine::RoomInfo& room);
/// Returns whether two players are of this clan. That is the most that a battle takes in.
bool HasPairOf(const std::vector<int>& clans, int clan);
/// Returns whether there is a place for another member of this clan among players of these. Two of a clan fight side by
/// side, and each side has room for one such pair.
bool HasPlaceForClan(const std::vector<int>& clans, int myClan);
}
