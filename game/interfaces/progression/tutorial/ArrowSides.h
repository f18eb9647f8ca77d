#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Side of the highlighted control on which the coach's arrow stands.
ENGINE_ENUM(ArrowSides, Left = 0, Right = 1, Top = 2, Bottom = 3)
}
