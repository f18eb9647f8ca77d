#pragma once

#include "engine/base/objects/Object.h"
#include "game/core/bus/ISender.h"

namespace KV
{
class IConsumableBattle;

/// The gun of a vehicle. It sends WeaponUsed for each shell.
class IUnitWeapon : public virtual ISender
{
public:
    virtual bool IsReady() const = 0;
    virtual bool IsCageReady() const = 0;   // no reload of the magazine is running
    virtual int CurrentCage() const = 0;   // shots left in it
    virtual float CageReloadingTime() const = 0;   // seconds
    virtual void ForcedRecharge() = 0;
    virtual engine::Ref<IConsumableBattle> Consumable() const = 0;   // the ammunition that is loaded
};
}
