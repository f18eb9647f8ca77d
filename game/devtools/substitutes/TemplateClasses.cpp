// The substitutes that templates name and that have no source of their own.
#include "engine/base/objects/Creatable.h"
#include "game/devtools/substitutes/TDDCollidersContainer.h"
#include "game/devtools/substitutes/TDDDevelopmentData.h"
#include "game/devtools/substitutes/TDDGameData.h"
#include "game/devtools/substitutes/TDDOptions.h"
#include "game/devtools/substitutes/TDDRealtimeConsole.h"
#include "game/devtools/substitutes/TDDSounds.h"
#include "game/devtools/substitutes/TDDStatistics.h"
#include "game/devtools/substitutes/TDDTeamManager.h"

namespace KV
{
// Expands ENGINE_CLASS inside namespace KV for eight substitute classes, from the colliders
// container to the team manager, so that this one source stands for all of them and each gets its
// expansion in a single place.
ENGINE_CLASS(TDDCollidersContainer)
ENGINE_CLASS(TDDDevelopmentData)
ENGINE_CLASS(TDDGameData)
ENGINE_CLASS(TDDOptions)
ENGINE_CLASS(TDDRealtimeConsole)
ENGINE_CLASS(TDDSounds)
ENGINE_CLASS(TDDStatistics)
ENGINE_CLASS(TDDTeamManager)
}
