#include "game/clans/windows/tabs/ClansCommon.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/drawing/TextLayout.h"
#include "game/clans/windows/ClanViews.h"
#include "game/clans/windows/dialogs/ClanDialog.h"
#include "game/clans/windows/items/ClanExcludeMemberLine.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/clans/ClanAction.h"
#include "game/interfaces/clans/ClanRank.h"
#include "game/interfaces/clans/IUIClan.h"
#include "game/interfaces/clans/IUIClanMember.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/core/KELResolutionParams.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ClansCommon)

enum class ClansCommon::Button
{
    Enlarge = 11,
    Manage = 12,
    ExcludeOrAccount = 13,
    Leave = 14,
    Confirm = 21,
    Cancel = 22,
    PreviousTable = 101,
    NextTable = 102,
};

namespace
{
struct MemberColumns
{
    const char* header;
    int (IUIClanMember::*value)() const;
    bool hasPrize;
};

constexpr MemberColumns memberColumns[] = {   // by table
    {.header = "UI_CT_Rating", .value = &IUIClanMember::BattleRating, .hasPrize = false},
    {.header = "UI_CT_Rating", .value = &IUIClanMember::BattleRatingPrev, .hasPrize = true},
    {.header = "UI_CT_Score", .value = &IUIClanMember::TotalScore, .hasPrize = false},
    {.header = "UI_CT_Score", .value = &IUIClanMember::TotalScorePrev, .hasPrize = true}};

constexpr float unavailableAlpha = 0.3f;
}

void ClansCommon::Fields(FieldList& fields)
{
    ClansPage::Fields(fields);
    fields("panelLeft", m_panelLeft)("panelRight", m_panelRight)("content", m_content)("grid", m_grid);
    fields("btn1", m_btn1)("btn2", m_btn2)("btn3", m_btn3)("btn4", m_btn4);
    fields("increase", m_increase)("leave", m_leave)("exclude", m_exclude);
    fields("excludeButtonExclude", m_excludeButtonExclude);
    fields("excludeContent", m_excludeContent)("excludeGrid", m_excludeGrid);
}

void ClansCommon::Init()
{
    StretchPopups();
    ClanViews::FitCells(*m_grid, *m_content);
    ClanViews::FitCells(*m_excludeGrid, *m_excludeContent);
    if (m_clan->Level()->Peaked())
    {
        m_btn1->View().SetEnabled(false);
        m_btn1->View().SetAnimationValue(KELAnimationEvent::Open, 0, {unavailableAlpha, 0, 0, 0});
    }
    UpdateUI();
}

/// The pop-ups are bands that grow to the width of the screen when they are enabled.
void ClansCommon::StretchPopups()
{
    const float width = float(KELGUI::ResolutionParameters()->ActiveWidth());
    auto grow = [](ClanDialog& popup, std::initializer_list<Vec2> sizes) {
        int item = 0;   // the fade, which stays
        for (Vec2 size : sizes)
            popup.View().SetAnimationValue(KELAnimationEvent::Enable, ++item, {size.x, size.y, 0, 0});
    };
    const Vec2 band{width, 230}, tallBand{width, 0}, head{width - 100, 120}, line{width, 4};
    grow(*m_leave, {band, line});
    grow(*m_increase, {band, line});
    grow(*m_exclude, {tallBand, head, line});
}

void ClansCommon::ShowButtonsOfRank()
{
    const bool isLeader = IsLeader();
    KELView& card = m_panelLeft->View();
    ClanViews::SetOpen(m_btn1->View(), isLeader);
    card.GetWidget("Label1")->SetAlpha(isLeader ? 1 : 0);
    m_btn2->Here().SetActive(isLeader);
    card.EnableWidget("Label2", isLeader);
    m_btn3->Here().SetActive(true);
    m_btn3->View().SetWidget("Text", isLeader ? "UI_Clans_Exclude" : "UI_Opt_Main_Account");
    m_btn4->Here().SetActive(true);
}

void ClansCommon::UpdateUI()
{
    KELView& card = m_panelLeft->View();
    ClanViews::ShowCard(card, *m_clan);
    card.SetPlainWidget("Slogan", m_clan->Slogan());
    m_leave->View().SetWidget("Text",
        KELGUI::Localize(m_clan->Members().size() == 1 ? "UI_Clans_LeaveLastText" : "UI_Clans_LeaveClanText",
            "<color=#DCDCDCFF>" + EscapeMarkup(m_clan->Name()) + "</color>"));
    ShowButtonsOfRank();
    SetTableTab(m_currentTab);
    if (!m_clan->Level()->Peaked())
        SetupIncreaseSizePanel();
    else if (m_btn1->View().IsOpened())
    {
        m_btn1->View().Disable();
        card.GetWidget("Label1")->SetAlpha(unavailableAlpha);
    }
}

void ClansCommon::SetTableTab(TableTab tab)
{
    constexpr float rowHeight = 60, prizeWidth = 190, prizeHeaderWidth = 140;
    const MemberColumns& columns = memberColumns[size_t(tab)];
    m_currentTab = tab;
    m_clanMembers = ClanViews::SortOnRating(m_clan->Members(), columns.value);

    KELView& head = m_panelRight->View();
    head.SetWidget("Title", "UI_TableTab_" + NameOf(tab));
    head.SetWidget("Text4", columns.header);
    head.EnableWidget("PrizeIcon", columns.hasPrize);
    head.SetWidget("PrizeIcon", NIMBOTools::GetPriceIcon(m_clan->PrizeCurrencyType()));
    head.SetWidget("Text5", Vec2{columns.hasPrize ? prizeHeaderWidth : 0, rowHeight});
    head.GetWidget("Text5")->SetPosX(columns.hasPrize ? prizeHeaderWidth - prizeWidth : 0);

    ClanViews::Resize(
        m_membersItems, *m_content, KELItem::ClanMemberRating, m_clanMembers.size(), ClanViews::AnnounceMember);
    for (size_t i = 0; i < m_clanMembers.size(); ++i)
    {
        const IUIClanMember& member = *m_clanMembers[i];
        KELView& row = m_membersItems[i]->View();
        ClanViews::ShowMember(row, member, i, ClanViews::Grouped((member.*columns.value)()));
        row.SetWidget("PrizeBgr", Vec2{columns.hasPrize ? prizeWidth : 0, rowHeight});
        row.SetWidget("Prize", KELTools::CurrencyFormat(member.Prize()->Amount()));
    }
}

