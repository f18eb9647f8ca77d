#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUnitIndicator;
class ItemBattleIndicatorCommand;

/// Two rows of icons, one icon for each player of a team, those with a living vehicle first.
class WndBattleIndicatorCommands final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    void Init() override { AddIndicator({}); }
    void KELEventHandler(KELEvent event, KELParams& param) override;

private:
    /// The icon of one player. It outlives his vehicle and is handed on to the next one.
    struct PlayerIcon
    {
        int playerId;
        bool isAlly;
        engine::Ref<ItemBattleIndicatorCommand> item;
        engine::Ref<IUnitIndicator> unit;   // none while he has no living vehicle
    };

    /// Without a vehicle: adds all that are listed for any window.
    void AddIndicator(const engine::Ref<IUnitIndicator>& unit);
    void AddUnitIndicatorItem(const engine::Ref<IUnitIndicator>& unit);
    void RemoveUnitIndicatorItem(const engine::Ref<IUnitIndicator>& unit);
    void SortIndicators();

    engine::Ref<VNController> m_panelOurUnits;
    engine::Ref<VNController> m_panelEnemyUnit;
    engine::Ref<engine::SceneObject> m_ourItemsParent;
    engine::Ref<engine::SceneObject> m_enemyItemsParent;

    std::vector<PlayerIcon> m_icons;
};
}
