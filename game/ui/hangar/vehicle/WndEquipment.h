#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUIConsumable;
class ItemEquipment;
enum class ConsumableSlotType : int;
enum class VNPage : int;

/// What the vehicle in the hangar carries, and the frame that pulses around the battle button.
class WndEquipment final : public VNController
{
public:
    void UpdateUI();
    engine::Ref<IUIConsumable> GetForSlot(int slot) const;

    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event) override;

private:
    enum class Button;
    struct Animation;

    int GroupWidth(ConsumableSlotType type) const;   // 0 for a type without a group
    void FitWideScreen();
    void AddGroups();
    void AddGroup(ConsumableSlotType type, int centre);
    void AddSlot(VNController& group, ConsumableSlotType type, int number);
    void OnPage(VNPage page);

    int m_slotsTotalAreaWidth = 1200;   // of all groups together
    int m_groupSpacing = 0;
    engine::Vec2 m_groupSpacingClamp{25, 116};
    int m_slotSize = 110;
    int m_slotSpacing = 13;
    float m_wideScreenStartY = -360;   // on wide screens the panel slides in from here
    float m_wideScreenY = -160;
    engine::Ref<VNController> m_blocker;
    engine::Ref<VNController> m_panel;
    engine::Ref<VNController> m_btnBattle;
    std::vector<engine::Ref<ItemEquipment>> m_items;
    std::vector<engine::Ref<VNController>> m_groups;
};
}
