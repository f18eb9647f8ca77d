/*
 * Fills the place of the clan service and adds nothing to StandIn.
 */
#include "engine/base/Creatable.h"
#include "game/interfaces/clans/IClanController.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInClanController final : public StandIn<IClanController>
{
};

ENGINE_CLASS(StandInClanController)
}
