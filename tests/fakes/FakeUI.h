/*
 * Stands in for the whole user interface without drawing anything. A handful of states, such as
 * the camera lock, the selected slot and the lists of units and consumables, are fields that a
 * test can fill, and some of them have setters for the code under test. All other queries give
 * zero, false or an empty result, and none of the methods here throws through Unused(). The
 * lookups by id don't search the lists, so filling a list doesn't make its entries findable.
 */
#pragma once

#include "game/interfaces/ui/IUI.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// An interface without windows.
class FakeUI final : public FakeService<IUI>
{
public:
    bool isCameraLocked{};
    bool criticalTime{};
    // Setting this doesn't affect CanvasRect(), which stays empty.
    engine::Ref<engine::Canvas> canvas;
    bool pcScale{};
    std::vector<engine::Ref<IUIFullScreenSale>> fullScreenSale;
    engine::Ref<IUIUnit> currentUnit;
    engine::OrderedMap<KELWindow, std::vector<engine::Ref<IIndicator>>> indicatorsDict;
    // Only the id is kept. After SetCurrentSlotID(3), CurrentSlotID() gives 3, while the slot's
    // index, type and group still have their default values.
    int currentSlotID{};
    std::vector<int> consumablesSlotGroupStartIndex;
    int shopConsumableID{};
    std::vector<engine::Ref<IUIConsumable>> consumables;
    std::vector<engine::Ref<IUIUnit>> units;

    // This factor and CanvasCoefficient() are both 0, so a size multiplied by either becomes 0,
    // and neither can serve as a divisor.
    float PCResolutionFactor() const override { return 0; }
    float CanvasCoefficient() const override { return 0; }
    bool IsSteam() const override { return false; }
    bool IsCameraLocked() const override { return isCameraLocked; }
    void SetIsCameraLocked(bool locked) override { isCameraLocked = locked; }
    bool CriticalTime() const override { return criticalTime; }
    void SetCriticalTime(bool critical) override { criticalTime = critical; }
    engine::Ref<engine::Canvas> Canvas() const override { return canvas; }
    engine::Ref<engine::LayoutRect> CanvasRect() const override { return {}; }
    bool PCScale() const override { return pcScale; }
    void SetPCScale(bool scaled) override { pcScale = scaled; }
    const std::vector<engine::Ref<IUIFullScreenSale>>& FullScreenSale() const override { return fullScreenSale; }
    int SaleMinTime() const override { return 0; }
    // Stays false even after SetData(), which drops what it is given.
    bool DataExists() const override { return false; }
    // Set on its own: the unit need not be in units, and adding a unit there doesn't select it.
    engine::Ref<IUIUnit> CurrentUnit() const override { return currentUnit; }
    std::vector<engine::Ref<IUIModule>> UnitModules() const override { return {}; }
    std::vector<engine::Ref<IUIParameter>> CTCParameters() const override { return {}; }
    engine::Ref<IUIConsumable> CurrentTemplateConsumable() const override { return {}; }
    engine::Ref<IUIConsumable> CurrentUnitConsumable() const override { return {}; }
    const engine::OrderedMap<KELWindow, std::vector<engine::Ref<IIndicator>>>& IndicatorsDict() const override
    {
        return indicatorsDict;
    }
    // Empty whatever consumables holds; that field is read by Consumables() alone.
    std::vector<engine::Ref<IUIConsumable>> UnitConsumables() const override { return {}; }
    engine::Ref<IUIConsumable> GetCurrentSlotConsumable() const override { return {}; }
    engine::Ref<IUnitBehaviour> CurrentBattleUnit() const override { return {}; }
    int CurrentSlotIndex() const override { return 0; }
    int CurrentSlotID() const override { return currentSlotID; }
    void SetCurrentSlotID(int id) override { currentSlotID = id; }
    ConsumableSlotType CurrentSlotType() const override { return {}; }
    int CurrentSlotTypeGroupIndex() const override { return 0; }
    int CurrentSlotGroupSlotsCount() const override { return 0; }
    const std::vector<int>& ConsumablesSlotGroupStartIndex() const override { return consumablesSlotGroupStartIndex; }
    // Not looked up in consumablesSlotGroupStartIndex: it stays 0 even when that list holds other
    // numbers.
    int CurrentSlotGroupStartIndex() const override { return 0; }
    int ShopConsumableID() const override { return shopConsumableID; }
    void SetShopConsumableID(int id) override { shopConsumableID = id; }
    // Returns a copy, as Units() does, so a caller's changes to the list don't reach the field.
    std::vector<engine::Ref<IUIConsumable>> Consumables() const override { return consumables; }
    std::vector<engine::Ref<IUIConsumable>> ClanConsumables() const override { return {}; }
    engine::Ref<ICrew> CurrentUnitCrew() const override { return {}; }
    std::vector<engine::Ref<IUIUnit>> Units() const override { return units; }
    engine::Colour ColorPos() const override { return {}; }
    engine::Colour ColorNeg() const override { return {}; }
    void EnableListener(bool enable) override {}
    // The point and the camera are ignored, so different points in the world land on the same spot
    // of the canvas.
    engine::Vec2 WorldToCanvasPoint(engine::Vec3 point, IMainCamera& camera) const override { return {}; }
    void AddDebug(const std::string& text) override {}
    void SetData(engine::Ref<NIMBOHangarData> data) override {}
    // Empty for any slot, in line with UnitConsumablesContains(), which says no to any id.
    engine::Ref<IUIConsumable> GetSlotConsumable(int slotID) const override { return {}; }
    engine::Ref<IUIConsumable> GetUnitConsumable(int id) const override { return {}; }
    bool UnitConsumablesContains(int id) const override { return false; }
    std::vector<engine::Ref<IUIConsumable>> GetUnitConsumablesOfType(ConsumableSlotType type) const override
    {
        return {};
    }
    // Doesn't search units, so code that looks a unit up by id has to cope with an empty Ref.
    engine::Ref<IUIUnit> GetUnit(int id) const override { return {}; }
    // No picture is loaded, whatever the folder and name, so no files are needed.
    engine::Ref<engine::Sprite> GetSprite(const std::string& subfolder, const std::string& name) const override
    {
        return {};
    }
};
}
