#pragma once

#include "engine/base/Enum.h"
#include "game/clans/windows/tabs/ClansPage.h"

namespace KV
{
class IUIClans;

/// NextWeek is the view that follows the running week. It shows the finished week.
ENGINE_ENUM(TournamentTable, CurrentWeek = 0, NextWeek = 1)

/// The leagues of the clan tournament, beside the details of one clan. The ratings window has it too, also for a player
/// without a clan.
class ClansTournament final : public ClansPage
{
public:
    using TableTab = TournamentTable;

    void SetTableTab(TableTab tab);
    /// Deselects the lines of all other leagues.
    void ActivateLeague(const KELController& card);
    void ShowClan(const engine::Ref<IUIClan>& clan);

    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;

private:
    enum class Button;

    void UpdateUI() override { SetTableTab(m_currentTab); }
    void Refresh() override { UpdateUI(); }
    void OnButton(const KELViewEventArgs& e) override;
    void OnItem(const KELViewEventArgs& e) override;
    void ShowMembers(const IUIClan& clan);
    void FocusShownClan();

    // Parts of the template
    engine::Ref<VNController> m_content;   // holds the leagues
    engine::Ref<engine::LayoutRect> m_grid;
    engine::Ref<VNController> m_panelRight;
    engine::Ref<engine::LayoutRect> m_rightMassContent;   // what scrolls in panelRight
    engine::Ref<VNController> m_contentR;   // holds the members
    engine::Ref<engine::GridLayout> m_gridR;
    engine::Ref<VNController> m_buttonRequestClan;   // may be none

    TableTab m_currentTab = TableTab::CurrentWeek;
    engine::Ref<IUIClans> m_clans;   // none when the server holds no tournament
    ClanViews::Rows m_leagueItems;
    engine::Ref<IUIClan> m_shownClan;   // whose details are shown
    ClanViews::Members m_clanMembers;
    ClanViews::Rows m_membersItems;
};
}
