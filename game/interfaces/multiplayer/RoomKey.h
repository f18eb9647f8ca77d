#pragma once

/// The keys of a battle room's custom properties. The values are ints unless a comment says otherwise.
namespace KV::RoomKey
{
// Shown in the lobby
inline constexpr const char* Level = "lv";   // the matchmaking group
inline constexpr const char* Map = "mp";
inline constexpr const char* Mode = "gm";
inline constexpr const char* PlaceReserve = "rp";
inline constexpr const char* BotCount = "bcn";
inline constexpr const char* CloseTime = "ct";   // seconds until the room closes
inline constexpr const char* Clans = "cl";   // int array: one clan id for each join, -1 without a clan

inline constexpr const char* Marker = "eid";
inline constexpr const char* LastMaster = "lm";
inline constexpr const char* PreviousMaster = "pm";
inline constexpr const char* Stage = "Stage";

// The bots' records, for a new master: maps by bot id, and int arrays that hold the entries of all bots in a row
inline constexpr const char* BotSelectedUnits = "bsu";
inline constexpr const char* BotUsedUnitCounts = "buuc";
inline constexpr const char* BotUsedUnits = "buu";
inline constexpr const char* BotConsumableCounts = "bscc";
inline constexpr const char* BotConsumables = "bs\u0441";   // the last letter is Cyrillic
}
