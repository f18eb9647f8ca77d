/*
 * Numbers five kinds of vehicle module from 1; 0 means none.
 */
#pragma once

#include "engine/base/Enum.h"

namespace KV
{
ENGINE_ENUM(ModuleType, None = 0, Cannon = 1, Reloader = 2, Armor = 3, Engine = 4, Tracks = 5)
}
