/*
 * Holds a consumable's asset values next to state that is attached at run time: the server's
 * record, a private copy of its settings, a slot, a discount and limits per vehicle.
 * SetBaseConsumable comes first, since most descriptive getters and all price methods read through
 * the record. The same interfaces serve owned items, which GetWorkConsumable creates from this
 * object. Methods that take a vehicle compute for that one, while UIParameters and the three short
 * price getters use the vehicle selected in the hangar.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/resources/Asset.h"
#include "game/core/values/Settings.h"
#include "game/data/consumables/AmountLimits.h"
#include "game/data/consumables/ItemServices.h"
#include "game/interfaces/data/consumables/IConsumableEntity.h"
#include "game/interfaces/data/consumables/IConsumableHangar.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/data/link/Status.h"

namespace KV
{
class IBattleController;
class IBuffDispatcher;
class IDataContainer;
class IMainData;
class IUnitBehaviour;
class UserBuff;

/// The definition of a consumable: its asset combined with the game server's record. Windows show it beside owned
/// items; operations that only those support log an error here.
class ConsumableEntity : public engine::Asset,
                         public virtual IConsumableEntity,
                         public virtual IConsumableHangar,
                         public virtual IUIConsumable
{
public:
    void Fields(engine::FieldList& fields) override;
    void Load(int unitID) override;
    // Also rebuilds the settings through Refresh, so `record` must not be null.
    void SetBaseConsumable(engine::Ref<UnitsDB::IConsumable> record) override;
    // Copies the record's settings again and thereby discards changes made through Settings().
    void Refresh() override;
    // Creates a new item on each call; nothing is cached.
    engine::Ref<IConsumableHangar> GetWorkConsumable() override;

    int ID() const override { return m_id; }
    std::string Name() const override { return m_name; }
    void SetName(std::string name) { m_name = std::move(name); }
    KV::Status Status() const override { return m_status; }
    engine::Ref<engine::Sprite> Sprite() const override;
    engine::Ref<engine::Sprite> SpritePreview() const override;
    engine::Ref<engine::Sprite> GetSpritePreview(int camoType) const override { return {}; }
    // Not part of the asset: it stays false until SetHasCamoTypes is called.
    bool HasCamoTypes() const override { return m_hasCamoTypes; }
    void SetHasCamoTypes(bool value) { m_hasCamoTypes = value; }
    bool RepairCritZones() const override { return m_repairCritZones; }
    int UseSound() const override { return m_useSound; }
    int EndingSound() const override { return m_endingSound; }

    // From the game server's record
    engine::Ref<UnitsDB::IConsumable> Consumable() const override { return m_consumable; }
    // Gives the text "No_Description" when the record has none, so the result is not empty.
    std::string Description() const override;
    ConsumableType Type() const override;
    KV::ImpactType ImpactType() const override;
    ConsumableSlotType SlotType() const override;
    std::vector<CritZoneType> CritZoneTypes() const override;
    const std::vector<engine::Ref<UnitsDB::Unit>>& Units() const override;
    const std::vector<engine::Ref<UnitsDB::Unit>>& RelationShipForTavro() const override { return Units(); }
    const std::vector<engine::Ref<UnitsDB::IBuff>>& Buffs() const override;
    const std::vector<engine::Ref<UnitsDB::IBuff>>& DestroyBuffs() const override;
    const std::vector<engine::Ref<UnitsDB::IBuff>>& BlockingBuffs() const override;
    bool IsHidden() const override;
    bool IsVip() const override;
    bool IsGolden() const override;
    // For slot types whose Duration falls back on it, 0 means without end.
    int LifeTime() const override;

    // Parameters. All except Duration and Cooldown are fractions of the vehicle's own values.
    KV::Settings& Settings() const override { return *m_settings; }
    // Empty for an item of the Consumables slot type that has no Duration setting.
    std::string Duration() const override;
    // Changes the vehicle's settings in place. Calling it twice adds the item's share twice.
    void Apply(IUnitHangar& vehicle) override;
    // Leaves the vehicle untouched and returns amounts where the vehicle has a value to scale, and
    // the item's own numbers elsewhere.
    engine::Ref<KV::Settings> GetDeltas(const IUnitHangar& vehicle) const override;
    // Never returns null; an unaffected parameter gives a default Clamper.
    engine::Ref<Clamper> GetDelta(Setting parameter, const Clamper& original) const override;
    // `current` must already include this item. `originalValue` selects the value without the
    // item; otherwise the result is the change that removal brings, which is negative for a bonus.
    float GetUnDelta(Setting parameter, const Clamper& current, bool originalValue) const override;
    // Carries the item's own number, not scaled to any vehicle.
    engine::Ref<IUIParameter> GetParameter(Setting parameter) const override;
    std::vector<engine::Ref<IUIParameter>> UIParameters() const override;
    // Returns one line, or none if no matching shell is found.
    std::vector<engine::Ref<IUIParameter>> GetDamage(const IUnitHangar& vehicle) const override;
    engine::Ref<Clamper> GetRealDamage(const IUnitHangar& vehicle) const override;

    // Prices
    const std::vector<UnitsDB::ConsumablePriceInfo>& Prices() const override;
    // The buying price with the discount taken off. BasePrice gives the same price before the
    // discount.
    engine::Ref<CurrencyValue> CurrentPrice() const override;
    engine::Ref<CurrencyValue> SellPrice() const override;
    engine::Ref<CurrencyValue> BasePrice() const override;
    // `sell` takes precedence over `baseValue`. A vehicle without a price entry gets an empty
    // value, and an error is logged.
    engine::Ref<CurrencyValue> GetPrice(const IUnitHangar& vehicle, bool sell, bool baseValue) const override;
    float Discount() const override { return m_discount; }
    // A fraction: 0.25 takes a quarter off the buying price. Zero or less means no discount.
    void SetDiscount(float discount) override { m_discount = discount; }

    // -1 while the item is in no slot. Consumables indexes by slot only numbers from 0 up.
    int SlotID() const override { return m_slotID; }
    void SetSlotID(int id) override { m_slotID = id; }
    int DeathTime() const override { return m_deathTime; }
    void SetDeathTime(int time) override { m_deathTime = time; }
    // Returns AmountLimits::unknown, a negative number, for a vehicle without a limit, so compare
    // with it before using the result as a count.
    int GetLimit(int unitID) const override { return m_amountLimits.GetLimit(unitID); }
    void SetAmountLimit(int unitID, int limit) override { m_amountLimits.SetLimit(unitID, limit); }
    // Hands out the definition's own object, so a change to it is seen by everyone who holds it.
    engine::Ref<Clamper> Amount() const override { return m_amount; }
    engine::Ref<Clamper> AmountBase() const { return m_amountBase; }
    engine::Ref<IUnitBehaviour> Owner() const { return m_owner; }
    void SetOwner(engine::Ref<IUnitBehaviour> owner) { m_owner = owner; }

    // Operations of owned items. On a definition they log an error or do nothing.
    void SetAmount(engine::Ref<Clamper> amount) override;
    // Logs an error but still stores the new amount, as SetAmount does.
    void SetAmountBase(engine::Ref<Clamper> amount);
    void ChangeAmount(int delta, bool replace) override;
    void ChangeStatus(KV::Status status) override;
    bool Used() const override;
    // Keeps definitions out of the result of Consumables::GetActive.
    bool IsActive() const override { return false; }
    // A fresh object on each call, so changing it has no effect on the definition.
    engine::Ref<Clamper> CoolDown() const override { return engine::New<Clamper>(0.f, -1.f, -1.f); }
    engine::Ref<Clamper> ActiveTime() const override;
    std::vector<engine::Ref<IUIParameter>> GetAppliedDeltas(const IUnitHangar& vehicle) const override;
    void Use(IBattleController& battleController, IBuffDispatcher& buffDispatcher);
    bool CanUse(IBuffDispatcher& buffDispatcher) const;
    void SetActive(bool active);
    bool TimersUpdate();
    bool HasBuff(const UnitsDB::IBuff& buff) const;
    void AddBuff(engine::Ref<UserBuff> buff) {}
    virtual void LoadFromDictionary(const engine::Json& dictionary) {}
    void Init(engine::Ref<IConsumableEntity> definition) override {}
    void Reset() override {}
    void SetUnit(engine::Ref<IUnitHangar> vehicle) override {}

protected:
    const std::vector<engine::Ref<engine::Sprite>>& Previews() const { return m_previews; }
    /// Returns the installed item that this one would replace, or null.
    engine::Ref<IConsumable> ReplacedIn(const IUnitHangar& vehicle) const;
    /// Raises the vehicle's parameters by this item's fractions of `base`. Parameters that the vehicle lacks are added.
    void AddTo(IUnitHangar& vehicle, const KV::Settings& base) const;
    // Builds the line of one parameter other than damage, including the change against the item
    // that would be replaced.
    engine::Ref<IUIParameter> ParameterLine(Setting name, const IUnitHangar& vehicle) const;

    engine::Injected<IMainData> m_mainData;
    engine::Injected<IDataContainer> m_dataContainer;

private:
    // Points into the record's price list, or is null if no entry lists the vehicle. Do not keep
    // it after the record is replaced.
    const UnitsDB::ConsumablePriceInfo* GetPriceInfo(const IUnitHangar& vehicle) const;
    // The discount is not included; GetPrice applies it. The selling price relies on this.
    engine::Ref<CurrencyValue> GetBuyPriceDynamic(const IUnitHangar& vehicle) const;
    engine::Ref<CurrencyValue> GetSellPriceDynamic(const IUnitHangar& vehicle) const;

    // Passed on to each item that GetWorkConsumable creates.
    ItemServices m_itemServices;
    std::string m_name = "new_consumable";
    int m_id = -1;
    KV::Status m_status = KV::Status::Unlocked;
    // Fields dereferences both amounts, so they start as objects and not as null.
    engine::Ref<Clamper> m_amount = engine::New<Clamper>(0.f, -1.f, -1.f);
    engine::Ref<Clamper> m_amountBase = engine::New<Clamper>(0.f, -1.f, -1.f);
    std::string m_icon;
    std::vector<engine::Ref<engine::Sprite>> m_previews;
    bool m_repairCritZones = false;
    int m_useSound = -1;
    int m_endingSound = -1;

    // Null until SetBaseConsumable.
    engine::Ref<UnitsDB::IConsumable> m_consumable;
    // Starts as an empty set, so Settings() has something to return before a record is attached.
    engine::Ref<KV::Settings> m_settings = engine::New<KV::Settings>();
    int m_slotID = -1;
    AmountLimits m_amountLimits;
    int m_deathTime = 0;   // Unix seconds
    bool m_hasCamoTypes = false;
    float m_discount = 0;
    engine::Ref<IUnitBehaviour> m_owner;
};
}
