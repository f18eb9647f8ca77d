/*
 * Extends the shared vehicle record with what hangar and store read and change: sales, status,
 * modules, and the consumables that are owned or installed. It holds no data itself. IUnit is a
 * virtual base here and in IUnitBattle, so one class can implement both and still have a single
 * IUnit part.
 */
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Object.h"
#include "game/interfaces/data/IUnit.h"

namespace KV
{
// A declaration is enough for a map returned by reference, but code that reads the awards needs
// the full type.
class AwardParameter;
class BodykitController;
class Currency;
class CurrencyValue;
class IConsumableHangar;
class IUIParameter;
class VehicleInfo;
class VehicleModule;
class VehicleModules;
enum class ConsumableSlotType : int;
enum class ModuleType : int;
enum class Setting : int;
enum class StatisticParameter : int;
enum class Status : int;

/// A vehicle as hangar and store see it: prices, status, modules, consumables.
class IUnitHangar : public virtual IUnit
{
public:
    virtual float Damage() const = 0;
    virtual float SalePercent() const = 0;   // fractions
    // A quarter off is 0.25, not 25.
    virtual void SetSalePercent(float percent) = 0;
    virtual float SalePercentDiscountExp() const = 0;
    virtual void SetSalePercentDiscountExp(float percent) = 0;
    virtual float RocketDamage() const = 0;
    virtual float RoF() const = 0;
    virtual float IRCMRoF() const = 0;
    virtual std::string TemplatePath() const = 0;
    virtual bool IsPremium() const = 0;
    virtual bool IsHidden() const = 0;
    virtual bool FullModulesUpgrade() const = 0;
    virtual engine::Ref<Currency> ConsumeblesCost() const = 0;   // what its sale brings for them
    virtual int VehicleGroup() const = 0;
    virtual engine::Ref<VehicleInfo> Info() const = 0;
    virtual engine::Ref<KV::BodykitController> BodykitController() const = 0;
    virtual engine::Ref<CurrencyValue> SalePrice() const = 0;   // null without a sale
    virtual engine::Ref<CurrencyValue> CurrentPrice() const = 0;
    virtual engine::Ref<CurrencyValue> SellPrice() const = 0;
    // Without KV:: the name would mean this function, not the enum.
    virtual KV::Status Status() const = 0;
    virtual void SetStatus(KV::Status status) = 0;
    // 64 bits, since a price may exceed 2147483647. Test for 0 before showing it, or an item that
    // is not for sale looks free.
    virtual int64_t SilverPrice() const = 0;   // 0 when it is not sold for that currency
    virtual int64_t GoldPrice() const = 0;
    virtual VehicleModules& Modules() const = 0;
    virtual int ExpectedModuleTime() const = 0;
    virtual void SetExpectedModuleTime(int time) = 0;
    /// The expiry times of the owned items, in Unix seconds.
    virtual const engine::OrderedMap<engine::Ref<IConsumableHangar>, int>& ConsumablesDeathTimes() const = 0;
    virtual const engine::OrderedMap<StatisticParameter, AwardParameter>& AwardsDictionary() const = 0;

    virtual std::vector<engine::Ref<IUIParameter>> UIParameters(bool baseParameters, bool appliedDeltas) const = 0;
    virtual void Init() = 0;
    // Takes the same argument as SetStatus, so the compiler won't notice if one is called in place
    // of the other.
    virtual void ChangeStatus(KV::Status status) = 0;
    // True for a stored item too, so it doesn't prove that the item is fitted.
    virtual bool HasConsumable(int id) const = 0;   // owned, whether installed or not
    virtual float GetMaxParameter(Setting parameter) const = 0;
    virtual void OnModuleUpgrade(VehicleModule& module, bool boosted, bool start) = 0;
    virtual void ApplyModules() = 0;
    virtual void Research() = 0;
    virtual void Unlock() = 0;
    virtual void LoadFromServer() = 0;
    // IUnitBattle declares this with the same signature, so a class that implements both overrides
    // them with one function. Change the two together.
    virtual void SetAutoBuy(ConsumableSlotType slotType, bool value, int slotID) = 0;
    virtual void SetAutoBuyResponse(ConsumableSlotType slotType, bool value, int slotID) = 0;
    /// Returns the auto-refill flags by slot id, or nothing for a slot type without auto-refill.
    virtual std::optional<engine::OrderedMap<int, bool>> GetAutoBuy(ConsumableSlotType slotType) const = 0;
    // The time is a double here, but ConsumablesDeathTimes holds int seconds, which can't keep a
    // fraction.
    virtual void AddBoughtConsumable(engine::Ref<IConsumableHangar> consumable, double deathTime) = 0;
    // The second argument selects the overload: a handle here, a consumable's id below. A plain 0
    // selects the id form. The three numbers after it are all int, so a wrong order compiles.
    virtual void OnInstallConsumable(int slotID, engine::Ref<IConsumableHangar> consumable, int count, int countBase,
        int deathTime, bool recalculate) = 0;
    virtual void OnInstallConsumable(
        int slotID, int consumableID, int count, int countBase, int deathTime, bool recalculate) = 0;
    virtual void ClearBoughtConsumable() = 0;
    virtual KV::Status GetConsumableStatus(int id) const = 0;
    // Has the flags and result type of UIParameters, so both lists can be joined for display.
    virtual std::vector<engine::Ref<IUIParameter>> GetDamageForUI(bool baseParameters, bool appliedDeltas) const = 0;
    virtual void RemoveConsumable(engine::Ref<IConsumableHangar> consumable, bool fromStorage) = 0;
    virtual void RefreshParameters() = 0;
    virtual int GetMaxUpgradeLevel(ModuleType type) const = 0;
};
}
