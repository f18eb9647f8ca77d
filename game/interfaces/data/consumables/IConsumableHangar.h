#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/data/consumables/IConsumable.h"

namespace KV::UnitsDB
{
class Unit;
}

namespace KV
{
class CurrencyValue;
class IUnitHangar;
enum class Status : int;

/// A consumable as hangar and store handle it.
class IConsumableHangar : public virtual IConsumable
{
public:
    virtual const std::vector<engine::Ref<UnitsDB::Unit>>& RelationShipForTavro() const = 0;
    virtual engine::Ref<CurrencyValue> CurrentPrice() const = 0;
    virtual engine::Ref<CurrencyValue> SellPrice() const = 0;
    virtual float Discount() const = 0;
    virtual void SetDiscount(float discount) = 0;
    virtual int LifeTime() const = 0;   // seconds left; 0 means unlimited, negative expired
    virtual int DeathTime() const = 0;
    virtual bool Used() const = 0;   // in this battle
    virtual void Apply(IUnitHangar& vehicle) = 0;
    virtual void ChangeStatus(KV::Status status) = 0;
};
}
