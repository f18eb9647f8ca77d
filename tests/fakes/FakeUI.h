#pragma once

#include "game/interfaces/ui/IUI.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// An interface without windows.
class FakeUI final : public FakeService<IUI>
{
public:
    float pcResolutionFactor{};
    float canvasCoefficient{};
    bool isSteam{};
    bool isCameraLocked{};
    bool criticalTime{};
    engine::Ref<engine::Canvas> canvas;
    engine::Ref<engine::LayoutRect> canvasRect;
    bool pcScale{};
    std::vector<engine::Ref<IUIFullScreenSale>> fullScreenSale;
    int saleMinTime{};
    bool dataExists{};
    engine::Ref<IUIUnit> currentUnit;
    std::vector<engine::Ref<IUIModule>> unitModules;
    std::vector<engine::Ref<IUIParameter>> ctcParameters;
    engine::Ref<IUIConsumable> currentTemplateConsumable;
    engine::Ref<IUIConsumable> currentUnitConsumable;
    engine::OrderedMap<KELWindow, std::vector<engine::Ref<IIndicator>>> indicatorsDict;
    std::vector<engine::Ref<IUIConsumable>> unitConsumables;
    engine::Ref<IUIConsumable> currentSlotConsumable;
    engine::Ref<IUnitBehaviour> currentBattleUnit;
    int currentSlotIndex{};
    int currentSlotID{};
    ConsumableSlotType currentSlotType{};
    int currentSlotTypeGroupIndex{};
    int currentSlotGroupSlotsCount{};
    std::vector<int> consumablesSlotGroupStartIndex;
    int currentSlotGroupStartIndex{};
    int shopConsumableID{};
    std::vector<engine::Ref<IUIConsumable>> consumables;
    std::vector<engine::Ref<IUIConsumable>> clanConsumables;
    engine::Ref<ICrew> currentUnitCrew;
    std::vector<engine::Ref<IUIUnit>> units;
    engine::Colour colorPos;
    engine::Colour colorNeg;

    float PCResolutionFactor() const override { return pcResolutionFactor; }
    float CanvasCoefficient() const override { return canvasCoefficient; }
    bool IsSteam() const override { return isSteam; }
    bool IsCameraLocked() const override { return isCameraLocked; }
    void SetIsCameraLocked(bool locked) override { isCameraLocked = locked; }
    bool CriticalTime() const override { return criticalTime; }
    void SetCriticalTime(bool critical) override { criticalTime = critical; }
    engine::Ref<engine::Canvas> Canvas() const override { return canvas; }
    engine::Ref<engine::LayoutRect> CanvasRect() const override { return canvasRect; }
    bool PCScale() const override { return pcScale; }
    void SetPCScale(bool scaled) override { pcScale = scaled; }
    const std::vector<engine::Ref<IUIFullScreenSale>>& FullScreenSale() const override { return fullScreenSale; }
    int SaleMinTime() const override { return saleMinTime; }
    bool DataExists() const override { return dataExists; }
    engine::Ref<IUIUnit> CurrentUnit() const override { return currentUnit; }
    std::vector<engine::Ref<IUIModule>> UnitModules() const override { return unitModules; }
    std::vector<engine::Ref<IUIParameter>> CTCParameters() const override { return ctcParameters; }
    engine::Ref<IUIConsumable> CurrentTemplateConsumable() const override { return currentTemplateConsumable; }
    engine::Ref<IUIConsumable> CurrentUnitConsumable() const override { return currentUnitConsumable; }
    const engine::OrderedMap<KELWindow, std::vector<engine::Ref<IIndicator>>>& IndicatorsDict() const override
    {
        return indicatorsDict;
    }
    std::vector<engine::Ref<IUIConsumable>> UnitConsumables() const override { return unitConsumables; }
    engine::Ref<IUIConsumable> GetCurrentSlotConsumable() const override { return currentSlotConsumable; }
    engine::Ref<IUnitBehaviour> CurrentBattleUnit() const override { return currentBattleUnit; }
    int CurrentSlotIndex() const override { return currentSlotIndex; }
    int CurrentSlotID() const override { return currentSlotID; }
    void SetCurrentSlotID(int id) override { currentSlotID = id; }
    ConsumableSlotType CurrentSlotType() const override { return currentSlotType; }
    int CurrentSlotTypeGroupIndex() const override { return currentSlotTypeGroupIndex; }
    int CurrentSlotGroupSlotsCount() const override { return currentSlotGroupSlotsCount; }
    const std::vector<int>& ConsumablesSlotGroupStartIndex() const override { return consumablesSlotGroupStartIndex; }
    int CurrentSlotGroupStartIndex() const override { return currentSlotGroupStartIndex; }
    int ShopConsumableID() const override { return shopConsumableID; }
    void SetShopConsumableID(int id) override { shopConsumableID = id; }
    std::vector<engine::Ref<IUIConsumable>> Consumables() const override { return consumables; }
    std::vector<engine::Ref<IUIConsumable>> ClanConsumables() const override { return clanConsumables; }
    engine::Ref<ICrew> CurrentUnitCrew() const override { return currentUnitCrew; }
    std::vector<engine::Ref<IUIUnit>> Units() const override { return units; }
    engine::Colour ColorPos() const override { return colorPos; }
    engine::Colour ColorNeg() const override { return colorNeg; }
    void EnableListener(bool enable) override {}
    engine::Vec2 WorldToCanvasPoint(engine::Vec3 point, IMainCamera& camera) const override { return {}; }
    void AddDebug(const std::string& text) override {}
    void SetData(engine::Ref<NIMBOHangarData> data) override {}
    engine::Ref<IUIConsumable> GetSlotConsumable(int slotID) const override { return {}; }
    engine::Ref<IUIConsumable> GetUnitConsumable(int id) const override { return {}; }
    bool UnitConsumablesContains(int id) const override { return {}; }
    std::vector<engine::Ref<IUIConsumable>> GetUnitConsumablesOfType(ConsumableSlotType type) const override
    {
        return {};
    }
    engine::Ref<IUIUnit> GetUnit(int id) const override { return {}; }
    engine::Ref<engine::Sprite> GetSprite(const std::string& subfolder, const std::string& name) const override
    {
        return {};
    }
};
}
