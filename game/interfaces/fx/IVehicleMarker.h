/*
 * Ties an outline to the vehicle given to Init and switches it by SetMarkedStatus.
 */
#pragma once

#include "game/core/bus/ISubscriber.h"

namespace KV
{
class IUnitBehaviour;

/// Switches a vehicle's outline.
class IVehicleMarker : public virtual ISubscriber
{
public:
    virtual void Init(IUnitBehaviour& vehicle) = 0;
    virtual void SetMarkedStatus(bool marked) = 0;
};
}
