/*
 * Numbers clan ranks downwards, Commander 1 to Soldier 4; None sorts before them.
 */
#pragma once

#include "engine/base/Enum.h"

namespace KV
{
ENGINE_ENUM(ClanRank, None = 0, Commander = 1, DepCommander = 2, Officer = 3, Soldier = 4)
}
