#pragma once

#include "engine/base/OrderedMap.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
class BattleDataContainer;
class IUIBuff;
class IUIConsumable;

/// The row of buffs and debuffs on the player's vehicle.
class WndBattleDebuff final : public VNController
{
public:
    void AddItemToDeBuffPanel(const engine::Ref<IUIBuff>& buff, bool update);
    void RemoveItemFromDeBuffPanel(const engine::Ref<IUIBuff>& buff);
    void AddItemToDeBuffAccept(const engine::Ref<IUIConsumable>& consumable);
    engine::Ref<IUIConsumable> GetConsumableForSlotId(int slot) const;   // or none

    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;

private:
    void BuffAdded(engine::Ref<IUIBuff> buff);
    void BuffRemoved(engine::Ref<IUIBuff> buff);
    void RemoveCell(int buffId);

    engine::Ref<VNController> m_panelDeBuff;   // enabled while it has cells
    engine::Ref<engine::SceneObject> m_contentGrid;
    std::vector<int> m_buffPanelIgnoreList{10002, 10003, 307};   // ids of buffs that are never shown

    engine::OrderedMap<int, engine::Ref<KELController>> m_cells;   // by buff id
    engine::Injected<BattleDataContainer> m_battleDataContainer;
};
}
