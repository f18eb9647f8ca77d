/*
 * Shows the week's leaderboard of the chosen area, as a podium with the player's own line or as a
 * full list over it. Init chooses the first tab in SetUpTabs, draws it with UpdateUI and opens the
 * list at once if there is a climb to show. Tab changes and friend responses also go through
 * UpdateUI, which fetches m_ratings for the Show methods and refills the list while m_isListData
 * is set. m_oldPlace carries the climb from SetUpTabs to the list, which uses it once.
 */
#include "game/ui/hangar/ratings/WndRating.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/base/text/Text.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/OpacityGroup.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/battle/statistics/IStatistics.h"
#include "game/interfaces/chat/IUIPlayerInfo.h"
#include "game/interfaces/progression/ratings/IUIRating.h"
#include "game/interfaces/progression/ratings/IUIRatings.h"
#include "game/interfaces/progression/ratings/IUIRatingsPlaces.h"
#include "game/interfaces/progression/ratings/RatingArea.h"
#include "game/interfaces/progression/ratings/RatingPeriod.h"
#include "game/interfaces/social/PlayerActionRequest.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/ui/RequestScoresType.h"
#include "game/interfaces/ui/TimeFormat.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/parts/PanelTitle.h"
#include "game/ui/framework/parts/TitleTabs.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"
#include "game/ui/hangar/ratings/ItemTabRating.h"
#include "game/ui/hangar/ratings/RatingList.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndRating)

enum class WndRating::Button
{
    WholeList = 55,
    Back = 100,
};

// A value has its meaning only together with the view it is played on: Custom1 is clearPodium on
// the window but hidePrize on a place block.
struct WndRating::Animation
{
    // Of the window
    static constexpr auto clearPodium = KELAnimationEvent::Custom1;
    static constexpr auto revealPodium = KELAnimationEvent::Custom2;
    static constexpr auto withoutOwnLine = KELAnimationEvent::Custom3;
    static constexpr auto withOwnLine = KELAnimationEvent::Custom4;
    static constexpr auto uncoverPodium = KELAnimationEvent::Custom5;
    // Of a place block
    static constexpr auto hidePrize = KELAnimationEvent::Custom1;
    static constexpr auto showPrize = KELAnimationEvent::Custom2;
};

namespace
{
// Also the index of the player's own line in m_places, right after the podium's blocks.
constexpr size_t podiumSteps = 3;
constexpr RatingPeriod shownPeriod = RatingPeriod::Week;

const char* EmptyBoardText(RatingArea area)
{
    return area == RatingArea::Friends ? "UI_Rating_NoFriends" : "UI_Rating_Empty";
}

/// The widest area in which the player has gained places and stands high enough for that to be shown.
std::optional<RatingArea> ClimbArea(const IUIRatingsPlaces& places)
{
    // Place 2 in the region and 15 in the country, with gains everywhere, give Country, because
    // World fails on 15 > 10. Region asks for a gain only, whatever the place.
    constexpr int topOfRegion = 3, topOfCountry = 10;
    auto isWithin = [&](RatingArea area, int worst) {
        return places.Places().Has(area) && places.Places().Get(area) <= worst;
    };
    auto hasClimbed = [&](RatingArea area) { return places.Shifts().Get(area) > 0; };
    const bool leadsRegion = isWithin(RatingArea::Region, topOfRegion);
    if (hasClimbed(RatingArea::World) && leadsRegion && isWithin(RatingArea::Country, topOfCountry))
        return RatingArea::World;
    if (hasClimbed(RatingArea::Country) && leadsRegion)
        return RatingArea::Country;
    return hasClimbed(RatingArea::Region) ? std::optional(RatingArea::Region) : std::nullopt;
}
}

void WndRating::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("tabs1", m_tabs1)("top", m_top)("listCont", m_listCont)("scrollC", m_scrollC)("btnMore", m_btnMore);
    fields("tabs2", m_tabs2)("scrollBar", m_scrollBar);
    fields("awardLine", m_awardLine)("places", m_places)("panelTournament", m_panelTournament);
}

