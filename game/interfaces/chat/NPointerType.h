#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// The hangar control that a pointer notification points at.
ENGINE_ENUM(NPointerType, Decal = 0, Gear = 1, Camouflage = 2, Ammunition = 3, Equipment = 4, Chat = 5, Rating = 6)
}
