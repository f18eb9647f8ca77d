#pragma once

#include "engine/base/objects/Object.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV::UnitsDB
{
class Unit;
}

namespace KV
{
class CurrencyValue;
class ICamouflage;
class IConsumable;
class IConsumableEntity;
class IDecal;
class IPlayerListInfo;
class IShellItemHolder;
class IUIConsumable;
class IUIDailyAwards;
class IUIRanksInfo;
class IUIUnit;
class IUnitBattle;
class IUnitHangar;
struct SlotTable;
enum class ConsumableSlotType : int;
enum class Setting : int;

/// What the garage and the battle share: the vehicles, the consumable definitions and their slots, the players of the
/// battle, and the rewards and seasons that the server has announced.
class IMainData : public virtual ISender, public virtual ISubscriber
{
public:
    virtual int Group() const = 0;   // the highest group among the player's vehicles; 0 without any
    virtual bool IsNewYear() const = 0;
    virtual void SetIsNewYear(bool value) = 0;
    virtual bool IsHalloween() const = 0;
    virtual void SetIsHalloween(bool value) = 0;
    virtual IPlayerListInfo& PlayerListInfo() const = 0;
    virtual engine::Ref<CurrencyValue> RewardConnectSocialNet() const = 0;
    virtual void SetRewardConnectSocialNet(engine::Ref<CurrencyValue> reward) = 0;
    virtual engine::Ref<CurrencyValue> RewardJoinToClan() const = 0;
    virtual void SetRewardJoinToClan(engine::Ref<CurrencyValue> reward) = 0;
    virtual engine::Ref<IUIDailyAwards> Rewards() const = 0;
    virtual std::vector<engine::Ref<IUIUnit>> VehicleItems() const = 0;
    virtual const std::vector<engine::Ref<IConsumableEntity>>& Consumables() const = 0;
    virtual std::vector<engine::Ref<IUnitHangar>> HangarUnits() const = 0;
    virtual bool HasAliveUnits() const = 0;
    virtual int StartHangarSlots() const = 0;
    virtual engine::Ref<IUIRanksInfo> RanksInfo() const = 0;
    virtual const std::vector<engine::Ref<CurrencyValue>>& HangarSlotPrices() const = 0;
    virtual std::vector<engine::Ref<IUnitBattle>> BattleUnits() const = 0;
    virtual std::vector<engine::Ref<IUnitHangar>> MyUnits() const = 0;   // the bought ones
    virtual engine::Ref<IUnitHangar> SelectedHangarUnit() const = 0;   // the first bought one when none was selected
    virtual const std::vector<Setting>& DisplayingParameters() const = 0;
    virtual const std::vector<Setting>& CrewDisplayingParameters() const = 0;
    virtual const std::vector<ConsumableSlotType>& ConsumableTypes() const = 0;
    virtual const std::vector<int>& ConsumableSlotsCount() const = 0;
    virtual std::vector<engine::Ref<IUIConsumable>> UIConsumables() const = 0;
    virtual std::vector<engine::Ref<IUIConsumable>> UIClanConsumables() const = 0;
    /// Decided, but not yet reported: the last hits still count. IBattleController::BattleEnded follows two seconds
    /// later.
    virtual bool BattleEnded() const = 0;
    virtual void SetBattleEnded(bool ended) = 0;
    virtual int TimeToCloseRoom() const = 0;   // s
    virtual std::string CurrentResourcesFolder() const = 0;
    virtual float DurationDeltaHP() const = 0;   // s, in which a health bar shrinks after a hit

    virtual void RemoveVehicle(int id) = 0;
    virtual engine::Ref<IShellItemHolder> LoadShellItemHolder() = 0;   // a new copy at each call
    virtual engine::Ref<IConsumable> GetWheelsByID(int id) const = 0;
    virtual engine::Ref<IConsumable> GetVisualModuleByID(int id) const = 0;
    virtual engine::Ref<IDecal> GetDecalByID(int id) const = 0;
    virtual engine::Ref<ICamouflage> GetCamouflageByID(int id) const = 0;
    virtual engine::Ref<IUnitBattle> GetUnitBattle(int id) const = 0;
    virtual engine::Ref<IUnitHangar> GetUnitHangar(int id) const = 0;
    virtual engine::Ref<IConsumableEntity> GetConsumableByID(int id) const = 0;
    /// ConsumableSlotType::None matches every slot type.
    virtual std::vector<engine::Ref<IConsumableEntity>> GetConsumablesByUnit(
        engine::Ref<UnitsDB::Unit> unit, ConsumableSlotType slotType) const = 0;
    virtual std::vector<engine::Ref<IConsumableEntity>> GetConsumablesBySlotType(
        ConsumableSlotType type, bool withHidden) const = 0;
    virtual std::vector<engine::Ref<IUIUnit>> GetUnitsByCountry(int country) const = 0;
    virtual void OnReturnFromBattle() = 0;
    virtual void BeforeHangarEnter() = 0;
    virtual void ResetConsumables() = 0;

    /// Finds a vehicle's slots by id, type and number.
    virtual const SlotTable& Slots() const = 0;
    // The same look-ups by other names
    int GetSlotsCount(ConsumableSlotType type) const;
    int GetSlotByType(ConsumableSlotType type, int number) const;
    int GetSlotIDByNumber(ConsumableSlotType type, int number) const;
    int GetNumberBySloId(int slotID) const;
    ConsumableSlotType GetSlotTypeById(int slotID) const;
    ConsumableSlotType GetConsumableSlotTypeByID(int slotID) const;
    // So are these, but the sandbox's take a number that runs over the slots of all types
    virtual int GetSlotIDByCommonNumber(int slotID) const;   // returns the slot's number, despite its name
    virtual ConsumableSlotType GetSlotTypeByNumber(int slotID) const;
};
}
