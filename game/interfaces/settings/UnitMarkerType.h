#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Parts of a vehicle's marker that can be switched off.
ENGINE_ENUM(UnitMarkerType, Nick = 1, Level = 2, Flag = 3, Class = 4, HP = 5, UnitName = 6, ClanName = 7, ClanRank = 8,
    Message = 9)
}
