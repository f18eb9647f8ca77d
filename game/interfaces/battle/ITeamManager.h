/*
 * Follows a vehicle from its creation through being aimed at to being lost from sight, and so
 * keeps the marks current. Aiming names two vehicles, the target and the performer.
 */
#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
class IUnitBehaviour;

/// Decides which vehicles are marked on this client.
class ITeamManager : public virtual ISender, public virtual ISubscriber
{
public:
    virtual void UnitCreated(engine::Ref<IUnitBehaviour> unit) = 0;
    virtual void UnitAimed(engine::Ref<IUnitBehaviour> aimed, engine::Ref<IUnitBehaviour> performer, bool byMe) = 0;
    virtual void UnitUndetected(engine::Ref<IUnitBehaviour> unit) = 0;
};
}
