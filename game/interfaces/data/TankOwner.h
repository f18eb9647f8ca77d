#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Side of a vehicle in the research tree. Other numbers than the named one are valid.
ENGINE_ENUM(TankOwner, Side1 = 0)
}
