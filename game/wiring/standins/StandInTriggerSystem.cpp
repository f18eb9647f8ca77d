/*
 * Takes each message reported as applied and drops it with its parameters, so no trigger fires.
 */
#include "engine/base/Creatable.h"
#include "game/interfaces/vehicles/ITriggerSystem.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInTriggerSystem final : public StandIn<ITriggerSystem>
{
public:
    void TriggerApplied(Message message, engine::Params parameters) override {}
};

ENGINE_CLASS(StandInTriggerSystem)
}
