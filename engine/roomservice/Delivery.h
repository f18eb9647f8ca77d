#pragma once

#include <cstdint>

namespace engine
{
/// Which members of a room get an event.
enum class Receivers : uint8_t
{
    Others = 0,
    All = 1,   // the sender too, through the service
    Master = 2,
    One = 3,
};

/// Whether the service caches an event for members who enter later.
enum class Kept : uint8_t
{
    No = 0,
    WhileSenderStays = 1,   // replayed to everybody who enters later
    AsLongAsRoom = 2,   // the same; master only
    Remove = 3,   // not delivered; removes the cached events whose map contains every pair of this one
};
}
