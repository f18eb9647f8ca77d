#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// The part of a vehicle that a shell can damage on its own.
ENGINE_ENUM(CritZoneType, None = -1, ChassisFL = 0, ChassisFR = 1, ChassisRL = 2, ChassisRR = 3, Tower = 4,
    Reloader = 5, Engine = 6)
}
