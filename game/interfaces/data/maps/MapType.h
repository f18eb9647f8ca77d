/*
 * Sorts scenes by kind, with 0 for no kind.
 */
#pragma once

#include "engine/base/Enum.h"

namespace KV
{
ENGINE_ENUM(MapType, None = 0, Loader = 1, Hangar = 2, Battle = 3, Tutorial = 4)
}
