#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
class IUnitBehaviour;

/// Tells the other players which vehicles are seen or destroyed.
class IUnitClassIndicators : public virtual ISender, public virtual ISubscriber
{
public:
    virtual void UnitDetected(engine::Ref<IUnitBehaviour> target, engine::Ref<IUnitBehaviour> performer) = 0;
    virtual void UnitUndetected(engine::Ref<IUnitBehaviour> target, int detectability) = 0;
    virtual void UnitDestroyed(int playerID, int unitID) = 0;
};
}
