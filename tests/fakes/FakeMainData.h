/*
 * Holds the game's shared data as plain public fields, which a test fills before it runs the code
 * that reads them. Getters hand out the fields as they are, and the lookups by id search a map
 * kept for that purpose. Some lists and objects have no field and come back empty, while a few
 * calls throw through Unused(). The fields don't follow from one another, so a test that needs two
 * of them to agree has to fill both.
 */
#pragma once

#include "engine/base/OrderedMap.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/consumables/IConsumableEntity.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// What the game holds, as far as a test fills it.
class FakeMainData final : public FakeService<IMainData>
{
public:
    bool isNewYear{};
    bool isHalloween{};
    // PlayerListInfo() dereferences this, so a test has to set it before anything asks for the
    // players.
    engine::Ref<IPlayerListInfo> playerListInfo;
    engine::Ref<CurrencyValue> rewardConnectSocialNet;
    engine::Ref<CurrencyValue> rewardJoinToClan;
    std::vector<engine::Ref<IConsumableEntity>> consumables;
    std::vector<engine::Ref<IUnitHangar>> hangarUnits;
    // Not worked out from hangarUnits: a full hangar still reports no living units until the test
    // sets this.
    bool hasAliveUnits{};
    std::vector<engine::Ref<CurrencyValue>> hangarSlotPrices;
    engine::Ref<IUnitHangar> selectedHangarUnit;
    std::vector<Setting> displayingParameters;
    std::vector<Setting> crewDisplayingParameters;
    std::vector<ConsumableSlotType> consumableTypes;
    std::vector<int> consumableSlotsCount;
    bool battleEnded{};
    // Read by GetUnitHangar() alone. A unit that is put only into hangarUnits isn't found by its
    // id, and one that is put only here is missing from HangarUnits().
    engine::OrderedMap<int, engine::Ref<IUnitHangar>> unitsByID;
    engine::OrderedMap<int, engine::Ref<IConsumable>> wheels;   // these four by id
    engine::OrderedMap<int, engine::Ref<IConsumable>> visualModules;
    engine::OrderedMap<int, engine::Ref<IDecal>> decals;
    engine::OrderedMap<int, engine::Ref<ICamouflage>> camouflages;

    int Group() const override { return 0; }
    bool IsNewYear() const override { return isNewYear; }
    void SetIsNewYear(bool value) override { isNewYear = value; }
    bool IsHalloween() const override { return isHalloween; }
    void SetIsHalloween(bool value) override { isHalloween = value; }
    // The method is const, yet the caller gets an object it may change, because constness covers
    // the Ref and not what it points to.
    IPlayerListInfo& PlayerListInfo() const override { return *playerListInfo; }
    engine::Ref<CurrencyValue> RewardConnectSocialNet() const override { return rewardConnectSocialNet; }
    void SetRewardConnectSocialNet(engine::Ref<CurrencyValue> reward) override { rewardConnectSocialNet = reward; }
    engine::Ref<CurrencyValue> RewardJoinToClan() const override { return rewardJoinToClan; }
    void SetRewardJoinToClan(engine::Ref<CurrencyValue> reward) override { rewardJoinToClan = reward; }
    engine::Ref<IUIDailyAwards> Rewards() const override { return {}; }
    std::vector<engine::Ref<IUIUnit>> VehicleItems() const override { return {}; }
    const std::vector<engine::Ref<IConsumableEntity>>& Consumables() const override { return consumables; }
    // Returns the list by value, unlike Consumables(), so a caller that reorders or shortens its
    // copy leaves the field alone.
    std::vector<engine::Ref<IUnitHangar>> HangarUnits() const override { return hangarUnits; }
    bool HasAliveUnits() const override { return hasAliveUnits; }
    int StartHangarSlots() const override { return 0; }
    engine::Ref<IUIRanksInfo> RanksInfo() const override { return {}; }
    const std::vector<engine::Ref<CurrencyValue>>& HangarSlotPrices() const override { return hangarSlotPrices; }
    std::vector<engine::Ref<IUnitBattle>> BattleUnits() const override { return {}; }
    // Stays empty even when hangarUnits has entries.
    std::vector<engine::Ref<IUnitHangar>> MyUnits() const override { return {}; }
    engine::Ref<IUnitHangar> SelectedHangarUnit() const override { return selectedHangarUnit; }
    const std::vector<Setting>& DisplayingParameters() const override { return displayingParameters; }
    const std::vector<Setting>& CrewDisplayingParameters() const override { return crewDisplayingParameters; }
    const std::vector<ConsumableSlotType>& ConsumableTypes() const override { return consumableTypes; }
    const std::vector<int>& ConsumableSlotsCount() const override { return consumableSlotsCount; }
    std::vector<engine::Ref<IUIConsumable>> UIConsumables() const override { return {}; }
    std::vector<engine::Ref<IUIConsumable>> UIClanConsumables() const override { return {}; }
    bool BattleEnded() const override { return battleEnded; }
    void SetBattleEnded(bool ended) override { battleEnded = ended; }
    int TimeToCloseRoom() const override { return 0; }
    std::string CurrentResourcesFolder() const override { return {}; }
    float DurationDeltaHP() const override { return 0; }
    void RemoveVehicle(int id) override {}
    // Throws rather than returning an empty Ref, so an unexpected call shows up at once and not
    // later as a missing object.
    engine::Ref<IShellItemHolder> LoadShellItemHolder() override { Unused(); }
    // Nothing is checked here or in the similar lookups below: what an unknown id gives is decided
    // by OrderedMap::Get().
    engine::Ref<IConsumable> GetWheelsByID(int id) const override { return wheels.Get(id); }
    engine::Ref<IConsumable> GetVisualModuleByID(int id) const override { return visualModules.Get(id); }
    engine::Ref<IDecal> GetDecalByID(int id) const override { return decals.Get(id); }
    engine::Ref<ICamouflage> GetCamouflageByID(int id) const override { return camouflages.Get(id); }
    engine::Ref<IUnitBattle> GetUnitBattle(int id) const override { Unused(); }
    engine::Ref<IUnitHangar> GetUnitHangar(int id) const override { return unitsByID.Get(id); }
    // Doesn't search consumables, so it throws even for an id that the test has put into that
    // list.
    engine::Ref<IConsumableEntity> GetConsumableByID(int id) const override { Unused(); }
    std::vector<engine::Ref<IConsumableEntity>> GetConsumablesByUnit(
        engine::Ref<UnitsDB::Unit> unit, ConsumableSlotType slotType) const override
    {
        Unused();
    }
    // Filters the same list that Consumables() returns and keeps its order: for entries of types
    // A, B, A, asking for A gives the first and the third. The result is the same for either value
    // of withHidden, and it is empty when nothing matches.
    std::vector<engine::Ref<IConsumableEntity>> GetConsumablesBySlotType(
        ConsumableSlotType type, bool withHidden) const override
    {
        std::vector<engine::Ref<IConsumableEntity>> found;
        // The back inserter grows the empty result as matches come. The filter calls into each
        // entry, so the list must not hold an empty Ref.
        std::ranges::copy_if(consumables, std::back_inserter(found),
            [type](const auto& consumable) { return consumable->SlotType() == type; });
        return found;
    }
    const SlotTable& Slots() const override { Unused(); }
    std::vector<engine::Ref<IUIUnit>> GetUnitsByCountry(int country) const override { Unused(); }
    // These three hooks leave the fields as they are; ResetConsumables() doesn't empty consumables
    // either.
    void OnReturnFromBattle() override {}
    void BeforeHangarEnter() override {}
    void ResetConsumables() override {}
};
}
