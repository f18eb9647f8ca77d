/*
 * Keeps the UI state that windows share, such as the current slot, the shop consumable, the canvas
 * scale and the camera lock, and answers queries about it through IUI. Bus messages enter through
 * Reaction and UI events through KELEventHandler; Changes maps events to the private handlers that
 * alter the state. Many getters only return a member, while those for vehicle data go through Data
 * to the holder given to SetData. That holder may be absent, so callers have to expect empty
 * results.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/ui/IKELEventHandler.h"
#include "game/interfaces/ui/IUI.h"
#include "game/ui/framework/pages/NIMBOConverter.h"

namespace KV
{
class IBank;
class IMainData;
class IOptions;
class ISteamData;
class IUIPlayer;
// The underlying type is part of this declaration and has to match the full definition.
enum class KELUpdateType : int;

/// The bridge between the services' bus messages and the UI events. It is a component of the UI root.
class NIMBOStatic final : public NodeSenderBase, public virtual IUI, public virtual IKELEventHandler
{
public:
    float PCResolutionFactor() const override { return m_pcResolutionFactor; }
    float CanvasCoefficient() const override;
    // The answer depends on whether the optional service was bound, not on a setting.
    bool IsSteam() const override { return bool(m_steamData); }
    bool IsCameraLocked() const override { return m_isCameraLocked; }
    void SetIsCameraLocked(bool locked) override { m_isCameraLocked = locked; }
    bool CriticalTime() const override { return m_criticalTime; }
    void SetCriticalTime(bool critical) override { m_criticalTime = critical; }
    engine::Ref<engine::Canvas> Canvas() const override { return m_canvas; }
    engine::Ref<engine::LayoutRect> CanvasRect() const override;
    bool PCScale() const override { return m_pcScale; }
    void SetPCScale(bool scaled) override;

    const std::vector<engine::Ref<IUIFullScreenSale>>& FullScreenSale() const override { return m_fullScreenSale; }
    int SaleMinTime() const override;
    // Goes through Data, so asking while there is no holder logs a warning each time.
    bool DataExists() const override { return bool(Data()); }

    engine::Ref<IUIUnit> CurrentUnit() const override;
    std::vector<engine::Ref<IUIModule>> UnitModules() const override;
    std::vector<engine::Ref<IUIParameter>> CTCParameters() const override;
    engine::Ref<IUIConsumable> CurrentTemplateConsumable() const override;
    engine::Ref<IUIConsumable> CurrentUnitConsumable() const override;
    const engine::OrderedMap<KELWindow, std::vector<engine::Ref<IIndicator>>>& IndicatorsDict() const override;
    std::vector<engine::Ref<IUIConsumable>> UnitConsumables() const override;
    engine::Ref<IUIConsumable> GetCurrentSlotConsumable() const override;
    engine::Ref<IUnitBehaviour> CurrentBattleUnit() const override { return m_currentBattleUnit; }

    int CurrentSlotIndex() const override { return m_currentSlotIndex; }
    int CurrentSlotID() const override { return m_currentSlotID; }
    void SetCurrentSlotID(int id) override;
    ConsumableSlotType CurrentSlotType() const override { return m_currentSlotType; }
    int CurrentSlotTypeGroupIndex() const override;
    int CurrentSlotGroupSlotsCount() const override;
    const std::vector<int>& ConsumablesSlotGroupStartIndex() const override;
    int CurrentSlotGroupStartIndex() const override;

    int ShopConsumableID() const override { return m_shopConsumableID; }
    void SetShopConsumableID(int id) override;
    std::vector<engine::Ref<IUIConsumable>> Consumables() const override;
    std::vector<engine::Ref<IUIConsumable>> ClanConsumables() const override;
    // Vehicles have no crews, so callers get an empty reference.
    engine::Ref<ICrew> CurrentUnitCrew() const override { return {}; }
    std::vector<engine::Ref<IUIUnit>> Units() const override;
    engine::Colour ColorPos() const override { return m_colorPos; }
    engine::Colour ColorNeg() const override { return m_colorNeg; }

    void EnableListener(bool enable) override;
    engine::Vec2 WorldToCanvasPoint(engine::Vec3 point, IMainCamera& camera) const override;
    void AddDebug(const std::string& text) override;
    void SetData(engine::Ref<NIMBOHangarData> data) override;

    engine::Ref<IUIConsumable> GetSlotConsumable(int slotID) const override;
    engine::Ref<IUIConsumable> GetUnitConsumable(int id) const override;
    // Searches the current unit's list by consumable ID, not by slot ID.
    bool UnitConsumablesContains(int id) const override { return bool(GetUnitConsumable(id)); }
    std::vector<engine::Ref<IUIConsumable>> GetUnitConsumablesOfType(ConsumableSlotType type) const override;
    engine::Ref<IUIUnit> GetUnit(int id) const override;
    engine::Ref<engine::Sprite> GetSprite(const std::string& subfolder, const std::string& name) const override;

    std::vector<engine::Ref<IUIPlayer>> Players() const;   // the battle's players

    void Reaction(Message message, engine::Params& parameters) override;
    void KELEventHandler(KELEvent event, KELParams& param) override;

    void Fields(engine::FieldList& fields) override;
    // m_canvas is null until this has run, so the canvas methods may be called only afterwards.
    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;

private:
    using Change = void (NIMBOStatic::*)(KELParams& param);
    // A new event of this kind needs an entry here and a handler with the signature of Change,
    // which returns void and takes a KELParams reference.
    static const std::map<KELEvent, Change>& Changes();   // the events that change the shared state

    void SendToServices(KELEvent event, const KELParams& param);
    // StepStart binds this to the update event and StepDestroy removes it; both must name the same
    // method, or the handler stays registered.
    void OnUpdate(KELUpdateType type);
    void SetSaleMinTime(int seconds);
    void RefreshSaleTime();

    // The handlers of those events
    void WindowOpened(KELParams& param);
    void BankChanged(KELParams& param);
    void BottomItemChosen(KELParams& param);
    void ShopTab(KELParams& param);
    void UnitSelected(KELParams& param);
    void ConsumableOrdered(KELParams& param);
    void SlotSelected(KELParams& param);
    void ShopSlotChosen(KELParams& param);
    void ConsumableBought(KELParams& param);
    void UnitBattleGot(KELParams& param);
    void ToHangar(KELParams& param);
    void PlayersConnected(KELParams& param);
    void AddIndicator(KELParams& param);
    void RemoveIndicator(KELParams& param);
    void SalesReceived(KELParams& param);

    bool TakeBattleUnit(const engine::Ref<IUnitBehaviour>& unit);
    void SetCurrentUnit(const engine::Ref<IUIUnit>& unit);   // also subscribes the bridge and the unit to each other
    void Unlink(const engine::Ref<IUIUnit>& unit);
    void SetTemplateConsumable(const engine::Ref<IUIConsumable>& consumable);
    void SetCurrentSlotIndex(int index);
    void SetCurrentSlotType(ConsumableSlotType type);
    engine::Ref<NIMBOHangarData> Data() const;   // logs a warning when there is none

    NIMBOConverter m_converter;
    std::vector<Message> m_debugMessages;   // logged when they become events
    // Multiplies when scaling up and divides when scaling back, so it must not be zero. Fields
    // exposes it, so 1.5 is only the default.
    float m_pcResolutionFactor = 1.5f;
    engine::Colour m_colorPos;
    engine::Colour m_colorNeg;

    // StepStart subscribes to m_mainData and m_options, so both must be bound by then.
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IBank> m_bank;
    engine::Injected<IOptions> m_options;
    engine::Injected<ISteamData> m_steamData{engine::Optional};   // bound in a build for Steam only

    engine::Ref<engine::Canvas> m_canvas;
    engine::Ref<NIMBOHangarData> m_data;
    engine::Ref<IUnitBehaviour> m_currentBattleUnit;
    std::vector<engine::Ref<IUIFullScreenSale>> m_fullScreenSale;
    std::vector<std::string> m_debugStrings;   // newest first
    // Mutable because the const getter fills it on first use; empty means not yet computed.
    mutable std::vector<int> m_slotGroupStarts;
    bool m_firstInit = true;
    bool m_modelInteraction = true;   // whether UI events change the shared state
    // Has to match what was done to the canvas: SetPCScale compares with it and multiplies only on
    // a change.
    bool m_pcScale = false;
    bool m_isCameraLocked = false;
    bool m_criticalTime = false;
    // A float would be too coarse: near 1.7 billion its steps are 128 seconds.
    double m_saleEnd = 0;   // when the nearest sale ends, in Unix seconds; 0 when none runs
    int m_ownVehicleCount = 0;   // those created since the last return to the hangar
    int m_currentSlotIndex = -1;
    int m_currentSlotID = -1;
    // Value-initialised to 0, so unlike the two fields above it has no value that marks it as
    // unset.
    ConsumableSlotType m_currentSlotType{};
    int m_shopConsumableID = -1;
    // Counts the lines added, not those kept, so the numbering goes on past the ten in
    // m_debugStrings.
    int m_debugCount = 0;
};
}
