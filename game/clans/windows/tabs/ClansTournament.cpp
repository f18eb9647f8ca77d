/*
 * Shows the leagues of one week's table in one panel and a chosen clan's card and members in
 * another. SetTableTab rebuilds the league cards, and UpdateUI runs it again for the tab in
 * m_currentTab. Choosing a line only sends a ClanDetails action; the other panel is filled when a
 * ClanRefresh event brings a clan, through ShowClan. That method sets m_shownClan, on which the
 * join request, the member popup and the return of the focus depend.
 */
#include "game/clans/windows/tabs/ClansTournament.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Layouts.h"
#include "game/clans/windows/ClanViews.h"
#include "game/clans/windows/items/ClanRatingLeague.h"
#include "game/clans/windows/items/ClanRatingLine.h"
#include "game/core/values/LevelCalculator.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/clans/ClanAction.h"
#include "game/interfaces/clans/ClanSettings.h"
#include "game/interfaces/clans/Clans.h"
#include "game/interfaces/clans/IUIClan.h"
#include "game/interfaces/clans/IUIClanMember.h"
#include "game/interfaces/clans/IUIClansLeague.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/social/PlayerActionRequest.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/core/KELResolutionParams.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ClansTournament)

enum class ClansTournament::Button
{
    // OnButton reads the index of a button event as this enum, so these values must equal the
    // indexes that the buttons send.
    PreviousTable = 101,
    NextTable = 102,
    AskToJoin = 105,
};

namespace
{
// One place with a prize is enough. A league without places has none.
bool HasPrizes(const Ref<IUIClansLeague>& league)
{
    return std::ranges::any_of(league->Places(), [](const Ref<IUIClan>& clan) { return bool(clan->Prize()); });
}
}

void ClansTournament::Fields(FieldList& fields)
{
    ClansPage::Fields(fields);
    fields("content", m_content)("grid", m_grid)("panelRight", m_panelRight)("rightMassContent", m_rightMassContent);
    fields("contentR", m_contentR)("gridR", m_gridR)("buttonRequestClan", m_buttonRequestClan);
}

void ClansTournament::Init()
{
    ClanViews::FitCells(*m_gridR, *m_contentR);
    m_clans = GameData::options->clans;
    // Comes after m_clans is set, because SetTableTab reads the leagues from it.
    UpdateUI();
}

void ClansTournament::KELEventHandler(KELEvent event, KELParams& param)
{
    constexpr float untilLinesStand = 0.1f;   // seconds
    const Ref<engine::Selectable> focus = Selection::Current();
    // Must be read before the base handler runs: that one replaces the lines, and the focused line
    // would go with them.
    const bool isOnLine = focus && focus->Here().Get<ClanRatingLine>();
    ClansPage::KELEventHandler(event, param);   // makes the lines anew
    if (!Here().IsActiveInTree())
        return;
    // A ClanRefresh without a clan leaves the details as they are.
    if (event == KELEvent::ClanRefresh && param.Contains<IUIClan>())
    {
        ShowClan(param.Get<IUIClan>());
        if (isOnLine)
            DelayedFunction(untilLinesStand, [this] { FocusShownClan(); });
    }
    else if (event == KELEvent::LanguageChanged && m_shownClan)
        ShowClan(m_shownClan);
}

/// A gamepad's focus stays on the clan that was chosen.
void ClansTournament::FocusShownClan()
{
    // Clans are compared by ID, since a new line may hold another object for the same clan.
    // m_shownClan must be set, which holds here because the call is scheduled only after ShowClan.
    for (const Ref<ClanRatingLine>& line : Here().AllBelow<ClanRatingLine>(Inactive::Skip))
        if (line->Content()->ID() == m_shownClan->ID())
            line->JoyFocus();
}

void ClansTournament::SetTableTab(TableTab tab)
{
    constexpr float margin = 60, lineHeight = 80, headHeight = 200;
    m_currentTab = tab;
    std::vector<Ref<IUIClansLeague>> leagues;
    if (m_clans)
        leagues = tab == TableTab::CurrentWeek ? m_clans->LeaguesCurrent() : m_clans->LeaguesPrevious();
    // An empty table counts as having prizes, so it keeps the plain title. Leagues that all lack
    // prizes give "UI_TableTab_CurrentWeek_NoPrizes", for example.
    const bool hasPrizes = leagues.empty() || std::ranges::any_of(leagues, HasPrizes);
    View().SetWidget("Title", "UI_TableTab_" + NameOf(tab) + (hasPrizes ? "" : "_NoPrizes"));
    // Emptying the list first keeps cards of the former table, with their selected lines, from
    // being reused by the next call.
    ClanViews::Resize(m_leagueItems, *m_content, KELItem::ClanRatingLeague, 0);
    ClanViews::Resize(m_leagueItems, *m_content, KELItem::ClanRatingLeague, leagues.size());

    // The page doesn't grow on a screen that is wider than the one it is drawn for.
    const int width = std::min(KELGUI::ResolutionParameters()->ActiveWidth(), Cut(KELGUI::ReferencedResolution().x));
    float y = 0;
    for (size_t i = 0; i < leagues.size(); ++i)
    {
        // A league of 10 clans is 10 * 80 + 200 = 1000 high, so the card after it starts 1000
        // lower.
        const float height = float(leagues[i]->Places().size()) * lineHeight + headHeight;
        m_leagueItems[i]->Rect().SetSizeDelta({float(width / 2) - margin, height});
        m_leagueItems[i]->SetPosition({0, -y, 0});
        m_leagueItems[i]->Setup({leagues[i]});
        y += height;
    }
    // After the loop y is the sum of all card heights, or 0 without leagues, so the scrolled area
    // ends with the last card.
    m_grid->SetSizeAlong(1, y);
}