void WndRating::OnSetup(KELParams& param) { m_type = param.Get<RequestScoresType>(); }

void WndRating::Init()
{
    if (KELGUI::WindowExists(KELWindow::PanelTop))
        Here().MoveToIndex(KELGUI::GetWindowSiblingIndex(KELWindow::PanelTop));   // its buttons stay above the sheet
    // The order matters: SetUpTabs sets the tab that UpdateUI loads, and ShowList fills its rows
    // from the ratings loaded there.
    SetUpTabs();
    UpdateUI();
    if (!NIMBOManager::IsGamepad())
        m_scrollBar->View().GetWidget("JoyFrame")->SetScale({0, 0});
    if (m_oldPlace)
        ShowList();
}

void WndRating::SetUpTabs()
{
    Ref<IUIRatingsPlaces> own = m_statistics->GetRatingsPlaces();   // none while scores are on their way
    std::vector<int> places, shifts;
    for (RatingArea area : Members<RatingArea>())
    {
        places.push_back(own ? own->Places().Get(area, ItemTabRating::noPlace) : ItemTabRating::noPlace);
        shifts.push_back(own ? own->Shifts().Get(area) : 0);
    }
    if (std::optional<RatingArea> area = own ? ClimbArea(*own) : std::nullopt)
    {
        m_currentTab1 = *area;
        // A shift counts places gained, so place 12 with a shift of 5 was 17 before. The vectors
        // are indexed by the enum's value, so the loop above must meet the areas in numeric order
        // from 0.
        m_oldPlace = places[size_t(*area)] + shifts[size_t(*area)];
        KELDebug::Log(
            KELDebug::Source::Temp, "animatePlaces {0}", Format("({0}, {1})", *m_oldPlace, places[size_t(*area)]));
    }
    m_tabs1->Set(*KELParams::New({TitleTabs::Of<RatingArea>(), "RatingArea", int(m_currentTab1)}));
    m_tabs1->Setup({places, shifts});
    m_tabs2->Set(*KELParams::New({TitleTabs::Of<RatingPeriod>(), "RatingPeriod", int(shownPeriod)}));
}

void WndRating::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event != KELEvent::PlayerResponse || m_currentTab1 != RatingArea::Friends)
        return;   // the other boards don't show who is a friend
    const PlayerActionRequest action = param.Get<PlayerActionRequest>();
    if (action == PlayerActionRequest::AddFriend || action == PlayerActionRequest::RemoveFriend)
        UpdateUI();
}

// What it shows

void WndRating::UpdateUI()
{
    m_top->View().SetWidget("Text", "UI_Back");
    if (m_currentTab1 == RatingArea::Clan)
        return ShowClanTab();
    m_panelTournament->View().Disable();
    View().EnableWidget("Text", true);
    // Brings back the button that ShowClanTab takes away; while the list is open it stays hidden.
    if (!m_isListData)
        m_btnMore->View().Enable();

    m_ratings = m_statistics->GetRatings(m_currentTab1, shownPeriod);
    if (!m_ratings)
    {
        KELDebug::Log(KELDebug::Source::Temp, "{0} + {1} RATINGS IS NULL", m_currentTab1, shownPeriod);
        return Clear();
    }
    KELDebug::Log(KELDebug::Source::Temp, "RATINGS: {0} {1} {2} {3}", m_currentTab1, shownPeriod, m_ratings->Name(),
        int(m_ratings->List().size()));
    View().SetWidget("Nobody", EmptyBoardText(m_currentTab1));
    // Played only after a Clear, so that refreshing a visible board doesn't repeat the reveal.
    if (std::exchange(m_cleared, false))
        View().PlayAnimation(Animation::revealPodium);
    ShowHead();
    ShowHeadPrizes();
    ShowPodium();
    ShowOwnLine();
    if (!m_isListData)
        return;
    // The list is open already, so Present follows directly instead of after the Enable animation.
    // A refresh during a climb ends it, since Fill clears the tweens and m_oldPlace has been used
    // up.
    UpdateList();
    m_scrollC->Present();
}

