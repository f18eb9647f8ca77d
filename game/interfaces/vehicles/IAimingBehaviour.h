/*
 * Declares how a vehicle's aim is read, replaced and reset. The aim travels by value as an
 * AimPointInfo, so changing a returned copy leaves the behaviour's own aim alone.
 */
#pragma once

#include "game/core/bus/ISubscriber.h"

namespace KV
{
class IUnitBehaviour;
class AimPointInfo;

/// Decides whom a vehicle aims at.
class IAimingBehaviour : public virtual ISubscriber
{
public:
    virtual AimPointInfo AimPoint() const = 0;
    virtual void SetAimPoint(AimPointInfo info) = 0;
    virtual void Init(IUnitBehaviour& unit) = 0;
    virtual void Aiming() = 0;
    virtual void ResetGunsight() = 0;
    virtual void SetNewAimPointInfo(AimPointInfo pointInfo) = 0;
};
}
