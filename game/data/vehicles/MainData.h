/*
 * Puts vehicles, consumables, slots, rewards and a few game flags behind the single interface
 * IMainData. Many getters are const yet fill mutable caches, so a first call can load assets and
 * change the object. The caches depend on one another: the list and its id or slot maps are filled
 * together and have to be changed together. Values from the field list and from server messages
 * end up in the same members, and the later one wins. Messages arrive through Reaction once
 * StepStart has subscribed.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/scene/Routine.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/consumables/SlotTable.h"

namespace KV
{
class IDataContainer;
class IDataHandler;
class IProfile;
class ISceneManager;
class IStatistics;
class IStore;
class IUI;
class VehicleHangar;
// Declared with its underlying type so that it can be used here without its header; the type has
// to match the one in the definition.
enum class DataKey : int;

/// Holds the vehicles and the consumable definitions. They are loaded on first use and kept for the whole run.
class MainData : public NodeSenderBase, public virtual IMainData
{
public:
    void Fields(engine::FieldList& fields) override;
    // Has to run before PlayerListInfo() or ConsumableSlotsCount() is used, because it sets what
    // they return.
    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;
    void Reaction(Message message, engine::Params& parameters) override;

    // Vehicles
    std::vector<engine::Ref<IUnitHangar>> HangarUnits() const override;
    std::vector<engine::Ref<IUnitBattle>> BattleUnits() const override;
    // Counts only the status Bought; Group(), HasAliveUnits() and OnReturnFromBattle() work on
    // this set.
    std::vector<engine::Ref<IUnitHangar>> MyUnits() const override;
    std::vector<engine::Ref<IUIUnit>> VehicleItems() const override;
    std::vector<engine::Ref<IUIUnit>> GetUnitsByCountry(int country) const override;
    // An unknown id is logged as an error and gives an empty reference, here and in GetUnitHangar.
    engine::Ref<IUnitBattle> GetUnitBattle(int id) const override;
    engine::Ref<IUnitHangar> GetUnitHangar(int id) const override;
    // Can be empty when nothing is selected and no vehicle is bought, so callers have to check it.
    engine::Ref<IUnitHangar> SelectedHangarUnit() const override;
    void RemoveVehicle(int id) override;
    int Group() const override;
    bool HasAliveUnits() const override;
    void OnReturnFromBattle() override;
    void BeforeHangarEnter() override;

    // Consumables
    const std::vector<engine::Ref<IConsumableEntity>>& Consumables() const override;
    std::vector<engine::Ref<IUIConsumable>> UIConsumables() const override;
    std::vector<engine::Ref<IUIConsumable>> UIClanConsumables() const override;
    // Logs an error for an unknown id. The typed look-ups below give null without logging, also
    // when the id belongs to another slot type.
    engine::Ref<IConsumableEntity> GetConsumableByID(int id) const override;
    engine::Ref<IConsumable> GetWheelsByID(int id) const override;
    engine::Ref<IConsumable> GetVisualModuleByID(int id) const override;
    engine::Ref<IDecal> GetDecalByID(int id) const override;
    engine::Ref<ICamouflage> GetCamouflageByID(int id) const override;
    // ConsumableSlotType::None stands for any slot type.
    std::vector<engine::Ref<IConsumableEntity>> GetConsumablesByUnit(
        engine::Ref<UnitsDB::Unit> unit, ConsumableSlotType slotType) const override;
    std::vector<engine::Ref<IConsumableEntity>> GetConsumablesBySlotType(
        ConsumableSlotType type, bool withHidden) const override;
    // Refreshes the definitions in place; the list and the maps stay as they are.
    void ResetConsumables() override;
    // Each call makes a new copy of the asset, and the result is empty when there is no asset to
    // copy.
    engine::Ref<IShellItemHolder> LoadShellItemHolder() override;

    // Slots
    const std::vector<ConsumableSlotType>& ConsumableTypes() const override { return m_consumableTypes; }
    // Positions do not match those of the default ConsumableTypes(): camouflages are at 0 here but
    // at 1 there, because this list has no entry for Upgrade.
    const std::vector<int>& ConsumableSlotsCount() const override { return m_consumableSlotsCount; }
    const SlotTable& Slots() const override { return m_slots; }
    // Not part of the overridden interface, so it needs a MainData and not just an IMainData.
    const std::vector<int>& GetSlotsByID(ConsumableSlotType type) const { return m_slots.IdsOf(type); }

    // Hangar slots, rewards and ranks
    int StartHangarSlots() const override { return m_startHangarSlots; }
    void SetStartHangarSlots(int count) { m_startHangarSlots = count; }
    const std::vector<engine::Ref<CurrencyValue>>& HangarSlotPrices() const override { return m_hangarSlotPrices; }
    // Taken by value and moved, so a caller that passes a temporary causes no copy of the vector.
    void SetHangarSlotPrices(std::vector<engine::Ref<CurrencyValue>> prices) { m_hangarSlotPrices = std::move(prices); }
    engine::Ref<CurrencyValue> RewardConnectSocialNet() const override { return m_rewardConnectSocialNet; }
    void SetRewardConnectSocialNet(engine::Ref<CurrencyValue> reward) override { m_rewardConnectSocialNet = reward; }
    engine::Ref<CurrencyValue> RewardJoinToClan() const override { return m_rewardJoinToClan; }
    void SetRewardJoinToClan(engine::Ref<CurrencyValue> reward) override { m_rewardJoinToClan = reward; }
    engine::Ref<IUIRanksInfo> RanksInfo() const override;
    engine::Ref<IUIDailyAwards> Rewards() const override;

    // Settings and flags
    IPlayerListInfo& PlayerListInfo() const override { return *m_playerListInfo; }
    const std::vector<Setting>& DisplayingParameters() const override { return m_displayingParameters; }
    const std::vector<Setting>& CrewDisplayingParameters() const override { return m_crewDisplayingParameters; }
    std::string CurrentResourcesFolder() const override;
    float DurationDeltaHP() const override { return m_durationDeltaHP; }
    int TimeToCloseRoom() const override { return m_timeToCloseRoom; }
    // Set from outside through SetBattleEnded and cleared by this class when a hangar map has
    // loaded.
    bool BattleEnded() const override { return m_isBattleEnded; }
    void SetBattleEnded(bool ended) override { m_isBattleEnded = ended; }
    bool IsNewYear() const override { return m_isNewYear; }
    void SetIsNewYear(bool value) override { m_isNewYear = value; }
    bool IsHalloween() const override { return m_isHalloween; }
    void SetIsHalloween(bool value) override { m_isHalloween = value; }

protected:
    /// Makes the working copy of a vehicle asset, and prepares the copies once all of them exist.
    virtual engine::Ref<VehicleHangar> CopyUnit(const engine::Ref<VehicleHangar>& asset) const;
    virtual void InitUnit(VehicleHangar& vehicle) const;

private:
    // Loads on first use. Code that reads m_unitsByID has to call this first, as FindUnit does.
    const std::vector<engine::Ref<VehicleHangar>>& Units() const;
    engine::Ref<VehicleHangar> FindUnit(int id) const;
    // Returns null both for an unknown id and for a known one of another slot type.
    engine::Ref<IConsumable> FindConsumable(ConsumableSlotType type, int id) const;
    std::vector<engine::Ref<ISender>> Senders() const;
    void AnswerRequest(DataKey key);
    void SelectHangarUnit(int id);
    void SetServerData(const engine::Params& parameters);
    engine::Routine EnterHangar();

    float m_durationDeltaHP = 0;
    std::vector<Setting> m_displayingParameters;
    std::vector<Setting> m_crewDisplayingParameters;
    SlotTable m_slots;
    std::vector<ConsumableSlotType> m_consumableTypes{ConsumableSlotType::Upgrade, ConsumableSlotType::Camouflages,
        ConsumableSlotType::VisualModules, ConsumableSlotType::Wheels,
        ConsumableSlotType::Consumables};   // the shop's tabs
    // The default holds until the field list or the server's Slots data replaces it.
    int m_startHangarSlots = 3;
    int m_timeToCloseRoom = 40;   // seconds

    // Being empty is the sign that nothing is loaded, so there is no separate flag.
    mutable std::vector<engine::Ref<VehicleHangar>> m_units;
    mutable std::unordered_map<int, engine::Ref<VehicleHangar>> m_unitsByID;
    // Optional, so that "not loaded yet" differs from "loaded, but empty". An empty catalogue is
    // therefore read only once.
    mutable std::optional<std::vector<engine::Ref<IConsumableEntity>>> m_consumables;
    // This map and the next one are filled by Consumables(), which has to be called before either
    // is read.
    mutable std::unordered_map<int, engine::Ref<IConsumableEntity>> m_consumablesByID;
    mutable engine::OrderedMap<ConsumableSlotType, std::vector<engine::Ref<IConsumableEntity>>> m_consumablesBySlotType;
    std::vector<int> m_consumableSlotsCount;

    // Mutable because SelectedHangarUnit() is const but remembers its choice. Empty means that no
    // choice has been made.
    mutable engine::Ref<IUnitHangar> m_currentUnitSelected;
    // Empty until StepCreate; PlayerListInfo() dereferences it without a check.
    engine::Ref<IPlayerListInfo> m_playerListInfo;
    std::vector<engine::Ref<CurrencyValue>> m_hangarSlotPrices;
    engine::Ref<CurrencyValue> m_rewardConnectSocialNet;
    engine::Ref<CurrencyValue> m_rewardJoinToClan;
    bool m_isBattleEnded = false;
    bool m_isNewYear = false;
    bool m_isHalloween = false;

    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<IProfile> m_profile;
    engine::Injected<IDataContainer> m_dataContainer;
    engine::Injected<IDataHandler> m_dataHandler{engine::Optional};   // not bound in the sandbox
    engine::Injected<IStore> m_store{engine::Optional};   // not bound in the sandbox
    engine::Injected<IStatistics> m_statistics;
    engine::Injected<IUI> m_ui;
};
}
