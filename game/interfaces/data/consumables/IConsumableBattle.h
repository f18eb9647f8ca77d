#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/data/consumables/IConsumable.h"

namespace KV::UnitsDB
{
class IBuff;
}

namespace KV
{
class IBattleController;
class IBuffDispatcher;
class IUnitBehaviour;
class UserBuff;

/// A consumable in battle.
class IConsumableBattle : public virtual IConsumable
{
public:
    virtual std::vector<engine::Ref<UserBuff>>& Buffs() = 0;
    virtual engine::Ref<IUnitBehaviour> Owner() const = 0;
    virtual void SetOwner(engine::Ref<IUnitBehaviour> owner) = 0;

    virtual void Use(IBattleController& battleController, IBuffDispatcher& buffDispatcher) = 0;
    virtual void SetActive(bool active) = 0;
    /// Advances the timers by one frame. Returns true when the item is neither active nor cooling down.
    virtual bool TimersUpdate() = 0;
    virtual bool HasBuff(const UnitsDB::IBuff& buff) const = 0;
    virtual bool CanUse(IBuffDispatcher& buffDispatcher) const = 0;
    virtual void AddBuff(engine::Ref<UserBuff> buff) = 0;
};
}
