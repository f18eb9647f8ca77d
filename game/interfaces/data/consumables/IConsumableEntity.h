/*
 * Adds to IConsumable what belongs to a definition: prices, discount, lifetime, sounds and the
 * buffs it lists. Owned items come from it through GetWorkConsumable. IConsumableHangar repeats
 * some of these signatures, so a class that implements both can serve them with one override.
 */
#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/data/consumables/IConsumable.h"

namespace KV::UnitsDB
{
class ConsumablePriceInfo;
class IBuff;
class IConsumable;
class Unit;
}

namespace KV
{
class Clamper;
class CurrencyValue;
class IConsumableHangar;
class IUIParameter;
class IUnitHangar;
enum class Setting : int;
enum class Status : int;

/// The definition of a consumable.
class IConsumableEntity : public virtual IConsumable
{
public:
    virtual const std::vector<engine::Ref<UnitsDB::Unit>>& RelationShipForTavro() const = 0;
    // ConsumablePriceInfo is only declared here, so code that reads the elements must include its
    // definition.
    virtual const std::vector<UnitsDB::ConsumablePriceInfo>& Prices() const = 0;
    /// These three prices are for the vehicle selected in the hangar.
    virtual engine::Ref<CurrencyValue> CurrentPrice() const = 0;
    virtual engine::Ref<CurrencyValue> SellPrice() const = 0;
    virtual engine::Ref<CurrencyValue> BasePrice() const = 0;
    virtual std::string Duration() const = 0;
    virtual bool IsVip() const = 0;
    virtual bool RepairCritZones() const = 0;
    virtual int LifeTime() const = 0;   // seconds; 0 means unlimited
    // IConsumable has only the setter, so a caller that holds a plain IConsumable cannot read this
    // time back.
    virtual int DeathTime() const = 0;
    virtual int UseSound() const = 0;   // -1 for none
    virtual int EndingSound() const = 0;
    // A discount of 25 percent is 0.25, not 25.
    virtual float Discount() const = 0;   // a fraction
    virtual void SetDiscount(float discount) = 0;
    virtual const std::vector<engine::Ref<UnitsDB::IBuff>>& Buffs() const = 0;

    virtual void Apply(IUnitHangar& vehicle) = 0;
    virtual void ChangeStatus(KV::Status status) = 0;
    // Creates an item, so keep the result instead of calling this again as if it were a getter.
    virtual engine::Ref<IConsumableHangar> GetWorkConsumable() = 0;   // creates an owned item
    virtual engine::Ref<IUIParameter> GetParameter(Setting parameter) const = 0;
    virtual std::vector<engine::Ref<IUIParameter>> GetDamage(const IUnitHangar& vehicle) const = 0;
    virtual engine::Ref<Clamper> GetRealDamage(const IUnitHangar& vehicle) const = 0;
    virtual void SetBaseConsumable(engine::Ref<UnitsDB::IConsumable> record) = 0;
};
}
