#pragma once

#include "engine/base/Enum.h"
#include "game/clans/windows/tabs/ClansPage.h"

namespace KV
{
class ClanDialog;

ENGINE_ENUM(MembersTable, RatingCurrent = 0, RatingLastWeek = 1, ContributionCurrent = 2, ContributionLastWeek = 3)

/// The members tab: the clan's card, the table of its members, and enlarging, excluding and leaving.
class ClansCommon final : public ClansPage
{
public:
    using TableTab = MembersTable;

    void SetTableTab(TableTab tab);
    void SetupIncreaseSizePanel();
    void RebuildExcludeMemberPanel();
    void UpdateExcludeButton();
    void ClearList();

    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void OnChildSelect(const KELViewEventArgs& e, bool selected) override;

private:
    enum class Button;

    void UpdateUI() override;
    void OnButton(const KELViewEventArgs& e) override;
    void OnItem(const KELViewEventArgs& e) override;
    void StretchPopups();
    void ShowButtonsOfRank();
    void ShowPopup(ClanDialog& popup);
    void Confirm();
    void ClosePopup();
    std::vector<int> TickedMembers() const;

    // Parts of the template
    engine::Ref<VNController> m_panelLeft;   // the clan's card
    engine::Ref<VNController> m_panelRight;   // the head of the table
    engine::Ref<VNController> m_content;
    engine::Ref<engine::GridLayout> m_grid;
    engine::Ref<VNController> m_btn1;   // enlarge
    engine::Ref<VNController> m_btn2;   // manage
    engine::Ref<VNController> m_btn3;   // exclude, for lower ranks the account page
    engine::Ref<VNController> m_btn4;   // leave
    engine::Ref<ClanDialog> m_increase;
    engine::Ref<ClanDialog> m_leave;
    engine::Ref<ClanDialog> m_exclude;
    engine::Ref<VNController> m_excludeButtonExclude;
    engine::Ref<VNController> m_excludeContent;
    engine::Ref<engine::GridLayout> m_excludeGrid;

    TableTab m_currentTab = TableTab::RatingCurrent;
    ClanViews::Members m_clanMembers;   // in the order of the rows
    ClanViews::Rows m_membersItems;
    ClanViews::Rows m_excludeMembersItems;
    engine::Ref<ClanDialog> m_popupPanel;   // the open one, or none
};
}
