/*
 * Leaves the speed of time alone.
 */
#include "engine/base/Creatable.h"
#include "game/interfaces/vehicles/ITimeDispatcher.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInTimeDispatcher final : public StandIn<ITimeDispatcher>
{
public:
    // False for any timings, and since nothing starts, StopSlomo has nothing to undo.
    bool Slomo(float fadeIn, float target, float stay, float fadeOut) override { return {}; }
    void StopSlomo() override {}
};

ENGINE_CLASS(StandInTimeDispatcher)
}
