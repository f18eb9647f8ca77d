/*
 * Fills the place of the console with StandIn's behaviour alone.
 */
#include "engine/base/Creatable.h"
#include "game/interfaces/devtools/IConsole.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInConsole final : public StandIn<IConsole>
{
};

ENGINE_CLASS(StandInConsole)
}
