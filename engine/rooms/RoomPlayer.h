#pragma once

#include "engine/base/Value.h"

namespace engine
{
/// A member of a room with its name and properties.
struct RoomPlayer final : Object
{
    int actor = -1;   // its number in the room, never used again there; -1 before the first room
    std::string name;
    ValueMap properties;
};
}