void WndRating::ShowClanTab()
{
    Clear();
    View().EnableWidget("Text", false);
    if (m_isListData)
        HideList();
    // HideList leaves the button alone on this tab and is skipped when no list is open, so it is
    // disabled here for both cases.
    m_btnMore->View().Disable();
    m_panelTournament->View().Enable();
    m_panelTournament->View().Open();
}

void WndRating::Clear()
{
    m_top->View().SetWidget("Tab", "");
    // This includes the player's own line; ShowPodium and ShowOwnLine enable the blocks again
    // where needed.
    for (const Ref<VNController>& block : m_places)
        block->View().Disable();
    m_cleared = true;
    View().PlayAnimation(Animation::clearPodium);
}

void WndRating::ShowHead()
{
    const std::string name = m_currentTab1 == RatingArea::World ? KELGUI::Localize("UI_RatingArea_World")
                                                                : KELGUI::LocalizeIfKey(m_ratings->Name());
    m_top->View().SetWidget("Tab", Upper(name));
    m_top->View().SetWidget("Time", KELTools::GetTimeString(m_ratings->Duration(), TimeFormat::Short(2)));
}

void WndRating::ShowHeadPrizes()
{
    const std::vector<Ref<IUIRating>>& rows = m_ratings->List();
    for (size_t i = 0; i < podiumSteps && i < rows.size(); ++i)
        if (Ref<CurrencyValue> award = rows[i]->Award())
        {
            m_top->View().SetWidget(Format("Money{0}", int(i) + 1), NIMBOTools::GetPriceIcon(award->Type()));
            m_top->View().SetWidget(Format("Award{0}_Value", int(i) + 1), KELTools::CurrencyFormat(award->Amount()));
        }
}

void WndRating::ShowPodium()
{
    const std::vector<Ref<IUIRating>>& rows = m_ratings->List();
    const bool needsScore = m_currentTab1 != RatingArea::Friends;   // a friend is shown also before his first battle
    for (size_t i = 0; i < podiumSteps; ++i)
    {
        KELView& step = m_places.at(i)->View();
        // On the world board a third row with score 0 leaves the third step and Wreath3 off; on
        // the friends' board it is shown.
        const bool isTaken = i < rows.size() && (!needsScore || rows[i]->Score() > 0);
        View().EnableWidget(Format("Wreath{0}", int(i) + 1), isTaken);
        step.Perform(isTaken ? KELViewEvent::Enable : KELViewEvent::Disable);
        if (isTaken)
            SetupPlace(step, *rows[i]);
    }
}

void WndRating::ShowOwnLine()
{
    constexpr Vec2 plainSize{560, 120}, sizeWithPrize{560, 180};
    Ref<IUIRating> me = m_ratings->Me();
    VNController& line = *m_places.at(podiumSteps);
    // Places 1 to 3 are left to the podium, so the line starts at place 4. It is hidden too when
    // the ratings have no row for the player.
    const bool isShown = me && me->Place() > int(podiumSteps);
    View().PlayAnimation(isShown ? Animation::withOwnLine : Animation::withoutOwnLine);
    line.View().Perform(isShown ? KELViewEvent::Enable : KELViewEvent::Disable);
    if (!isShown)
        return;
    line.Rect().SetSizeDelta(me->Award() ? sizeWithPrize : plainSize);
    line.View().SetWidget("Place", me->Place());
    SetupPlace(line.View(), *me);
}

