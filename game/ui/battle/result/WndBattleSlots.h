#pragma once

#include "game/interfaces/ui/BattleSlotsMode.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUIItemBottom;

/// A row of the player's vehicles, from which he picks one for the battle.
class WndBattleSlots final : public VNController
{
public:
    using Mode = BattleSlotsMode;

    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void Init() override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    void AddItem(const engine::Ref<IUIItemBottom>& content);

    int m_spacing = 20;
    int m_itemSize = 320;
    engine::Ref<VNController> m_itemsParent;

    Mode m_mode = Mode::AvailableTavro;
    std::vector<engine::Ref<IUIItemBottom>> m_content;   // by the view index of the items
};
}
