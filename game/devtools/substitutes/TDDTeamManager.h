/*
 * Logs that a unit was created and keeps nothing of it. Reports of a unit being aimed at or lost
 * from sight go to NotImplemented, so spawning works here but detection must stay off.
 */
#pragma once

#include "engine/base/Log.h"
#include "game/devtools/substitutes/Substitute.h"
#include "game/interfaces/battle/ITeamManager.h"

namespace KV
{
/// The sandbox keeps no record of who sees whom.
class TDDTeamManager final : public Substitute<ITeamManager>
{
public:
    void UnitCreated(engine::Ref<IUnitBehaviour> unit) override { engine::Log::Info("UnitCreated"); }
    void UnitAimed(engine::Ref<IUnitBehaviour> aimed, engine::Ref<IUnitBehaviour> performer, bool byMe) override
    {
        NotImplemented();
    }
    void UnitUndetected(engine::Ref<IUnitBehaviour> unit) override { NotImplemented(); }
};
}
