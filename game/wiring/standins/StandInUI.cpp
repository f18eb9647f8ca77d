/*
 * Answers for a user interface with nothing in it: no canvas, units, consumables, indicators or
 * sales. The setters drop their values, so a slot or consumable chosen through them is not found
 * again. Lists asked for by value come back as new empty vectors, those asked for by reference
 * come from None, and single objects are empty Refs that callers must test before use.
 */
#include "engine/base/Creatable.h"
#include "game/interfaces/ui/IUI.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInUI final : public StandIn<IUI>
{
public:
    // Zero, like CanvasCoefficient, and not a neutral 1: a length of 200 multiplied by it becomes
    // 0, and it must not be used as a divisor.
    float PCResolutionFactor() const override { return {}; }
    float CanvasCoefficient() const override { return {}; }
    bool IsSteam() const override { return {}; }
    bool IsCameraLocked() const override { return {}; }
    void SetIsCameraLocked(bool locked) override {}
    bool CriticalTime() const override { return {}; }
    void SetCriticalTime(bool critical) override {}
    // Empty together with CanvasRect, so code that attaches to the canvas must check first.
    engine::Ref<engine::Canvas> Canvas() const override { return {}; }
    engine::Ref<engine::LayoutRect> CanvasRect() const override { return {}; }
    bool PCScale() const override { return {}; }
    void SetPCScale(bool scaled) override {}
    const std::vector<engine::Ref<IUIFullScreenSale>>& FullScreenSale() const override
    {
        return None<std::vector<engine::Ref<IUIFullScreenSale>>>();
    }
    int SaleMinTime() const override { return {}; }
    bool DataExists() const override { return {}; }
    engine::Ref<IUIUnit> CurrentUnit() const override { return {}; }
    std::vector<engine::Ref<IUIModule>> UnitModules() const override { return {}; }
    std::vector<engine::Ref<IUIParameter>> CTCParameters() const override { return {}; }
    engine::Ref<IUIConsumable> CurrentTemplateConsumable() const override { return {}; }
    engine::Ref<IUIConsumable> CurrentUnitConsumable() const override { return {}; }
    // With no windows in the map, a lookup by KELWindow finds no list at all, not an empty one.
    const engine::OrderedMap<KELWindow, std::vector<engine::Ref<IIndicator>>>& IndicatorsDict() const override
    {
        return None<engine::OrderedMap<KELWindow, std::vector<engine::Ref<IIndicator>>>>();
    }
    std::vector<engine::Ref<IUIConsumable>> UnitConsumables() const override { return {}; }
    engine::Ref<IUIConsumable> GetCurrentSlotConsumable() const override { return {}; }
    engine::Ref<IUnitBehaviour> CurrentBattleUnit() const override { return {}; }
    // Index 0 here doesn't mean that a first slot exists: the group's slot count is 0, and the
    // list of start indices is empty.
    int CurrentSlotIndex() const override { return {}; }
    int CurrentSlotID() const override { return {}; }
    void SetCurrentSlotID(int id) override {}
    ConsumableSlotType CurrentSlotType() const override { return {}; }
    int CurrentSlotTypeGroupIndex() const override { return {}; }
    int CurrentSlotGroupSlotsCount() const override { return {}; }
    const std::vector<int>& ConsumablesSlotGroupStartIndex() const override { return None<std::vector<int>>(); }
    int CurrentSlotGroupStartIndex() const override { return {}; }
    int ShopConsumableID() const override { return {}; }
    void SetShopConsumableID(int id) override {}
    std::vector<engine::Ref<IUIConsumable>> Consumables() const override { return {}; }
    std::vector<engine::Ref<IUIConsumable>> ClanConsumables() const override { return {}; }
    engine::Ref<ICrew> CurrentUnitCrew() const override { return {}; }
    std::vector<engine::Ref<IUIUnit>> Units() const override { return {}; }
    engine::Colour ColorPos() const override { return {}; }
    engine::Colour ColorNeg() const override { return {}; }
    void EnableListener(bool enable) override {}
    // Gives the same default point for every world position, and neither the position nor the
    // camera is read.
    engine::Vec2 WorldToCanvasPoint(engine::Vec3 point, IMainCamera& camera) const override { return {}; }
    void AddDebug(const std::string& text) override {}
    void SetData(engine::Ref<NIMBOHangarData> data) override {}
    engine::Ref<IUIConsumable> GetSlotConsumable(int slotID) const override { return {}; }
    engine::Ref<IUIConsumable> GetUnitConsumable(int id) const override { return {}; }
    // False for every id, in step with GetUnitConsumable, which finds nothing.
    bool UnitConsumablesContains(int id) const override { return {}; }
    std::vector<engine::Ref<IUIConsumable>> GetUnitConsumablesOfType(ConsumableSlotType type) const override
    {
        return {};
    }
    engine::Ref<IUIUnit> GetUnit(int id) const override { return {}; }
    // No image is looked up, so names that exist and names that don't get the same empty Ref.
    engine::Ref<engine::Sprite> GetSprite(const std::string& subfolder, const std::string& name) const override
    {
        return {};
    }
};

ENGINE_CLASS(StandInUI)
}
