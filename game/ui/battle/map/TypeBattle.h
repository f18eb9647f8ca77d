#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Which bases a battle has.
ENGINE_ENUM(TypeBattle, None = 0, NeutralBase = 1, TwoBase = 2, ThreeBases = 3)
}