void ClansTournament::ShowClan(const Ref<IUIClan>& clan)
{
    m_shownClan = clan;
    KELView& panel = m_panelRight->View();
    panel.Open();
    ClanViews::ShowCard(panel, *clan);
    panel.SetPlainWidget("Slogan", clan->Slogan());
    // Only a player without a clan may ask, and reaching MinLevelCreator exactly is enough.
    const bool mayAsk =
        !m_profile->Clan() && m_profile->LevelCalculator().Level() >= GameData::options->clanSettings->MinLevelCreator;
    if (m_buttonRequestClan)
        m_buttonRequestClan->View().Perform(mayAsk ? KELViewEvent::Enable : KELViewEvent::Disable);
    ShowMembers(*clan);
}

void ClansTournament::ShowMembers(const IUIClan& clan)
{
    constexpr int rowsInView = 4, rowHeight = 70, leastHeight = 830;
    constexpr Vec2 noPrizeColumn{10, 60};
    // The sorted list is kept in a field because OnItem finds the clicked member by the row's
    // index. Rows and members must therefore stay in the same order.
    m_clanMembers = ClanViews::SortOnRating(clan.Members(), &IUIClanMember::BattleRating);
    // Up to 4 members leave the height at 830, and each further one adds 70: 10 members give 6 *
    // 70 + 830 = 1250. The size is cast to int before the subtraction, since an unsigned result
    // would wrap round for fewer than 4.
    m_rightMassContent->SetSizeAlong(
        1, float(std::max(0, int(m_clanMembers.size()) - rowsInView) * rowHeight + leastHeight));
    ClanViews::Resize(m_membersItems, *m_contentR, KELItem::ClanMemberRating, m_clanMembers.size(), [&](KELView& row) {
        ClanViews::AnnounceMember(row);
        row.SetWidget("Prize", "");
        row.SetWidget("PrizeBgr", noPrizeColumn);
        row.HideWidget("PrizeBgr");
    });
    for (size_t i = 0; i < m_clanMembers.size(); ++i)
        ClanViews::ShowMember(
            m_membersItems[i]->View(), *m_clanMembers[i], i, ClanViews::Grouped(m_clanMembers[i]->BattleRating()));
}

void ClansTournament::OnButton(const KELViewEventArgs& e)
{
    switch (e.IndexAs<Button>())
    {
    case Button::PreviousTable:
        return SetTableTab(KELTools::EnumMath<TableTab>(int(m_currentTab), -1));
    case Button::NextTable:
        return SetTableTab(KELTools::EnumMath<TableTab>(int(m_currentTab), 1));
    case Button::AskToJoin:
        // Needs a shown clan, so ShowClan must have run before.
        return KELGUI::Event(KELEvent::PlayerRequest, {m_shownClan->ID(), PlayerActionRequest::JoinClanRequest});
    }
}

void ClansTournament::OnItem(const KELViewEventArgs& e)
{
    // Member rows are told apart by their item type, league lines by their controller's class. An
    // index beyond the list makes at() throw.
    if (e.Item() == KELItem::ClanMemberRating)
        PopupPlayer(*m_clanMembers.at(size_t(e.Index())), m_shownClan->Name());
    else if (Ref<ClanRatingLine> line = Ref<KELController>(e.controller).As<ClanRatingLine>())
    {
        KELGUI::Event(KELEvent::ClanAction, {ClanAction::ClanDetails, line->Content()->ID()});
        // The league card is two levels above its line. Changing that nesting in the template
        // would pass the wrong controller, and the line just chosen would be deselected too.
        ActivateLeague(*line->Parent()->Parent());
    }
}

void ClansTournament::ActivateLeague(const KELController& card)
{
    // Cards are compared by address, so the given one keeps its selection. Leagues in which no
    // line was selected are skipped.
    for (const Ref<KELController>& other : m_leagueItems)
        if (Ref<KELController> line = other.As<ClanRatingLeague>()->LastSelected(); line && &*other != &card)
            line->View().Deselect();
}
}
