#pragma once

#include <cstddef>
#include <string>

namespace engine
{
struct RoomLimits
{
    int highestActor = 2'000'000;   // a room that has given it out takes nobody any more
    size_t connections = 500;
    size_t rooms = 200;
    size_t propertyKeys = 64;   // of a room
    size_t propertyBytes = 16 * 1024;
    size_t playerBytes = 2 * 1024;   // what a member says of itself
    size_t kept = 1000;   // objects and events of a room
    int framesPerSecond = 1000;   // of a member, as mean over 5 seconds
    int bytesPerSecond = 256 * 1024;
    size_t unsent = 1024 * 1024;   // bytes that may wait for a member
};

/// What a client did that none may do. It loses its link.
struct RuleBroken
{
    std::string why;
};
}
