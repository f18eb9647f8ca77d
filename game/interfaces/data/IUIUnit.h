/*
 * Gives the hangar's windows one view of a vehicle: its place in the research tree, prices,
 * modules, consumables and parameters. The interface keeps no state, so what the setters change
 * lives in the implementing class. The sender and subscriber bases also let a vehicle take part in
 * the message bus.
 */
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Object.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"
#include "game/interfaces/ui/IUIItemBottom.h"

namespace KV::UnitsDB
{
class Unit;
}

namespace KV
{
class Clamper;
class Currency;
class CurrencyValue;
class IConsumable;
class IUIConsumable;
class IUIModule;
class IUIParameter;
// The fixed underlying type makes these enums complete here, so they can be passed by value
// without their headers.
enum class ConsumableSlotType : int;
enum class Status : int;
enum class TankOwner : int;
enum class UnitClass : int;

/// A vehicle as the hangar's windows show it.
class IUIUnit : public virtual IUIItemBottom, public virtual ISender, public virtual ISubscriber
{
public:
    virtual TankOwner Bloc() const = 0;
    virtual engine::Ref<UnitsDB::Unit> Unit() const = 0;
    virtual int Level() const = 0;   // column in the research tree
    virtual bool IsHidden() const = 0;
    virtual float TreePos() const = 0;   // row in the research tree
    virtual float SalePercent() const = 0;
    virtual void SetSalePercent(float percent) = 0;
    virtual float SalePercentDiscountExp() const = 0;
    virtual void SetSalePercentDiscountExp(float percent) = 0;
    virtual const std::vector<engine::Ref<UnitsDB::Unit>>& UnlockUnits() const = 0;   // unlocked by researching it
    // The function hides the enum of the same name inside the class, hence the KV:: prefix.
    virtual KV::UnitClass UnitClass() const = 0;
    virtual float ExpaFactor() const = 0;
    virtual void SetExpaFactor(float factor) = 0;
    virtual bool IsDestroyed() const = 0;
    virtual bool IsUnderdone() const = 0;
    virtual engine::Ref<CurrencyValue> CurrentPrice() const = 0;
    /// What the vehicle costs once it is researched, with the sale that runs now.
    virtual engine::Ref<CurrencyValue> PriceAfterResearch() const = 0;
    virtual engine::Ref<CurrencyValue> SellPrice() const = 0;
    // Ask SaleExists first: the price of the same name in IUnitHangar is null without a sale.
    virtual engine::Ref<CurrencyValue> SalePrice() const = 0;
    virtual bool SaleExists() const = 0;
    virtual std::vector<engine::Ref<IUIConsumable>> Consumables() const = 0;
    virtual std::vector<engine::Ref<IUIModule>> UIModules() const = 0;
    virtual bool IsPremium() const = 0;
    virtual engine::Ref<Currency> ConsumeblesCost() const = 0;
    virtual engine::Ref<Clamper> HP() const = 0;
    virtual bool HasAmmo() const = 0;
    virtual bool FullModulesUpgrade() const = 0;
    virtual std::string DescriptionTank() const = 0;

    virtual std::vector<engine::Ref<IUIParameter>> UIParameters(bool baseParameters, bool appliedDeltas) const = 0;
    virtual engine::Ref<IConsumable> GetBoughtConsumable(int id) const = 0;
    virtual KV::Status GetConsumableStatus(int id) const = 0;
    // The flag stands before the slot id, and bool and int convert silently. SetAutoBuy(type, 2,
    // true) would compile and switch slot 1 on, not slot 2.
    virtual void SetAutoBuy(ConsumableSlotType slotType, bool value, int slotID) = 0;
    virtual std::optional<engine::OrderedMap<int, bool>> GetAutoBuy(ConsumableSlotType slotType) const = 0;
};
}
