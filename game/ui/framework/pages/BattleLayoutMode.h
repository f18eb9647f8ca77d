#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Which battle interface is shown: the driver's, the spectator's, only the table of players, none, or what a driver
/// sees between his car's end and the choice of the next one.
ENGINE_ENUM(BattleLayoutMode, Normal = 0, Spectator = 1, PlayersTable = 2, Hidden = 3, Wrecked = 4)
}
