#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What the player is told about why the battle has ended. The texts are named "UI_EndBattle_" and the name.
ENGINE_ENUM(EndReason, None = 0, NoEnemiesLeft = 1, NoFriendsLeft = 2, Damage = 3, Left = 4, BrokenOff = 5)
}
