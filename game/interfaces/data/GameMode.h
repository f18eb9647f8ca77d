/*
 * Lists battle modes; Unknown is zero, the state before one is set.
 */
#pragma once

#include "engine/base/Enum.h"

namespace KV
{
ENGINE_ENUM(GameMode, Unknown = 0, Deathmatch = 1, Team = 2)
}
