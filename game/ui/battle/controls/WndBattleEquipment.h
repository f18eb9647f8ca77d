#pragma once

#include "game/ui/battle/controls/SlotGroups.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
class Clamper;

/// The health bar of the player's vehicle, and its installed equipment in one labelled area for each slot type.
class WndBattleEquipment final : public VNController
{
public:
    const std::vector<SlotGroups::Slot>& Slots() const { return m_groups.Slots(); }

    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;

private:
    void CreateAreas();
    void UpdateUI();
    void ShowHealth(const Clamper& hitPoints);

    engine::Ref<VNController> m_bar;
    engine::Ref<VNController> m_panel;   // has the widgets "Panel_0", "Panel_1" …
    SlotGroups m_groups;
};
}
