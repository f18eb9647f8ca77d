#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/maths/Decimal.h"
#include "engine/base/objects/Object.h"
#include "engine/base/text/Json.h"
#include "game/interfaces/battle/AwardParameter.h"
#include "game/interfaces/clans/IUIClanBonusLevel.h"

namespace KV
{
class ExtendedSettings;
class ILogger;
class Settings;
enum class ConsumableSlotType : int;
enum class ConsumableType : int;
enum class CritZoneType : int;
enum class ImpactType : int;
enum class ModuleType : int;
enum class Setting : int;
enum class Status : int;
enum class TankOwner : int;
enum class VehicleParameter : int;
enum class VisualVehicleEffectType : int;
}

/// The game server's catalogue of vehicles, modules, consumables and buffs. It is built from one answer and only read
/// afterwards.
namespace KV::UnitsDB
{
class Unit;
class UnitsDB;

/// What a clan pays for a level of a buff or a consumable.
class LevelInfo final : public engine::Object, public virtual IUIClanBonusLevel
{
public:
    explicit LevelInfo(const engine::Json& entry);

    int Level() const override { return m_level; }
    Currency& UnlockCost() const override { return *m_unlockCost; }
    const std::vector<engine::Ref<CurrencyValue>>& Price() const override;
    std::string Description() const override { return "UI_ConsLD_{0}_{1}_S"; }
    std::string DescriptionPremium() const override { return "UI_ConsLD_{0}_{1}_P"; }

private:
    int m_level = 0;
    engine::Ref<Currency> m_unlockCost;
};

/// An entry whose parameters depend on its level and on the player's premium state.
class IImproveable
{
public:
    virtual ~IImproveable() = default;

    virtual const std::vector<engine::Ref<LevelInfo>>& Levels() const = 0;
    virtual KV::Settings& Settings() const = 0;   // of level 0 without premium
    /// Returns a copy. Falls back to the set without premium, and then to an empty set with an error line.
    virtual engine::Ref<KV::Settings> GetSpecificSettings(int level, bool isVip) const = 0;
    virtual engine::Ref<KV::Settings> GetVipSettings(int level, bool isVip) const = 0;   // a copy, or null
};

class ImprovableAbstract : public engine::Object, public virtual IImproveable
{
public:
    explicit ImprovableAbstract(const engine::Json& entry);
    ~ImprovableAbstract() override;

    const std::vector<engine::Ref<LevelInfo>>& Levels() const override { return m_levels; }
    KV::Settings& Settings() const override;
    engine::Ref<KV::Settings> GetSpecificSettings(int level, bool isVip) const override;
    engine::Ref<KV::Settings> GetVipSettings(int level, bool isVip) const override;

private:
    std::unique_ptr<ExtendedSettings> m_settings;
    std::vector<engine::Ref<LevelInfo>> m_levels;
};

/// Changes one parameter of a vehicle or of its shells, temporarily or permanently.
class IBuff : public virtual IImproveable
{
public:
    virtual int Id() const = 0;
    virtual std::string Name() const = 0;   // a text key
    virtual std::string Description() const = 0;   // a text key
    virtual std::string Icon() const = 0;
    virtual std::string IconHangar() const = 0;
    virtual Setting Type() const = 0;   // the parameter that it changes
    virtual KV::ImpactType ImpactType() const = 0;
    virtual VisualVehicleEffectType VisualEffect() const = 0;
    virtual bool IsAplliedByPercents() const = 0;
    virtual bool ShowNotification() const = 0;
    virtual bool AddParameters() const = 0;   // adds the parameter to a vehicle that lacks it
    virtual bool IsNegative() const = 0;
    virtual bool IsForShells() const = 0;
    virtual bool CalcFromBaseSettings() const = 0;
    virtual bool IsIndividualProductionsOnly() const = 0;
    virtual const std::vector<engine::Ref<IBuff>>& DestroyBuffs() const = 0;   // the buffs that it ends
    virtual bool IsLocal() const = 0;
    virtual void PopulateDestroyBuffs(
        const std::vector<int>& destroyBuffs, const engine::OrderedMap<int, engine::Ref<IBuff>>& buffs) = 0;
};

class Buff final : public ImprovableAbstract, public virtual IBuff
{
public:
    explicit Buff(const engine::Json& entry);

