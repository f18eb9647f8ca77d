#pragma once

#include <cstdint>

namespace engine
{
// The first byte of each frame is its kind. The fields that follow it are listed beside each kind.

constexpr uint8_t roomProtocol = 3;

enum class ToService : uint8_t
{
    Hello = 1,   // protocol, application id, version, HMAC-SHA-512 of the challenge
    Ping,   // stamp
    Create,   // maximum, flags, properties, lobby keys, player's name and properties
    Join,   // room, player's name and properties
    Set,   // flags to change, flags, properties
    Event,   // code, receivers, actor, kept, content
    Spawn,   // view, path, position, rotation, values
    Call,   // view, name, values
    States,   // time, count, for each: view, list of lists
    PassMaster   // actor
};

enum class ToClient : uint8_t
{
    Welcome = 1,   // time
    Pong,   // stamp, time
    Rooms,   // whether to tell the listeners, changed rooms, names gone
    Entered,   // created, room, own actor, master, maximum, flags, properties, members
    Refused,   // code, text
    Member,   // actor, name, properties
    Left,   // actor, master
    Master,   // actor
    Set,   // writer, flags, properties; the writer gets exactly one for each of its writes
    Event,   // these four: sender, replay, then as sent
    Spawn,
    Call,
    States,
    Closed,   // cause
    Challenge,   // random text; the first frame
};

enum RoomFlags : uint8_t
{
    OpenFlag = 1,
    VisibleFlag = 2,
};

/// Why a room can't be entered or created.
enum class Refusal : uint16_t
{
    NoSuchRoom = 1,
    Closed = 2,
    Full = 3,
    TooManyRooms = 4,
    NewRooms = 5,   // the client must look at them first
};

/// View ids below this belong to the room. Any other belongs to the actor id / viewsOfEach.
constexpr int viewsOfEach = 1000;
}
