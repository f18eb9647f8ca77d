/*
 * Stands in for the interface model when no interface is drawn. A few flags and ids are stored by
 * setters and read back, while the other state is reported as zero, false or empty. Lists can be
 * asked for, but most lookups by id go to NotImplemented, as do interface events. Messages are
 * only logged.
 */
#pragma once

#include "engine/base/Log.h"
#include "engine/base/OrderedMap.h"
#include "engine/render/Texture.h"
#include "engine/widgets/Sprite.h"
#include "game/devtools/substitutes/Substitute.h"
#include "game/interfaces/ui/IKELEventHandler.h"
#include "game/interfaces/ui/IUI.h"

namespace KV
{
/// An interface model without an interface: every answer is empty.
class TDDUI final : public Substitute<IUI>, public virtual IKELEventHandler
{
public:
    // Zero, like CanvasCoefficient, so neither may be used as a divisor.
    float PCResolutionFactor() const override { return 0; }
    float CanvasCoefficient() const override { return 0; }
    bool IsSteam() const override { return false; }
    // Follows SetIsCameraLocked alone; nothing in this class changes the lock by itself.
    bool IsCameraLocked() const override { return m_isCameraLocked; }
    void SetIsCameraLocked(bool locked) override { m_isCameraLocked = locked; }
    bool CriticalTime() const override { return m_criticalTime; }
    void SetCriticalTime(bool critical) override { m_criticalTime = critical; }
    // There is no canvas, so this and CanvasRect give empty Refs that must be tested before use.
    engine::Ref<engine::Canvas> Canvas() const override { return {}; }
    engine::Ref<engine::LayoutRect> CanvasRect() const override { return {}; }
    bool PCScale() const override { return m_pcScale; }
    void SetPCScale(bool scaled) override { m_pcScale = scaled; }
    // Returned by reference and so taken from Empty, while the lists returned by value can use {}.
    const std::vector<engine::Ref<IUIFullScreenSale>>& FullScreenSale() const override
    {
        return Empty<std::vector<engine::Ref<IUIFullScreenSale>>>();
    }
    int SaleMinTime() const override { return 0; }
    // Tells callers that there is no data behind the model, in line with the empty units, modules
    // and consumables below.
    bool DataExists() const override { return false; }
    engine::Ref<IUIUnit> CurrentUnit() const override { return {}; }
    std::vector<engine::Ref<IUIModule>> UnitModules() const override { return {}; }
    std::vector<engine::Ref<IUIParameter>> CTCParameters() const override { return {}; }
    engine::Ref<IUIConsumable> CurrentTemplateConsumable() const override { return {}; }
    engine::Ref<IUIConsumable> CurrentUnitConsumable() const override { return {}; }
    const engine::OrderedMap<KELWindow, std::vector<engine::Ref<IIndicator>>>& IndicatorsDict() const override
    {
        return Empty<engine::OrderedMap<KELWindow, std::vector<engine::Ref<IIndicator>>>>();
    }
    std::vector<engine::Ref<IUIConsumable>> UnitConsumables() const override { return {}; }
    engine::Ref<IUIConsumable> GetCurrentSlotConsumable() const override { return {}; }
    engine::Ref<IUnitBehaviour> CurrentBattleUnit() const override { return {}; }
    // Does not follow SetCurrentSlotID: after an id of 5 is set, CurrentSlotID gives 5 but the
    // index is still 0.
    int CurrentSlotIndex() const override { return 0; }
    int CurrentSlotID() const override { return m_currentSlotID; }
    void SetCurrentSlotID(int id) override { m_currentSlotID = id; }
    // Value-initialised, so it names whichever type has the value zero and is not derived from the
    // stored slot id.
    ConsumableSlotType CurrentSlotType() const override { return {}; }
    int CurrentSlotTypeGroupIndex() const override { return 0; }
    int CurrentSlotGroupSlotsCount() const override { return 0; }
    // The list has no entries although CurrentSlotTypeGroupIndex returns 0, so that index must not
    // be used on it without checking the size.
    const std::vector<int>& ConsumablesSlotGroupStartIndex() const override { return Empty<std::vector<int>>(); }
    int CurrentSlotGroupStartIndex() const override { return 0; }
    int ShopConsumableID() const override { return m_shopConsumableID; }
    // The id is stored without a check, and no consumable is looked up for it.
    void SetShopConsumableID(int id) override { m_shopConsumableID = id; }
    std::vector<engine::Ref<IUIConsumable>> Consumables() const override { return {}; }
    std::vector<engine::Ref<IUIConsumable>> ClanConsumables() const override { return {}; }
    engine::Ref<ICrew> CurrentUnitCrew() const override { return {}; }
    std::vector<engine::Ref<IUIUnit>> Units() const override { return {}; }
    // All four components are zero here and in ColorNeg, so the two colours cannot be told apart.
    engine::Colour ColorPos() const override { return {0, 0, 0, 0}; }
    engine::Colour ColorNeg() const override { return {0, 0, 0, 0}; }
    // Ignored, so switching the listener on or off has no effect on Reaction or KELEventHandler.
    void EnableListener(bool enable) override {}
    // There is no canvas to map onto, and any point returned would look like a real position.
    engine::Vec2 WorldToCanvasPoint(engine::Vec3 point, IMainCamera& camera) const override { NotImplemented(); }
    void AddDebug(const std::string& text) override { NotImplemented(); }
    void SetData(engine::Ref<NIMBOHangarData> data) override { NotImplemented(); }
    // The lookups by id or type do not report "not found" as the empty lists above do; they go to
    // NotImplemented, even UnitConsumablesContains, which could have said false.
    engine::Ref<IUIConsumable> GetSlotConsumable(int slotID) const override { NotImplemented(); }
    engine::Ref<IUIConsumable> GetUnitConsumable(int id) const override { NotImplemented(); }
    bool UnitConsumablesContains(int id) const override { NotImplemented(); }
    std::vector<engine::Ref<IUIConsumable>> GetUnitConsumablesOfType(ConsumableSlotType type) const override
    {
        NotImplemented();
    }
    engine::Ref<IUIUnit> GetUnit(int id) const override { NotImplemented(); }
    // Defined in the source file; returns an actual sprite rather than an empty Ref, so drawing
    // code has something to use.
    engine::Ref<engine::Sprite> GetSprite(const std::string& subfolder, const std::string& name) const override;

    // Events raised through this interface end in NotImplemented, in contrast to messages, which
    // Reaction accepts.
    void KELEventHandler(KELEvent event, KELParams& param) override { NotImplemented(); }
    // Writes the same line for each message and reads neither the message nor its parameters.
    void Reaction(Message message, engine::Params& parameters) override
    {
        engine::Log::Info("TDDUI.Reaction Not Implemented");
    }

private:
    bool m_isCameraLocked = false;
    bool m_criticalTime = false;
    bool m_pcScale = false;
    // Zero is also what a caller could set, so it does not show whether a slot was ever chosen.
    int m_currentSlotID = 0;
    int m_shopConsumableID = 0;
};
}