    int Id() const override { return m_id; }
    std::string Name() const override { return m_name; }
    std::string Description() const override { return m_description; }
    std::string Icon() const override { return m_icon; }
    std::string IconHangar() const override { return m_iconHangar; }
    Setting Type() const override { return m_type; }
    KV::ImpactType ImpactType() const override { return m_impactType; }
    VisualVehicleEffectType VisualEffect() const override { return m_visualEffect; }
    bool IsAplliedByPercents() const override { return m_isAppliedByPercents; }
    bool ShowNotification() const override { return m_showNotification; }
    bool AddParameters() const override { return m_addParameters; }
    bool IsNegative() const override { return m_isNegative; }
    bool IsForShells() const override { return m_isForShells; }
    bool CalcFromBaseSettings() const override { return m_calcFromBaseSettings; }
    bool IsIndividualProductionsOnly() const override { return m_isIndividualProductionsOnly; }
    const std::vector<engine::Ref<IBuff>>& DestroyBuffs() const override { return m_destroyBuffs; }
    bool IsLocal() const override { return m_isLocal; }
    void PopulateDestroyBuffs(
        const std::vector<int>& destroyBuffs, const engine::OrderedMap<int, engine::Ref<IBuff>>& buffs) override;

private:
    int m_id = -1;
    std::string m_name;
    std::string m_description;
    std::string m_icon;
    std::string m_iconHangar;
    Setting m_type = Setting(-1);
    KV::ImpactType m_impactType = {};
    VisualVehicleEffectType m_visualEffect = VisualVehicleEffectType(-1);
    bool m_isAppliedByPercents = false;
    bool m_showNotification = false;
    bool m_addParameters = false;
    bool m_isNegative = false;
    bool m_isForShells = false;
    bool m_calcFromBaseSettings = false;
    bool m_isIndividualProductionsOnly = false;
    bool m_isLocal = false;
    std::vector<engine::Ref<IBuff>> m_destroyBuffs;
};

/// A consumable's prices for a group of vehicles.
class ConsumablePriceInfo
{
public:
    explicit ConsumablePriceInfo(const engine::Json& entry);

    const std::string& Name() const { return m_name; }
    const std::vector<int>& Units() const { return m_units; }
    engine::Ref<CurrencyValue> Price() const { return m_price; }
    engine::Ref<CurrencyValue> SellPrice() const { return m_sellPrice; }
    /// The price is the vehicle's damage times a factor between MinDamageMultiplier and MaxDamageMultiplier.
    bool UseDamageCalculatedPrice() const { return m_useDamageCalculatedPrice; }
    float MinDamageMultiplier() const { return m_minDamageMultiplier; }
    float MaxDamageMultiplier() const { return m_maxDamageMultiplier; }
    float SellMultiplier() const { return m_sellMultiplier; }

private:
    std::string m_name;
    std::vector<int> m_units;
    engine::Ref<CurrencyValue> m_price;
    engine::Ref<CurrencyValue> m_sellPrice;
    bool m_useDamageCalculatedPrice = false;
    float m_minDamageMultiplier = 1;
    float m_maxDamageMultiplier = 1;
    float m_sellMultiplier = 1;
};

/// The game server's record of a consumable. The other modules work with KV::IConsumable.
class IConsumable : public virtual IImproveable
{
public:
    virtual int Id() const = 0;
    virtual std::string Name() const = 0;
    virtual std::string Description() const = 0;
    virtual std::string Icon() const = 0;   // when empty, the definition's icon is used
    virtual ConsumableType Type() const = 0;
    virtual KV::ImpactType ImpactType() const = 0;
    virtual ConsumableSlotType SlotType() const = 0;
    virtual bool ShowNotification() const = 0;
    virtual bool IsHidden() const = 0;
    virtual bool IsVip() const = 0;
    virtual bool IsClansOnly() const = 0;
    virtual bool CalcFromBaseSettings() const = 0;
    virtual bool IsComingSoon() const = 0;
    virtual int Lifetime() const = 0;   // seconds; 0 means unlimited
    virtual const std::vector<engine::Ref<IBuff>>& Buffs() const = 0;   // the buffs that it starts
    virtual const std::vector<engine::Ref<IBuff>>& BlockBuffs() const = 0;   // the buffs that prevent its use
    virtual const std::vector<engine::Ref<IBuff>>& DestroyBuffs() const = 0;   // the buffs that it ends
    virtual const std::vector<engine::Ref<Unit>>& Units() const = 0;   // the vehicles that it fits; empty means all
    virtual const std::vector<CritZoneType>& CritZonesTypes() const = 0;
    virtual const std::vector<ConsumablePriceInfo>& Prices() const = 0;   // the last entry for a vehicle wins
};

class Consumable final : public ImprovableAbstract, public virtual IConsumable
{
public:
    /// Looks its vehicles and buffs up in the catalogue. Throws when the entry is incomplete.
    Consumable(const engine::Json& entry, const UnitsDB& db, ILogger& logger);

