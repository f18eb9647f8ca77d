#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Why the vehicle selection window is shown.
ENGINE_ENUM(
    WindowShowCause, None = 0, UnitSelection = 1, UserInput = 2, BattleEnd = 3, ExitWaiting = 4, UnitSelectionFirst = 5)
}