void ClansCommon::ClearList() { ClanViews::Resize(m_membersItems, *m_content, KELItem::ClanMemberRating, 0); }

void ClansCommon::SetupIncreaseSizePanel()
{
    const size_t level = size_t(std::max(0, Cut(m_clan->Level()->Current())));
    const std::vector<int>& added = m_clan->SizeValues();
    auto slotsAt = [&](size_t at) {
        const int slots = std::accumulate(added.begin(), added.begin() + ptrdiff_t(std::min(at, added.size())), 0);
        return KELGUI::Localize("UI_Clans_Slots_Formatted", slots);
    };
    KELView& panel = m_increase->View();
    panel.SetWidget("Text1", KELGUI::Localize("UI_Clans_Level_Formatted", int(level)));
    panel.SetWidget("Text2", slotsAt(level));
    panel.SetWidget("Text3", KELGUI::Localize("UI_Clans_Level_Formatted", int(level) + 1));
    panel.SetWidget("Text4", slotsAt(level + 1));
    if (level < m_clan->UpgradePrices().size())
        NIMBOTools::ShowPriceInfo(*panel.GetWidget("Icon"), *panel.GetWidget("Value"), *m_clan->UpgradePrices()[level]);
    ClanViews::ShowAmount(panel, m_clan->MaintenancePricePerSlot(), "1");
}

// Excluding

void ClansCommon::RebuildExcludeMemberPanel()
{
    ClanViews::Resize(m_excludeMembersItems, *m_excludeContent, KELItem::ClanMemberExclude, 0);
    const ClanViews::Members& members = m_clan->Members();
    for (size_t i = 0; i < members.size(); ++i)
    {
        if (members[i] == Me() || (members[i]->Rank() == ClanRank::Commander && !IsCommander()))
            continue;
        m_excludeMembersItems.push_back(m_excludeContent->AddChild(KELItem::ClanMemberExclude));
        m_excludeMembersItems.back()->Setup({members[i], int(i)});
    }
    m_exclude->View().EnableWidget("Price", !m_excludeMembersItems.empty());
}

void ClansCommon::OnChildSelect(const KELViewEventArgs& e, bool selected)
{
    if (e.Item() != KELItem::Toggle)
        return;
    e.Sender().Parent()->Perform(selected ? KELViewEvent::Select : KELViewEvent::Deselect);
    UpdateExcludeButton();
}

void ClansCommon::UpdateExcludeButton()
{
    m_excludeButtonExclude->View().Perform(TickedMembers().empty() ? KELViewEvent::Disable : KELViewEvent::Enable);
}

std::vector<int> ClansCommon::TickedMembers() const
{
    std::vector<int> ids;
    for (const Ref<KELController>& line : m_excludeMembersItems)
        if (line->View().IsSelected())
            ids.push_back(line.As<ClanExcludeMemberLine>()->Content()->ID());
    return ids;
}

// Clicks

void ClansCommon::OnItem(const KELViewEventArgs& e)
{
    if (e.Item() == KELItem::ClanMemberRating)
        PopupPlayer(*m_clanMembers.at(size_t(e.Index())));
}

void ClansCommon::OnButton(const KELViewEventArgs& e)
{
    switch (e.IndexAs<Button>())
    {
    case Button::Enlarge:
        return ShowPopup(*m_increase);
    case Button::Manage:
        return KELGUI::Event(KELEvent::ClanAction, {ClanAction::Management});
    case Button::ExcludeOrAccount:
        if (!IsLeader())
            return KELGUI::Event(KELEvent::ClanAction, {ClanAction::ToAccount});
        ShowPopup(*m_exclude);
        RebuildExcludeMemberPanel();
        return m_excludeButtonExclude->View().Open();
    case Button::Leave:
        return ShowPopup(*m_leave);
    case Button::Confirm:
        Confirm();
        return ClosePopup();
    case Button::Cancel:
        return ClosePopup();
    case Button::PreviousTable:
        return SetTableTab(KELTools::EnumMath<TableTab>(int(m_currentTab), -1));
    case Button::NextTable:
        return SetTableTab(KELTools::EnumMath<TableTab>(int(m_currentTab), 1));
    }
}

void ClansCommon::ShowPopup(ClanDialog& popup)
{
    popup.Show();
    m_popupPanel = popup;
}

void ClansCommon::Confirm()
{
    if (m_popupPanel == m_exclude)
        KELGUI::Event(KELEvent::ClanAction, {ClanAction::Exclude, TickedMembers()});
    else if (m_popupPanel == m_leave)
        KELGUI::Event(KELEvent::ClanAction, {ClanAction::Leave});
    else if (m_popupPanel == m_increase)
        KELGUI::Event(KELEvent::ClanAction, {ClanAction::Increase});
}

void ClansCommon::ClosePopup()
{
    if (m_popupPanel == m_exclude)
    {
        m_excludeButtonExclude->View().Disable();
        m_excludeButtonExclude->View().Close();
    }
    if (Ref<ClanDialog> popup = std::exchange(m_popupPanel, {}))
        popup->Hide();
}
}
