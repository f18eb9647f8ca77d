#pragma once

#include "game/data/vehicles/MainData.h"
#include "game/interfaces/data/UnitsDB.h"

namespace KV
{
class ILogger;

/// The sandbox's vehicles and slots. The vehicles take their numbers from the catalogue that the server would send; no
/// consumable is loaded. It hears no other service.
class TDDMainData final : public MainData
{
public:
    const std::vector<engine::Ref<IConsumableEntity>>& Consumables() const override { return m_noConsumables; }
    std::vector<engine::Ref<IConsumableEntity>> GetConsumablesBySlotType(
        ConsumableSlotType type, bool withHidden) const override
    {
        return {};
    }
    engine::OrderedMap<ConsumableSlotType, std::vector<engine::Ref<IConsumableEntity>>> ConsumablesBySlotType() const
    {
        return {};
    }
    engine::Ref<IUIRanksInfo> RanksInfo() const override { return {}; }
    void BeforeHangarEnter() override;

    /// Returns the ids of a type's slots by their numbers, or none when the slot table lacks the type.
    std::optional<std::vector<int>> GetSlotsByID(ConsumableSlotType type) const;

    // Common numbers run over the slots of all types, in the order of the slot table.
    const std::vector<ConsumableSlotType>& ConsumableTypes() const override;
    const std::vector<int>& ConsumableSlotsCount() const override { return m_slotCounts; }
    int GetSlotIDByCommonNumber(int number) const override;
    ConsumableSlotType GetSlotTypeByNumber(int number) const override
    {
        return Slots().TypeOf(GetSlotIDByCommonNumber(number));
    }

    void StepCreate() override;
    void StepStart() override {}
    void StepDestroy() override {}

private:
    engine::Ref<VehicleHangar> CopyUnit(const engine::Ref<VehicleHangar>& asset) const override;
    void InitUnit(VehicleHangar& vehicle) const override;

    engine::Ref<UnitsDB::UnitsDB> m_catalogue;
    std::vector<engine::Ref<IConsumableEntity>> m_noConsumables;
    std::vector<int> m_slotCounts;
    engine::Injected<ILogger> m_logger{"gameData"};
};
}