    int Id() const override { return m_id; }
    std::string Name() const override { return m_name; }
    std::string Description() const override { return m_description; }
    std::string Icon() const override { return m_icon; }
    ConsumableType Type() const override { return m_type; }
    KV::ImpactType ImpactType() const override { return m_impactType; }
    ConsumableSlotType SlotType() const override { return m_slotType; }
    bool ShowNotification() const override { return true; }
    bool IsHidden() const override { return m_isHidden; }
    bool IsVip() const override { return m_isVip; }
    bool IsClansOnly() const override { return m_isClansOnly; }
    bool CalcFromBaseSettings() const override { return m_calcFromBaseSettings; }
    bool IsComingSoon() const override { return m_isComingSoon; }
    int Lifetime() const override { return m_lifetime; }
    const std::vector<engine::Ref<IBuff>>& Buffs() const override { return m_buffs; }
    const std::vector<engine::Ref<IBuff>>& BlockBuffs() const override { return m_blockBuffs; }
    const std::vector<engine::Ref<IBuff>>& DestroyBuffs() const override { return m_destroyBuffs; }
    const std::vector<engine::Ref<Unit>>& Units() const override { return m_units; }
    const std::vector<CritZoneType>& CritZonesTypes() const override { return m_critZonesTypes; }
    const std::vector<ConsumablePriceInfo>& Prices() const override { return m_prices; }

private:
    int m_id = 0;
    std::string m_name;
    std::string m_description;
    std::string m_icon;
    ConsumableType m_type = {};
    KV::ImpactType m_impactType = {};
    ConsumableSlotType m_slotType = {};
    bool m_isHidden = false;
    bool m_isVip = false;
    bool m_isClansOnly = false;
    bool m_calcFromBaseSettings = false;
    bool m_isComingSoon = false;
    int m_lifetime = 0;
    std::vector<engine::Ref<Unit>> m_units;
    std::vector<engine::Ref<IBuff>> m_buffs;
    std::vector<engine::Ref<IBuff>> m_blockBuffs;
    std::vector<engine::Ref<IBuff>> m_destroyBuffs;
    std::vector<CritZoneType> m_critZonesTypes;
    std::vector<ConsumablePriceInfo> m_prices;
};

/// A module type: the parameters that it raises and the prices of its levels.
class UnitModuleInfo final : public engine::Object
{
public:
    explicit UnitModuleInfo(const engine::Json& entry);

    ModuleType Type() const { return m_type; }
    VehicleParameter Primary() const { return m_primary; }
    VehicleParameter Secondary() const { return m_secondary; }
    const engine::Decimal& PriceRatio() const { return m_priceRatio; }
    const std::vector<int64_t>& Prices() const { return m_prices; }
    engine::Ref<CurrencyValue> GetPrice(int index) const;

private:
    ModuleType m_type = {};
    VehicleParameter m_primary = {};
    VehicleParameter m_secondary = {};
    engine::Decimal m_priceRatio = 1;
    std::vector<int64_t> m_prices;
};

/// The module tables that all vehicles share.
class UnitModulesInfo final : public engine::Object
{
public:
    explicit UnitModulesInfo(const engine::Json& entry);

    const std::vector<ModuleType>& ModulesTypes() const { return m_modulesTypes; }
    UnitModuleInfo& GetModule(ModuleType type) const;
    engine::Ref<CurrencyValue> GetSpeedupPrice(int index) const;   // a copy
    float GetInventionTime(int index) const;   // minutes
    const std::vector<float>& InventionTime() const { return m_inventionTime; }
    std::vector<engine::Ref<UnitModuleInfo>> GetModulesWithParameter(VehicleParameter parameter) const;

private:
    std::vector<engine::Ref<CurrencyValue>> m_speedupPrices;   // by level
    std::vector<float> m_inventionTime;   // minutes, by level
    engine::OrderedMap<ModuleType, engine::Ref<UnitModuleInfo>> m_modules;
    std::vector<ModuleType> m_modulesTypes;
};

/// The gains and prices of one module's levels on one vehicle. Gains are totals, not increments over the last level.
class UnitUpgrades final : public engine::Object
{
public:
    explicit UnitUpgrades(const engine::Json& list);