void WndRating::SetupPlace(KELView& block, const IUIRating& row)
{
    block.SetWidget("Portrait", row.Sprite() ? row.Sprite() : NIMBOTools::EmptySprite());
    block.SetPlainWidget("Text", row.Name());
    block.SetWidget("Exp_Value", KELTools::CurrencyFormat(int64_t(row.Score())));
    block.SetWidget("Flag", CountryFlag(row.Player()->Country()));
    Ref<CurrencyValue> award = row.Award();
    block.PlayAnimation(award ? Animation::showPrize : Animation::hidePrize);
    if (!award)
        return;
    block.SetWidget("Money", NIMBOTools::GetPriceIcon(award->Type()));
    block.SetWidget("Award_Value", KELTools::CurrencyFormat(award->Amount()));
}

// The whole list. Its rows are made only while it is open.

void WndRating::UpdateList()
{
    // Absent ratings don't count as an empty board: the list gets no rows, and no text claims that
    // nobody is there.
    const bool isEmpty = m_ratings && m_ratings->List().empty();
    m_listCont->View().SetWidget("NoRows", isEmpty ? EmptyBoardText(m_currentTab1) : "");
    // Taking m_oldPlace out makes the climb play once; a later fill shows the true places.
    m_scrollC->Fill(m_ratings ? m_ratings->List() : RatingList::Rows(), std::exchange(m_oldPlace, {}));
}

void WndRating::ShowList()
{
    m_isListData = true;
    NIMBOTools::PlaySound(Sound());
    View().ShowWidget("Background2");
    m_listCont->View().Enable();
    m_listCont->View().Open();
    m_awardLine->View().Open();
    m_btnMore->View().Disable();
    // Present isn't called here, because OnViewAnimationCompleted does it when the Enable
    // animation of m_listCont is done.
    UpdateList();
}

void WndRating::HideList()
{
    m_isListData = false;
    // Otherwise a running climb would go on, with its sounds, after the list is closed.
    m_scrollC->ClearTweens();
    m_listCont->View().Disable();
    View().PlayAnimation(Animation::uncoverPodium);
    m_awardLine->View().Close();
    // ShowClanTab calls this with the clan tab already chosen, and there the button has to stay
    // away.
    if (m_currentTab1 != RatingArea::Clan)
        m_btnMore->View().Enable();
}

void WndRating::OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event)
{
    // Scrolling and climbing wait until the list has appeared. The clan panel, once open, selects
    // a clan by clicking its line, if it has one.
    if (&controller == &*m_listCont && event == KELAnimationEvent::Enable)
        m_scrollC->Present();
    else if (&controller == &*m_panelTournament && event == KELAnimationEvent::Open)
        if (Ref<KELController> firstClan = controller.GetChild(KELItem::ClanRatingLine, -1))
            firstClan->View().Click();
}

// Clicks

void WndRating::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() == KELItem::TabRating)
        ChangeTab1(e.Index());
    else if (e.Item() == KELItem::Button && e.IndexAs<Button>() == Button::Back)
        ButtonBack();
    else if (e.Item() == KELItem::Button && e.IndexAs<Button>() == Button::WholeList)
        ShowList();
}

void WndRating::ButtonBack()
{
    // Esc arrives here also while a player's card or menu covers the list.
    const bool isCovered = KELGUI::WindowExists(KELWindow::StatPlayer) || KELGUI::WindowExists(KELWindow::PopupPlayer);
    // Back first closes the list and only the next press leaves the window; with EndBattle it
    // leaves at once, even from the list.
    if (!m_isListData || m_type == RequestScoresType::EndBattle || isCovered)
        return NIMBOManager::NavigateBack();
    HideList();
    // HideList has just enabled this button, since an open list means that the tab isn't Clan.
    if (NIMBOManager::IsGamepad())
        m_btnMore->JoyFocus();
}

void WndRating::ChangeTab1(int index)
{
    // The tabs are made from the members of RatingArea, so a tab's index is taken as its value.
    m_currentTab1 = RatingArea(index);
    // The old place belongs to the area chosen in SetUpTabs; on another board it would start a
    // false climb.
    m_oldPlace.reset();
    View().EnableWidget("BgrRight", m_currentTab1 == RatingArea::Clan);
    UpdateUI();
}
}
