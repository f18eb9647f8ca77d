#pragma once

#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUIPlayer;
class ItemBattlePlayer;

/// The result's table: both teams side by side, best players first, and an invitation of one of them to the clan.
class PanelResultTeam final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void Init() override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    using Players = std::vector<engine::Ref<IUIPlayer>>;

    void SplitByTeam();
    void SplitRanking();
    static bool CanBeInvited(const IUIPlayer& player);
    static void CreatePlayersByPanel(VNController& panel, engine::SceneObject& grid, const Players& players);
    static int GetTotalValue(const Players& team, StatisticParameter parameter);

    engine::Ref<VNController> m_panelL;
    engine::Ref<VNController> m_panelR;
    engine::Ref<engine::SceneObject> m_gridL;
    engine::Ref<engine::SceneObject> m_gridR;
    engine::Ref<VNController> m_invite;

    Players m_players;
    Players m_playersLeft;   // the own team, or the upper half of a Deathmatch's ranking
    Players m_playersRight;
    int m_myTeam = -1;
    engine::Ref<ItemBattlePlayer> m_currentClickedItem;
};
}
