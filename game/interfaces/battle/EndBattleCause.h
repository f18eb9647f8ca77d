#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Why a battle ended for this client. The server is told the name.
ENGINE_ENUM(EndBattleCause, Timeouted = 0, Manually = 1, Inactivity = 2, ApplicationPaused = 3, AlreadyInBattle = 4,
    FinishedTutorial = 5, TeamDefeated = 6, AllTanksDestroyed = 7, BaseWasCaptured = 8, ConnectionLost = 9)
}