    int Length() const { return int(m_primary.size()); }
    float GetPrimary(int index) const { return m_primary.at(index); }
    float GetSecondary(int index) const { return m_secondary.at(index); }
    engine::Ref<CurrencyValue> GetPrice(int index) const;

private:
    std::vector<float> m_primary;
    std::vector<float> m_secondary;
    std::vector<int64_t> m_price;
};

/// A vehicle model of the catalogue. Units are compared by identity.
class Unit final : public engine::Object
{
public:
    Unit();   // a placeholder for a vehicle that the catalogue lacks
    Unit(const engine::Json& entry, engine::Ref<UnitModulesInfo> modulesInfo);

    int Id() const { return m_id; }
    const std::string& Name() const { return m_name; }
    float TreeVerticalPosition() const { return m_treeVerticalPosition; }
    int Group() const { return m_group; }
    TankOwner Bloc() const { return m_bloc; }
    int Level() const { return m_level; }
    KV::Status Status() const { return m_status; }
    bool IsHidden() const { return m_isHidden; }
    bool IsPremium() const { return m_isPremium; }
    bool IgnoreCritHits() const { return m_ignoreCritHits; }
    bool IsComingSoon() const { return m_isComingSoon; }
    int MaxSilverShells() const { return m_maxSilverShells; }
    int MaxGoldShells() const { return m_maxGoldShells; }
    engine::Ref<CurrencyValue> BuyPrice() const { return m_buyPrice; }
    engine::Ref<CurrencyValue> SellPrice() const { return m_sellPrice; }
    engine::Ref<CurrencyValue> ResearchPrice() const { return m_researchPrice; }
    KV::Settings& Settings() const { return *m_settings; }
    const std::vector<engine::Ref<Unit>>& Unlocks() const { return m_unlocks; }   // unlocked by researching it
    const std::vector<AwardParameter>& AwardParameters() const { return m_awardParameters; }

    UnitUpgrades& GetUpgrades(ModuleType type) const;
    float GetMinLevelDamage() const;
    float GetMaxLevelDamage() const;   // with every module at its last level
    void PopulateUnlockUnits(const std::vector<int>& ids, const engine::OrderedMap<int, engine::Ref<Unit>>& units);

private:
    int m_id = -1;
    std::string m_name = "no_name";
    float m_treeVerticalPosition = 0;
    int m_group = -1;
    TankOwner m_bloc = {};
    int m_level = -1;
    KV::Status m_status = {};
    bool m_isHidden = true;
    bool m_isPremium = false;
    bool m_ignoreCritHits = false;
    bool m_isComingSoon = false;
    int m_maxSilverShells = 0;
    int m_maxGoldShells = 0;
    engine::Ref<CurrencyValue> m_buyPrice;
    engine::Ref<CurrencyValue> m_sellPrice;
    engine::Ref<CurrencyValue> m_researchPrice;
    engine::Ref<KV::Settings> m_settings;
    std::vector<engine::Ref<Unit>> m_unlocks;   // two that unlock each other would never be freed
    engine::OrderedMap<ModuleType, engine::Ref<UnitUpgrades>> m_upgrades;
    engine::Ref<UnitModulesInfo> m_modulesInfo;
    std::vector<AwardParameter> m_awardParameters;
};

class UnitsDB final : public engine::Object
{
public:
    /// Throws for a missing section or an invalid entry.
    UnitsDB(const engine::Json& source, engine::Ref<ILogger> logger);

    bool HasUnit(int id) const { return m_units.Has(id); }
    engine::Ref<Unit> GetUnit(int id) const { return m_units.Get(id); }
    bool HasConsumable(int id) const { return m_consumables.Has(id); }
    engine::Ref<IConsumable> GetConsumable(int id) const { return m_consumables.Get(id); }
    IBuff& GetBuff(int id) const;   // throws for an unknown id
    std::vector<engine::Ref<IBuff>> Buffs() const { return m_buffs.Values(); }
    engine::Ref<UnitModulesInfo> Modules() const { return m_modules; }

private:
    void ReadBuffs(const engine::Json& source);
    void ReadUnits(const engine::Json& source);
    void ReadConsumables(const engine::Json& source);

    engine::OrderedMap<int, engine::Ref<IBuff>> m_buffs;
    engine::Ref<UnitModulesInfo> m_modules;
    engine::OrderedMap<int, engine::Ref<Unit>> m_units;
    engine::OrderedMap<int, engine::Ref<IConsumable>> m_consumables;
    engine::Ref<ILogger> m_logger;
};
}
