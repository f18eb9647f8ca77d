#pragma once

#include "engine/roomservice/RoomCause.h"

#include <cstddef>
#include <string>

namespace engine
{
/// Everything that a client of the room service controls has a limit here. The limits of a room's members are chosen so
/// that whatever a newcomer is told fits into a frame and into `unsent`.
struct RoomLimits
{
    int highestActor = 2'000'000;   // a room that has assigned this number accepts no more members
    size_t connections = 3000;
    size_t connectionsPerAddress = 64;   // not counted for this machine, where a proxy may stand for many
    size_t rooms = 1000;
    size_t members = 20;   // of a room; a higher maximum is lowered to it
    size_t lobbyNameBytes = 256;   // application id and version
    size_t listingBytes = 512;   // a room whose lobby properties are larger is listed without them
    size_t propertyKeys = 64;   // of a room; also of any map or list of keys that the service reads
    size_t propertyBytes = 16 * 1024;
    size_t playerBytes = 2 * 1024;   // a member's name and properties
    /// Seconds in which a member must spawn an object. A game spawns its player at once, and those who look for a room
    /// must see the free seat long before the room closes.
    double spawnTime = 15;
    /// The same when somebody waits for the seat. A game may hang for some seconds while it enters.
    double wantedSpawnTime = 5;
    /// Seconds after which a member who has spawned an object counts as a player. Somebody may fill a room for moments,
    /// to keep friends apart.
    double visitTime = 2;
    /// Objects and events that the room caches for a member in all its time there, and at once for all who have left.
    /// In the largest room a master creates 19 bots, each with three lives, and its own cars: about 90.
    size_t kept = 200;
    size_t keptBytes = 24 * 1024;
    /// A client's share of the service. What it sends beyond that waits. In a battle's busiest second a player's car
    /// takes 4 KiB and a bot 3. So a line of 1 Mbit/s carries whatever the others in a room of ten may send.
    int bytesPerSecond = 8 * 1024;
    int masterBytesPerPlace = 4 * 1024;   // a second, which a master gets for each place of its room: it runs the bots
    int frameBytes = 64;   // that a frame counts beside its own
    int searchedBytesPerSecond = 512 * 1024;   // in the events that are cached for the client
    double burst = 4;   // seconds' worth of the share that may come at once, as after a pause of the line
    size_t unsent = 1024 * 1024;   // bytes that may wait for a member
    size_t buffered = 48 << 20;   // bytes in the buffers of all links together
};

/// Thrown when a client violates the protocol or a limit. The client is disconnected.
struct RuleBroken
{
    std::string why;
    RoomCause cause = RoomCause::DisconnectByServerLogic;
};
}
