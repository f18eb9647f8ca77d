/*
 * Gathers one vehicle's asset data, server state, modules and consumables in a single object,
 * which the garage, the battle and the model code reach through separate interfaces. Changes to
 * what the vehicle carries clear m_isCalculated, and the parameters are worked out again when they
 * are next needed. Because the getters are const, the caches and the collections that they hand
 * out are mutable. Wishes to buy, sell or install leave as events, and the answers come back
 * through Reaction.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/scene/Routine.h"
#include "game/core/bus/SenderBase.h"
#include "game/core/values/Settings.h"
#include "game/data/vehicles/OwnedPaints.h"
#include "game/interfaces/battle/AwardParameter.h"
#include "game/interfaces/data/IModelEntity.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/UnitClass.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/data/modules/VehicleModules.h"
#include "game/interfaces/economy/SaleEnd.h"

namespace KV
{
// Declarations are enough here, since the header uses these classes through references, Ref and
// Injected. A source file that calls their methods has to include the full header.
class GlobalMaxSettings;
class IDataContainer;
class IDataHandler;
class ILogger;
class INotificationDispatcher;
class ISceneManager;
class IStore;
class UniversalParams;
// An enum can be declared ahead of its definition if its underlying type is given. The int here
// has to match the one in the definition.
enum class DataKey : int;
enum class StoreActionType : int;

/// A vehicle in the hangar. Its asset defines it; the game server provides its status, upgrades and consumables.
/// VehicleHangarConsumables.cpp has what it carries, VehicleParameters.cpp the numbers that the garage shows, and
/// VehicleHangar.cpp the rest.
class VehicleHangar final : public ScriptableSenderBase,
                            public virtual IUIUnit,
                            public virtual IUnitHangar,
                            public virtual IUnitBattle,
                            public virtual IModelEntity
{
public:
    using Lines = std::vector<engine::Ref<UniversalParams>>;   // consumable id, slot id and count each

    void Fields(engine::FieldList& fields) override;

    // Asset data
    int ID() const override { return m_id; }
    std::string Name() const override { return m_name; }
    std::string DescriptionTank() const override { return m_description; }
    std::string TemplatePath() const override { return m_templatePath; }
    // The model and the template share one path, so a change to the asset's templatePath field
    // affects both getters.
    std::string ModelPath() const override { return m_templatePath; }
    int Level() const override { return m_level; }
    float TreePos() const override { return m_treePos; }
    KV::UnitClass UnitClass() const override { return m_vehicleClass; }
    engine::Ref<engine::Sprite> Sprite() const override;

    // Catalogue data
    engine::Ref<UnitsDB::Unit> Unit() const override { return m_unit; }
    // Supplies the catalogue entry that the getters below and the prices read without a null
    // check, so it has to be called before them. It also drops the cached awards and marks the
    // parameters stale.
    void SetUnit(engine::Ref<UnitsDB::Unit> unit);
    bool IsUnderdone() const override { return m_isUnderdone; }
    void SetIsUnderdone(bool underdone) { m_isUnderdone = underdone; }
    TankOwner Bloc() const override;
    bool IsHidden() const override;
    bool IsPremium() const override;
    int VehicleGroup() const override;
    const std::vector<engine::Ref<UnitsDB::Unit>>& UnlockUnits() const override;
    const std::vector<AwardParameter>& AwardParameters() const;
    // The reference leads into a cache that SetUnit clears. Fetch it again after a change of unit.
    const engine::OrderedMap<StatisticParameter, AwardParameter>& AwardsDictionary() const override;

    // Status
    void Init() override;
    void LoadFromServer() override;
    // The same call as LoadFromServer, so a change to the loading affects this one too.
    void InitStatus() { LoadFromServer(); }
    KV::Status Status() const override;
    // This setter and ChangeStatus do the same: they store the value, tell no one and leave the
    // parameters as they are. Research and Unlock are the calls that also announce the change.
    void SetStatus(KV::Status status) override { m_currentStatus = status; }
    void ChangeStatus(KV::Status status) override { m_currentStatus = status; }
    void Research() override;
    void Unlock() override;
    bool IsDestroyed() const override { return m_isDestroyed; }
    void SetIsDestroyed(bool destroyed) override { m_isDestroyed = destroyed; }
    bool IsActive() const override { return m_isActive; }
    void SetIsActive(bool active) override { m_isActive = active; }

    // Parameters
    KV::Settings& Settings() const override;
    KV::Settings& UnconsumabledSettings() const override;
    engine::Ref<KV::Settings> BaseSettings() const override;
    // Clears a flag and calculates nothing, so it is cheap to call after each change. Several
    // changes before the next read cost one calculation.
    void RefreshParameters() override { m_isCalculated = false; }
    void ApplyModules() override { m_modules.Apply(); }
    float GetMaxParameter(Setting parameter) const override;
    // Hands out the Clamper from the settings, whereas Damage and RoF copy the current value out
    // as a plain number.
    engine::Ref<Clamper> HP() const override { return Settings()[Setting::HP]; }
    float Damage() const override { return Settings()[Setting::Damage]->Current(); }
    float RoF() const override { return Settings()[Setting::RPM]->Current(); }
    engine::Ref<Clamper> GetDamageByShell(engine::Ref<IConsumable> shell, bool current, bool inBattle) const override;
    std::vector<engine::Ref<IUIParameter>> UIParameters(bool baseParameters, bool appliedDeltas) const override;
    std::vector<engine::Ref<IUIParameter>> GetDamageForUI(bool baseParameters, bool appliedDeltas) const override;

    // Prices
    engine::Ref<CurrencyValue> CurrentPrice() const override;
    engine::Ref<CurrencyValue> SellPrice() const override;
    int64_t SilverPrice() const override;
    int64_t GoldPrice() const override;
    engine::Ref<CurrencyValue> PriceAfterResearch() const override;
    engine::Ref<CurrencyValue> SalePrice() const override;
    // True only if the sale covers the vehicle's present status. It works out the full sale price
    // each time, and so also writes that method's log line while the sale is on.
    bool SaleExists() const override { return bool(SalePrice()); }
    float SalePercent() const override { return m_salePercent; }
    void SetSalePercent(float percent) override { m_salePercent = percent; }
    float SalePercentDiscountExp() const override { return m_salePercentDiscountExp; }
    void SetSalePercentDiscountExp(float percent) override { m_salePercentDiscountExp = percent; }
    int64_t SaleEndTime() const { return m_saleEnd.Time(); }   // Unix seconds
    void SetSaleEnd(SaleEnd end) { m_saleEnd = end; }
    float Discount() const override { return m_discount; }   // fraction off CurrentPrice, apart from any sale
    void SetDiscount(float discount) { m_discount = discount; }
    engine::Ref<Currency> ConsumeblesCost() const override;

    // Modules and experience
    VehicleModules& Modules() const override { return m_modules; }
    std::vector<engine::Ref<IUIModule>> UIModules() const override { return m_modules.GetUIArray(); }
    engine::Ref<VehicleUpgrades> Upgrades() const override;
    int GetMaxUpgradeLevel(ModuleType type) const override;
    ModuleType WaitingModuleType() const override;
    bool FullModulesUpgrade() const override;
    void OnModuleUpgrade(VehicleModule& module, bool boosted, bool start) override;
    int ExpectedModuleTime() const override { return m_expectedModuleTime; }
    void SetExpectedModuleTime(int time) override { m_expectedModuleTime = time; }
    int Expa() const override { return m_expa; }
    float ExpaFactor() const override { return m_expaFactor; }
    void SetExpaFactor(float factor) override { m_expaFactor = factor; }
    // The factor is applied inside, so pass the unscaled amount.
    void ChangeExpa(int delta) override;

    // Optional data, empty until a caller sets it
    std::string Picture() const override { return m_picture; }
    void SetPicture(std::string picture) { m_picture = std::move(picture); }
    float RocketDamage() const override { return m_rocketDamage; }
    void SetRocketDamage(float damage) { m_rocketDamage = damage; }
    float IRCMRoF() const override { return m_ircmRoF; }
    void SetIRCMRoF(float rate) { m_ircmRoF = rate; }
    engine::Ref<KV::HangarVehicle> HangarVehicle() const override { return m_hangarVehicle; }
    void SetHangarVehicle(engine::Ref<KV::HangarVehicle> model) { m_hangarVehicle = model; }
    engine::Ref<KV::BodykitController> BodykitController() const override { return m_bodykitController; }
    void SetBodykitController(engine::Ref<KV::BodykitController> controller) { m_bodykitController = controller; }
    engine::Ref<VehicleInfo> Info() const override { return m_info; }
    void SetInfo(engine::Ref<VehicleInfo> info) { m_info = info; }
    /// Adds or subtracts the gains that Info lists for a module level, counted from 1. Does nothing without Info.
    void ApplyModule(engine::OrderedMap<VehicleParameter, float>& parameters, ModuleType type, int level,
        bool positive) const override;

    // Consumables
    KV::Consumables& InstalledConsumables() const override { return m_installedConsumables; }
    std::vector<engine::Ref<IUIConsumable>> Consumables() const override;
    bool HasAmmo() const override;
    // Looks at the owned paints alone. A shell or another item that sits in a slot is not found
    // here; GetConsumableStatus checks the slots as well.
    bool HasConsumable(int id) const override { return m_paints.Has(id); }
    engine::Ref<IConsumable> GetBoughtConsumable(int id) const override;
    KV::Status GetConsumableStatus(int id) const override;
    // The keys are the item objects and not their ids, and the values are end times. The reference
    // leads into m_paints, so it follows later additions and removals.
    const engine::OrderedMap<engine::Ref<IConsumableHangar>, int>& ConsumablesDeathTimes() const override
    {
        return m_paints.EndTimes();
    }
    // A negative slotID leaves the slots alone, so nothing but a paint is then recorded, as an
    // owned item. A deathTime of 0 starts no watch for expiry. Pass false for `recalculate` when
    // installing several items, and call RefreshParameters once at the end.
    void OnInstallConsumable(int slotID, engine::Ref<IConsumableHangar> consumable, int count, int countBase,
        int deathTime, bool recalculate) override;
    void OnInstallConsumable(
        int slotID, int consumableID, int count, int countBase, int deathTime, bool recalculate) override;
    void AddBoughtConsumable(engine::Ref<IConsumableHangar> consumable, double deathTime) override;
    // Forgets the owned paints but does not touch the slots, so a paint that is installed stays on
    // the vehicle.
    void ClearBoughtConsumable() override { m_paints.Clear(); }
    void RemoveConsumable(engine::Ref<IConsumableHangar> consumable, bool fromStorage) override;
    // Ends the ownership and nothing else. RemoveConsumable is the complete way: it also frees the
    // slot, marks the parameters stale and announces the loss.
    void RemoveBoughtConsumable(int id) { m_paints.Remove(id); }
    /// Recalculates the parameters. `death` also announces that the player no longer owns the item.
    void OnRemoveConsumable(int id, bool death);
    /// Removes the installed item when `count` more of it would leave none. Returns whether it was not installed.
    bool BuySellConsumableStoreCallback(const IConsumable& consumable, int count);

    // Requests to the store. A count of 0 installs an owned item, a negative count sells.
    void BuySellConsumables(Lines lines, bool autoBuy);
    void InstallConsumables(const Lines& lines);
    void InstallConsumable(int id, int count);

    void SetAutoBuy(ConsumableSlotType slotType, bool value, int slotID) override;
    // Stores the choice without sending anything, which makes it the right call for a value that
    // came from the server. SetAutoBuy is for a new choice and sends it on.
    void SetAutoBuyResponse(ConsumableSlotType slotType, bool value, int slotID) override;
    // Maps each slot id to whether it is refilled. No value means that the slot type has no refill
    // at all, which differs from slots that are listed with false.
    std::optional<engine::OrderedMap<int, bool>> GetAutoBuy(ConsumableSlotType slotType) const override;

    void Reaction(Message message, engine::Params& parameters) override;

private:
    // Const, so that the const getters can run it. It can still write m_isCalculated, which is
    // mutable, and the settings objects behind the two Refs.
    void Calculate() const;
    engine::Ref<KV::Settings> ConsumableDeltas() const;
    std::vector<engine::Ref<IConsumableEntity>> Shells() const;

    // The price before m_discount, which CurrentPrice takes off.
    engine::Ref<CurrencyValue> PriceForStatus() const;

    void LeaveBattle();
    void DropSubscriber(const engine::Ref<ISubscriber>& subscriber);
    void BuyConsumable(const engine::Params& parameters);
    void BuyModule(ModuleType type);

    void StoreCallBack(const engine::Params& parameters);
    void ConsumableStoreCallback(const Lines& lines, StoreActionType action, bool isApplied);
    void ApplyAnswer(engine::Ref<IConsumableHangar> item, int slotID, int count, bool isInstall);
    engine::Ref<IConsumableHangar> OwnedOrNew(int id) const;
    engine::Routine EndLifeTimes();

    // Asset fields
    std::string m_name = "new_vehicle";
    std::string m_description = "new_description";
    engine::Ref<engine::Sprite> m_sprite;   // overrides the icon
    std::string m_icon = "no_icon";
    std::string m_templatePath;
    // Identifies the vehicle in store events and server requests, and StoreCallBack compares
    // answers with it. It stays -1 until the asset supplies a value.
    int m_id = -1;
    int m_level = 1;
    float m_treePos = 0;
    KV::UnitClass m_vehicleClass = KV::UnitClass::Light;
    KV::Status m_defaultStatus = KV::Status::Locked;
    engine::Ref<GlobalMaxSettings> m_globalMaxSettings;

    mutable KV::Status m_currentStatus = KV::Status::None;   // None until it is set or first read
    engine::Ref<UnitsDB::Unit> m_unit;
    bool m_isUnderdone = false;
    // Init resets this flag but leaves m_isActive as it was.
    bool m_isDestroyed = false;
    bool m_isActive = false;
    mutable engine::OrderedMap<StatisticParameter, AwardParameter> m_awardsDictionary;

    // The parameters are calculated lazily, because most vehicles are never displayed.
    mutable bool m_isCalculated = false;
    // Both settings objects are created together with the vehicle, so the Refs are not null before
    // the first calculation.
    engine::Ref<KV::Settings> m_settings = engine::New<KV::Settings>();
    engine::Ref<KV::Settings> m_unconsumabledSettings = engine::New<KV::Settings>();

    std::string m_picture;
    float m_rocketDamage = 0;
    float m_ircmRoF = 0;
    engine::Ref<KV::HangarVehicle> m_hangarVehicle;
    engine::Ref<KV::BodykitController> m_bodykitController;
    engine::Ref<VehicleInfo> m_info;

    // This and the next two are fractions of 1, so 0.25 means a quarter off, and 0 means no
    // reduction. m_discount lowers CurrentPrice in whatever status, m_salePercent lowers the
    // purchase price, and m_salePercentDiscountExp lowers the research price of a Locked or
    // Unlocked vehicle. The last two count only until m_saleEnd.
    float m_discount = 0;
    float m_salePercent = 0;
    float m_salePercentDiscountExp = 0;
    SaleEnd m_saleEnd;
    int m_expa = 0;
    // Multiplies what ChangeExpa receives; at 1 the amount is added unchanged.
    float m_expaFactor = 1;
    int m_expectedModuleTime = 0;
    // Mutable because Modules() is const and still returns a reference through which callers can
    // change the modules. The same holds for m_installedConsumables.
    mutable VehicleModules m_modules;

    mutable KV::Consumables m_installedConsumables;
    // The paints that the player owns for this vehicle, with their end times. A paint that is in
    // use is here and in its slot, while one that was taken off is here alone.
    OwnedPaints m_paints;
    // Handle of the one routine that removes expired paints. AddBoughtConsumable checks it so that
    // a second routine is not started beside it.
    engine::Run m_lifeTimes;
    bool m_refillsConsumables = true;   // after a battle, all three slots

    engine::Injected<IDataContainer> m_dataContainer;
    engine::Injected<IDataHandler> m_dataHandler;
    engine::Injected<IStore> m_store;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<INotificationDispatcher> m_notificationDispatcher;
    engine::Injected<IRoutineManager> m_routineManager;
    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<ILogger> m_logger{"vehicles"};
};
}
