#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUIConsumable;
class ItemEquipment;
class PanelModuleInfo;
class PanelParameters;
enum class ConsumableSlotType : int;

/// The shop's frame: a tab for each category, the vehicle's slots of that category, and the auto-refill toggle. The
/// goods are listed by the bottom panel and bought through the information panel; both follow this window's UI events.
class WndShop final : public VNController
{
public:
    void TabClicked(int index);
    void UpdateUI();
    /// Returns whether the selected vehicle carries something in this slot.
    bool AmmunationInTank(int slotID) const;
    /// Does nothing: the toggle follows the tab and the slots.
    void ShowToggle(bool, const std::string&) {}

    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnViewClose() override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void OnChildSelect(const KELViewEventArgs& e, bool selected) override;
    void OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event) override;
    void Fields(engine::FieldList& fields) override;

private:
    static constexpr int none = -1;

    ConsumableSlotType Category() const;
    void AddTabs();
    void FitTabs();   // they share the row's width

    // The row of slots. A position counts from the left; a slot's view index is its slot id.
    void ResizeRow(int count);
    bool HandlingBuyConsumable();
    engine::Ref<IUIConsumable> ItemIn(int slotID) const;
    std::optional<int> SelectingSlot(int slotID) const;
    std::optional<int> SelectingClearSlot() const;
    int PositionForChosenGoods() const;
    void OnGoodsChosen();
    void OnSlotsChanged();
    void OnSlotClicked(int slotID);

    void EnableToggleInConsumables(bool isAnySlotFilled);
    void SelectedToggle();

    engine::Ref<VNController> m_title;
    engine::Ref<VNController> m_slotsParent;
    engine::Ref<VNController> m_toggle;
    engine::Ref<PanelModuleInfo> m_panelModuleInfo;
    engine::Ref<PanelParameters> m_panelParameters;
    engine::Ref<engine::Template> m_slotTemplate;   // an equipment item that slides and can be selected
    float m_globalDelaySlot = 0.2f;   // s before the slots of an empty row slide in

    int m_currentTab = none;
    int m_currentSlot = none;
    bool m_firstOpen = false;   // goods have been chosen at least once
    bool m_isMirroring = false;   // the toggle is being matched to the vehicle, not switched by the player
    std::vector<engine::Ref<ItemEquipment>> m_slots;
};
}
