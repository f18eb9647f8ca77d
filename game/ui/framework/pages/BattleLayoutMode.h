#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What of the interface is there during a battle: everything for who drives, for who watches, the table of players
/// only, or nothing.
ENGINE_ENUM(BattleLayoutMode, Normal = 0, Spectator = 1, PlayersTable = 2, Hidden = 3)
}
