#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Commands of the console. There are none yet; a number typed there is sent as it is.
ENGINE_ENUM(Cheat, None = 0)
}
