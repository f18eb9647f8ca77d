/*
 * Ignores what happens to units: those created, aimed at or undetected are not recorded, and no
 * Ref to them is kept.
 */
#include "engine/base/Creatable.h"
#include "game/interfaces/battle/ITeamManager.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInTeamManager final : public StandIn<ITeamManager>
{
public:
    void UnitCreated(engine::Ref<IUnitBehaviour> unit) override {}
    void UnitAimed(engine::Ref<IUnitBehaviour> aimed, engine::Ref<IUnitBehaviour> performer, bool byMe) override {}
    void UnitUndetected(engine::Ref<IUnitBehaviour> unit) override {}
};

ENGINE_CLASS(StandInTeamManager)
}
