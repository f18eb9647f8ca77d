/*
 * Joins the battle, hangar and UI interfaces of an item in one object. Questions about the kind of
 * item go to the shared definition, while stock, slot, status, buffs and timers are kept per item.
 * Init has to come before the forwarded calls, as they use the definition without a check.
 * Settings and cool-down are made on demand, which is why const getters may fill them.
 */
#pragma once

#include "game/core/values/Settings.h"
#include "game/interfaces/data/consumables/IConsumableBattle.h"
#include "game/interfaces/data/consumables/IConsumableEntity.h"
#include "game/interfaces/data/consumables/IConsumableHangar.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/data/link/Status.h"

namespace KV
{
class IUseConsumable;
struct ItemServices;

/// An item that the player owns for one vehicle: its stock, its slot and its use in battle. The shared data are in its
/// definition, whose GetWorkConsumable creates it.
class UserConsumable final : public engine::Object,
                             public virtual IConsumableBattle,
                             public virtual IConsumableHangar,
                             public virtual IUIConsumable
{
public:
    // Keeps a reference, so the services must outlive the item.
    explicit UserConsumable(const ItemServices& services) : m_services(services) {}
    // Also resets the used mark, the buffs and the cached settings, but not the stock, the slot or
    // the timers.
    void Init(engine::Ref<IConsumableEntity> definition) override;

    // Forwarded to the definition
    engine::Ref<UnitsDB::IConsumable> Consumable() const override { return m_entity->Consumable(); }
    int ID() const override { return m_entity->ID(); }
    std::string Name() const override { return m_entity->Name(); }
    std::string Description() const override { return m_entity->Description(); }
    engine::Ref<engine::Sprite> Sprite() const override { return m_entity->Sprite(); }
    engine::Ref<engine::Sprite> SpritePreview() const override { return m_entity->SpritePreview(); }
    engine::Ref<engine::Sprite> GetSpritePreview(int type) const override { return m_entity->GetSpritePreview(type); }
    bool HasCamoTypes() const override { return m_entity->HasCamoTypes(); }
    ConsumableType Type() const override { return m_entity->Type(); }
    KV::ImpactType ImpactType() const override { return m_entity->ImpactType(); }
    std::vector<CritZoneType> CritZoneTypes() const override { return m_entity->CritZoneTypes(); }
    ConsumableSlotType SlotType() const override { return m_entity->SlotType(); }
    const std::vector<engine::Ref<UnitsDB::Unit>>& Units() const override { return m_entity->Units(); }
    // The same list as Units.
    const std::vector<engine::Ref<UnitsDB::Unit>>& RelationShipForTavro() const override { return Units(); }
    // If there are some, CanUse asks for at least one of them to be active.
    const std::vector<engine::Ref<UnitsDB::IBuff>>& DestroyBuffs() const override { return m_entity->DestroyBuffs(); }
    // A single active one of these makes CanUse refuse, except for equipment.
    const std::vector<engine::Ref<UnitsDB::IBuff>>& BlockingBuffs() const override { return m_entity->BlockingBuffs(); }
    bool IsGolden() const override { return m_entity->IsGolden(); }
    bool IsHidden() const override { return m_entity->IsHidden(); }
    bool IsVip() const override { return m_entity->IsVip(); }
    bool RepairCritZones() const { return m_entity->RepairCritZones(); }
    std::string Duration() const override { return m_entity->Duration(); }
    engine::Ref<CurrencyValue> CurrentPrice() const override { return m_entity->CurrentPrice(); }
    engine::Ref<CurrencyValue> SellPrice() const override { return m_entity->SellPrice(); }
    engine::Ref<CurrencyValue> BasePrice() const override { return m_entity->BasePrice(); }
    engine::Ref<CurrencyValue> GetPrice(const IUnitHangar& vehicle, bool sell, bool baseValue) const override
    {
        return m_entity->GetPrice(vehicle, sell, baseValue);
    }
    float Discount() const override { return m_entity->Discount(); }
    // Ignored, since Discount reads the definition's value.
    void SetDiscount(float discount) override {}
    int GetLimit(int unitID) const override { return m_entity->GetLimit(unitID); }
    // Logs an error and changes nothing: GetLimit reads the limit from the definition.
    void SetAmountLimit(int unitID, int limit) override;
    // Throws std::logic_error, whatever the vehicle.
    void Load(int unitID) override;
    void Apply(IUnitHangar& vehicle) override { m_entity->Apply(vehicle); }
    engine::Ref<IUIParameter> GetParameter(Setting name) const override { return m_entity->GetParameter(name); }
    engine::Ref<Clamper> GetRealDamage(const IUnitHangar& vehicle) const override
    {
        return m_entity->GetRealDamage(vehicle);
    }
    engine::Ref<KV::Settings> GetDeltas(const IUnitHangar& vehicle) const override
    {
        return m_entity->GetDeltas(vehicle);
    }
    engine::Ref<Clamper> GetDelta(Setting name, const Clamper& original) const override
    {
        return m_entity->GetDelta(name, original);
    }
    float GetUnDelta(Setting name, const Clamper& current, bool originalValue) const override
    {
        return m_entity->GetUnDelta(name, current, originalValue);
    }

    // State of this item
    KV::Status Status() const override { return m_status; }
    void ChangeStatus(KV::Status status) override { m_status = status; }
    int SlotID() const override { return m_slotID; }
    void SetSlotID(int id) override { m_slotID = id; }
    engine::Ref<Clamper> Amount() const override;
    // Shares the given Clamper, so ChangeAmount alters the caller's object too. It must not be
    // null, as Amount reads it without a check.
    void SetAmount(engine::Ref<Clamper> amount) override { m_amount = amount; }
    // Adds delta, which may be negative, or with replace makes it the new stock.
    void ChangeAmount(int delta, bool replace) override;
    KV::Settings& Settings() const override;
    // Null makes the next Settings call build them anew.
    void SetSettings(engine::Ref<KV::Settings> settings) { m_settings = settings; }
    // Takes a copy of the definition's general settings, so that later changes stay with this
    // item. Unlike Settings, it doesn't pass the clan's level.
    void Refresh() override { m_settings = m_entity->Settings().Clone(); }
    // Decides where LifeTime looks: with a vehicle in its death times, without one in the
    // definition.
    void SetUnit(engine::Ref<IUnitHangar> vehicle) override { m_unit = vehicle; }
    int LifeTime() const override;
    int DeathTime() const override { return m_deathTime; }
    // LifeTime doesn't read this value.
    void SetDeathTime(int time) override { m_deathTime = time; }
    std::vector<engine::Ref<IUIParameter>> UIParameters() const override { return m_uiParameters; }
    void SetUIParameters(std::vector<engine::Ref<IUIParameter>> lines) { m_uiParameters = std::move(lines); }
    std::vector<engine::Ref<IUIParameter>> GetAppliedDeltas(const IUnitHangar& vehicle) const override;

    // In battle
    engine::Ref<IUnitBehaviour> Owner() const override { return m_owner; }
    void SetOwner(engine::Ref<IUnitBehaviour> owner) override { m_owner = owner; }
    // Gives the list itself, so callers can change it; the next Init empties it and fills it from
    // the definition.
    std::vector<engine::Ref<UserBuff>>& Buffs() override { return m_buffs; }
    bool HasBuff(const UnitsDB::IBuff& buff) const override;
    // Adds without a check for duplicates.
    void AddBuff(engine::Ref<UserBuff> buff) override { m_buffs.push_back(buff); }
    bool CanUse(IBuffDispatcher& buffDispatcher) const override;
    void Use(IBattleController& battleController, IBuffDispatcher& buffDispatcher) override;
    engine::Ref<IUseConsumable> Action() const { return m_action; }   // the effect of the last use
    void SetAction(engine::Ref<IUseConsumable> action) { m_action = action; }
    // Stays true after the timers end and after Reset; Init clears it.
    bool Used() const override { return m_used; }
    bool IsActive() const override { return m_isActive; }
    // Changes the flag alone: the active time isn't refilled and no message goes out.
    void SetActive(bool active) override { m_isActive = active; }
    engine::Ref<Clamper> ActiveTime() const override { return m_activeTime; }
    engine::Ref<Clamper> CoolDown() const override;
    // Null makes CoolDown take the one from the settings again.
    void SetCoolDown(engine::Ref<Clamper> coolDown) { m_coolDown = coolDown; }
    // True when neither the active time nor the cool-down is running.
    bool TimersUpdate() override;
    void Reset() override;

private:
    void ChangeShells(IBattleController& battleController);
    bool CanChangeShells() const;
    // Null when the impact type has no effect here.
    engine::Ref<IUseConsumable> MakeEffect(IBuffDispatcher& buffDispatcher);
    // Has to come before m_action->Use, which runs the effect stored here.
    void Begin(engine::Ref<IUseConsumable> effect, IBattleController& battleController);
    void StartCoolDown();
    void SendCoolDown() const;
    void PlaySound(int sound) const;
    void SendUsed();

    const ItemServices& m_services;   // owned by the definition
    // Null until Init.
    engine::Ref<IConsumableEntity> m_entity;
    KV::Status m_status = KV::Status::Unlocked;
    int m_slotID = -1;
    engine::Ref<IUnitHangar> m_unit;
    engine::Ref<Clamper> m_amount = engine::New<Clamper>(0.f, -1.f, -1.f);   // only Current is used
    // Read in Init along with the premium flag, so a later change in the clan needs another Init
    // to count.
    int m_clanLevel = 0;   // the item's research level in the player's clan
    bool m_isClanPremium = false;
    mutable engine::Ref<KV::Settings> m_settings;   // created on first use
    int m_deathTime = 0;   // Unix seconds
    std::vector<engine::Ref<IUIParameter>> m_uiParameters;

    // Null until SetOwner; CanUse refuses without it.
    engine::Ref<IUnitBehaviour> m_owner;
    std::vector<engine::Ref<UserBuff>> m_buffs;
    engine::Ref<IUseConsumable> m_action;
    bool m_used = false;
    // Either this flag or the next one blocks Use.
    bool m_isActive = false;
    bool m_isCoolDown = false;
    // Takes its range from the duration at each Begin.
    engine::Ref<Clamper> m_activeTime = engine::New<Clamper>();   // seconds
    // Null until the first CoolDown or SetCoolDown call.
    mutable engine::Ref<Clamper> m_coolDown;   // seconds
};
}
