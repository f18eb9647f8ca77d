#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Navigation keys.
ENGINE_ENUM(KELKeys, Esc = 0, Center = 1, Up = 2, Down = 3, Left = 4, Right = 5)
}
