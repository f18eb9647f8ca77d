/*
 * The outcomes of a battle; a zero-initialised value means None.
 */
#pragma once

#include "engine/base/Enum.h"

namespace KV
{
ENGINE_ENUM(BattleResult, None = 0, Draw = 1, Victory = 2, Defeat = 3)
}
