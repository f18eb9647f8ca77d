/*
 * Runs the clan window: a header filled from the clan and the tournament, and one panel per tab.
 * Init draws the header and opens the tournament tab; a refresh of the clan or a change of
 * language later redraws the header through UpdateUI. OnChildClick turns clicks into tab changes,
 * tutorial replays or the way back. ChangeTab and ReplayTutorial share m_currentTab: the first
 * sets it, and the second acts only for that tab.
 */
#include "game/clans/windows/WndClans.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Text.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/clans/ClanAction.h"
#include "game/interfaces/clans/Clans.h"
#include "game/interfaces/clans/IUIClan.h"
#include "game/interfaces/clans/IUIClans.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/ui/TimeFormat.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/parts/PanelTitle.h"
#include "game/ui/framework/parts/TitleTabs.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndClans)

enum class WndClans::Button
{
    // Compared with the view index of the clicked button, so it has to match the template.
    Back = 100,
};

struct WndClans::Animation
{
    // Of the research panel
    static constexpr auto pointAtBlocker = KELAnimationEvent::Custom1;
};

void WndClans::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("top", m_top)("title", m_title)("panels", m_panels)("colorRed", m_colorRed)("colorNormal", m_colorNormal);
}

void WndClans::OnSetup(KELParams& param)
{
    m_clan = m_profile->Clan();
    m_tournament = param.Get<IUIClans>();
}

void WndClans::Init()
{
    if (KELGUI::WindowExists(KELWindow::PanelTop))
        Here().MoveToIndex(KELGUI::GetWindowSiblingIndex(KELWindow::PanelTop));   // its buttons stay above the sheet
    // Clan and tournament are read afresh here and replace what OnSetup stored. UpdateUI
    // dereferences the clan without a check, whereas the tournament may be none.
    m_clan = m_profile->Clan();
    m_tournament = GameData::options->clans;
    Panel(ClansTab::Research).Setup({m_clan});
    m_title->Set(*KELParams::New({TitleTabs::Of<ClansTab>(), "Clans"}));
    UpdateUI();
    ChangeTab(ClansTab::Tournament);
}

void WndClans::KELEventHandler(KELEvent event, KELParams& param)
{
    VNController::KELEventHandler(event, param);
    // The base class has seen every event by now. Only these two redraw the header, and only while
    // the window is active in the tree.
    if ((event != KELEvent::ClanRefresh && event != KELEvent::LanguageChanged) || !Here().IsActiveInTree())
        return;
    if (m_profile->Clan())
        UpdateUI();
    else if (KELGUI::WindowExists(KELWindow::Clans))
        NIMBOManager::Layout(VNPage::Hangar);   // the player has left the clan or was excluded
}

void WndClans::UpdateUI()
{
    KELView& top = m_top->View();
    top.SetWidget("League", NIMBOTools::LoadSprite("League_" + std::to_string(int(m_clan->LeagueType()))));
    top.SetWidget("Text4", m_clan->LeagueName());
    top.SetPlainWidget("Title", m_clan->Name());
    ShowUpkeep();
    // Past the week's end the time is unknown until the next standings arrive.
    const int weekLeft = m_tournament ? m_tournament->TimeLeft() : 0;
    // Without a tournament weekLeft is 0 too, which leaves the text blank.
    top.SetWidget("Time3", weekLeft > 0 ? KELTools::GetTimeString(weekLeft, TimeFormat::Short(2)) : "");
}

void WndClans::ShowUpkeep()
{
    KELView& top = m_top->View();
    const int left = m_clan->MaintenanceEnds();
    // Only a negative time means that the upkeep has ended; at exactly 0 the label still says that
    // it lasts and the time is shown.
    const bool hasEnded = left < 0;
    KELWidget& label = *top.GetWidget("Text2");
    label.Set(hasEnded ? "UI_Clans_MaintenanceEnded" : "UI_Clans_MaintenanceLasts");
    // Colour, cut and alignment are set in both cases because the label keeps them between calls:
    // a renewed upkeep has to undo the look of an ended one.
    label.SetColor(hasEnded ? m_colorRed : m_colorNormal);
    label.Text()->SetCutBelow(!hasEnded);
    label.Text()->SetAlignment(hasEnded ? Align::TopRight : Align::Right);
    top.EnableWidget("Time2", !hasEnded);
    if (!hasEnded)
        top.SetWidget("Time2", KELTools::GetTimeString(left, TimeFormat::Short(2)));
}

void WndClans::ChangeTab(ClansTab tab)
{
    constexpr std::pair<ClansTab, int> tutorialMarks[] = {{ClansTab::Coffers, 205}, {ClansTab::Research, 210}};
    m_currentTab = tab;
    // Opening the coffers gives their title tab the tutorial ID 205, and research gets 210. The
    // other tabs have no entry and are left alone.
    for (const auto& [marked, id] : tutorialMarks)
        if (marked == tab)
            m_title->GetChild(KELItem::TabClans, int(tab)).As<VNController>()->SetTutorialID(id);
    // Sent after m_currentTab has changed but before the panels are switched.
    KELGUI::Event(KELEvent::ClanAction, {ClanAction::TabChanged, int(tab)});
    View().EnableWidget("BgrRight", tab != ClansTab::Research);
    // The other panels are disabled first, so the chosen one comes up after they are off.
    for (ClansTab other : Members<ClansTab>())
        if (other != tab)
            Panel(other).View().Disable();
    Panel(tab).View().Enable();
}

void WndClans::OnChildClick(const KELViewEventArgs& e)
{
    // While the clan tutorial is open, every click is ignored here, the back button included.
    if (KELGUI::WindowExists(KELWindow::TutorialClans))
        return;
    // Both kinds of item carry the number of their tab as index.
    const bool isTab = e.Item() == KELItem::TabClans || e.Item() == KELItem::Tab;
    if (isTab && NIMBOManager::IsGamepad() && e.IndexAs<ClansTab>() == m_currentTab)
        ReplayTutorial(m_currentTab);   // a gamepad's focus is on the whole tab, not on its "i"
    else if (isTab)
        ChangeTab(e.IndexAs<ClansTab>());
    else if (e.Item() == KELItem::CheckBox)
        ReplayTutorial(ClansTab(e.Sender().Parent()->Index()));
    else if (e.Item() == KELItem::Button && e.IndexAs<Button>() == Button::Back)
        NIMBOManager::NavigateBack();
}

void WndClans::ReplayTutorial(ClansTab tab)
{
    // The "i" of a tab that isn't open does nothing.
    if (tab != m_currentTab)
        return;
    // Without active upkeep the research panel plays its pointing animation instead of starting
    // the tutorial.
    if (tab == ClansTab::Research && !m_clan->IsMaintenanceActive())
        Panel(tab).View().PlayAnimation(Animation::pointAtBlocker);
    else
        KELGUI::Event(KELEvent::ClanAction, {ClanAction::ForceTutorial, int(tab)});
}
}
