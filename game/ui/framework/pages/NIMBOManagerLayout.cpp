/*
 * Decides which windows are open for a requested page or window. LayoutRequest either parks a
 * request in m_queue or passes it to Layout, and ProceedLayoutQueue takes parked requests one at a
 * time. Layout then splits them: SetPage records the page in m_page and arranges a set of windows,
 * through a method of its own or a row of the pages table, while SetWindow deals with a single
 * window. One KELParams bag travels down this path and gains entries on the way.
 */
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/IUIStatistics.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/ui/WindowShowCause.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
using Source = KELDebug::Source;

namespace
{
using Windows = std::vector<KELWindow>;

/// A page that needs no code of its own: the windows to keep and to open.
struct PageWindows
{
    // LayOut applies each matching row and does not stop at the first, so a page listed twice
    // would be laid out twice.
    VNPage page;
    std::optional<Windows> kept;   // open windows that stay; none: all stay
    Windows shown;
    KELWindow withBag = KELWindow::None;   // the window that receives the request's parameters
};

// In the second column {} and Windows{} mean opposite things: {} is an empty optional, so nothing
// is hidden, while Windows{} is a list without entries, so HideAllBut is told to keep nothing.
// Tasks opens over whatever is there; MatchMaker first hides the rest.
const PageWindows pages[] = {
    {VNPage::Upgrades, Windows{}, {KELWindow::Shop}},
    {VNPage::Shop, Windows{}, {KELWindow::Shop}},
    {VNPage::Tree, Windows{KELWindow::TavroTree, KELWindow::Background, KELWindow::Hangar},
        {KELWindow::TavroTree, KELWindow::Background}, KELWindow::TavroTree},
    {VNPage::MatchMaker, Windows{}, {KELWindow::MatchMaker, KELWindow::Background}},
    {VNPage::Tasks, {}, {KELWindow::Background, KELWindow::Tasks}},
    {VNPage::Kit, {}, {KELWindow::Kit}, KELWindow::Kit},
    {VNPage::Rating, Windows{KELWindow::PanelTop, KELWindow::Rating}, {KELWindow::Rating}, KELWindow::Rating},
    {VNPage::DailyBonus, Windows{}, {KELWindow::Background, KELWindow::DailyBonus}, KELWindow::DailyBonus},
    {VNPage::Chat, Windows{KELWindow::PanelTop}, {KELWindow::Background, KELWindow::Chat}},
    {VNPage::Clan, Windows{KELWindow::PanelTop, KELWindow::Clans}, {KELWindow::Clans}},
    {VNPage::OurGames, Windows{}, {KELWindow::Background, KELWindow::OurGames}, KELWindow::OurGames},
    {VNPage::Ranks, Windows{KELWindow::Stat, KELWindow::StatPlayer, KELWindow::Background, KELWindow::Chat},
        {KELWindow::Background, KELWindow::Ranks}, KELWindow::Ranks},
    {VNPage::Map, Windows{}, {KELWindow::Background, KELWindow::GlobalMap}, KELWindow::GlobalMap},
    {VNPage::Social, {}, {KELWindow::Background, KELWindow::Social}},
    {VNPage::Mail, {}, {KELWindow::Mail}},
    {VNPage::BattleSlots, Windows{}, {KELWindow::Background, KELWindow::BattleSlots}, KELWindow::BattleSlots},
    {VNPage::CapWebGL, Windows{KELWindow::CapWebGL}, {KELWindow::Background, KELWindow::CapWebGL}},
    {VNPage::SocialCapWebGL, {}, {KELWindow::SocialCapWebGL}},
    {VNPage::SelectPlatformCapWebGL, {}, {KELWindow::SelectPlatformCapWebGL}},
};
}

void NIMBOManager::Layout(VNPage page, const Ref<KELParams>& param)
{
    Ref<KELParams> bag = param ? param : KELParams::Empty();
    bag->Add({page});
    if (Ref<NIMBOManager> manager = Instance())
        manager->Layout(*bag);
}

void NIMBOManager::Withdraw(KELWindow window)
{
    if (Ref<NIMBOManager> manager = Instance())
        manager->m_queue.Withdraw(window);
}

void NIMBOManager::Layout(KELParams& param)
{
    // A window in the bag wins over a page, so a page request whose bag also holds a KELWindow
    // ends in SetWindow.
    if (param.Contains<KELWindow>())
        SetWindow(param);
    else
        SetPage(param);
}

void NIMBOManager::LayoutRequest(KELParams& param)
{
    // The bag's bool lets a request skip the wait. A queued request changes no window until
    // ProceedLayoutQueue takes it.
    const bool isAtOnce = param.Bool();
    if (!isAtOnce && m_queue.MustWait(param, m_page))
        return m_queue.Add(param);
    KELDebug::Log(Source::Temp, "<color=green>Instant layout</color>");
    // Done before Layout, since the layout may itself change the current entry: LayOutDonation
    // sets it to None over battle results, and an advertising request may advance the queue.
    // Setting it afterwards would overwrite that.
    if (!param.Contains<VNPage>())
        m_queue.SetCurrent(param.Get<KELWindow>());
    else if (param.Get<VNPage>() == VNPage::Hangar && WindowExists(KELWindow::Hangar))
        m_queue.ForgetCurrent();
    else
        m_queue.SetCurrent(param.Get<VNPage>());
    Layout(param);
}

void NIMBOManager::ProceedLayoutQueue()
{
    Ref<KELParams> request = m_queue.TakeNext();
    KELDebug::Log(Source::Temp, "<color=green>ProceedLayoutQueue</color> {0}", bool(request));
    if (!request)
        return;
    Layout(*request);
    const KELWindow window = request->Get<KELWindow>();
    // If the queue holds two window requests and the first opens nothing, this takes the second at
    // once. It stops at a page, at a window that did open, or at an empty queue. Advertising is
    // excluded because SetWindow has already advanced the queue for it.
    if (request->Contains<KELWindow>() && window != KELWindow::AdvertisingModule && !WindowExists(window))
        // No window opened, so none will close and advance the queue. SetWindow does this for advertising.
        ProceedLayoutQueue();
}

// Pages

void NIMBOManager::SetPage(KELParams& param)
{
    VNPage page = param.Get<VNPage>();
    if (page == VNPage::Crew)   // vehicles have no crews
        return KELGUI::Event(
            KELEvent::MessageBox, {MessageBoxType::Notification, "UI_MB_Crew_Title", "UI_MB_Crew_Text", "UI_OK"});

    // Takes the page being left, so it has to come before m_page is assigned: a move from Shop to
    // Map sends Shop along.
    param.Add({m_page});
    KELGUI::Event(KELEvent::Page, param);
    m_page = page;
    LayOut(page, param);
}

void NIMBOManager::LayOut(VNPage page, KELParams& param)
{
    if (page == VNPage::Hangar)
        return LayOutHangar();
    if (page == VNPage::BattleLoader)
        return LayOutBattleLoader(param);
    if (page == VNPage::Settings)
        return LayOutSettings(param);
    if (page == VNPage::Donation)
        return LayOutDonation(param);
    if (page == VNPage::Stat)
        return LayOutStat(param);
    if (page == VNPage::Battle)
        return m_battleHud->LayOut(BattleLayoutMode::Normal);
    if (page == VNPage::CapWebGL && WindowExists(KELWindow::CapWebGL))
        return;
    // The Ranks row keeps neither BattleResult nor RankUp, so opening it hides them. The queue's
    // current entry is cleared beforehand, while they can still be found.
    if (page == VNPage::Ranks && (WindowExists(KELWindow::BattleResult) || WindowExists(KELWindow::RankUp)))
        m_queue.SetCurrent(KELWindow::None);

    for (const PageWindows& row : pages)
        if (row.page == page)
            ShowOver(row.kept, row.shown, row.withBag, param);

    if (page == VNPage::Chat)
        SetWindowSiblingIndex(KELWindow::PanelTop, -1);
}

void NIMBOManager::ShowOver(
    const std::optional<Windows>& kept, const Windows& shown, KELWindow withBag, KELParams& param)
{
    if (kept)
        HideAllBut(*kept);
    for (KELWindow window : shown)
        if (window == withBag)
            Show(window, param);
        else
            Show(window);
}

void NIMBOManager::LayOutHangar()
{
    m_queue.HangarLaidOut();
    m_battleHud->BattleLeft();
    // Has to be read before HideAllBut and Show touch the windows. The Tasks page, for example,
    // hides nothing, so a hangar window stays open beneath it, and on the way back the event below
    // has to be sent by hand.
    const bool wasCovered =
        WindowExists(KELWindow::Hangar) && !GetWindowController(KELWindow::Hangar)->View().IsAnimating();
    m_layoutCompletion = {KELWindow::PanelBot, KELWindow::PanelTop, KELWindow::Equipment, KELWindow::Hangar};
    HideAllBut({KELWindow::Hangar});
    for (KELWindow window : {KELWindow::PanelBot, KELWindow::PanelTop, KELWindow::Equipment, KELWindow::Hangar})
        Show(window);
    if (wasCovered)   // by a page that left it open, so it won't open again
        KELGUI::Event(KELEvent::WindowAppeared, {KELWindow::Hangar});
}

void NIMBOManager::LayOutBattleLoader(KELParams& param)
{
    HideAllBut({});
    KillAllBut({});
    HidePersistent();
    // Kept for later: ShowUnitSelection puts this map into the bag of the UnitSelection window.
    m_map = param.Get<IMapEntity>();
    if (!m_input->IsMobile())
        m_ui->SetPCScale(true);   // as in the battle, or the picture would shrink when that begins
    Show(KELWindow::MapLoader, param);
}

// Outside a battle, settings replace the open windows. In a battle the HUD is hidden instead,
// except while a car must be chosen; once the battle has ended, the request does nothing.
void NIMBOManager::LayOutSettings(KELParams& param)
{
    if (IsBattle() && m_mainData->BattleEnded())
        return;
    if (!IsBattle())
        HideAllBut({});
    else if (!MustChooseCar())
        m_battleHud->LayOut(BattleLayoutMode::Hidden);
    Show(KELWindow::Settings);
    Show(KELWindow::Background);
}

// An open Donation window is only given the new bag. Otherwise the other windows give way, and if
// BattleResult is among them, the queue's current entry is cleared before it is hidden.
void NIMBOManager::LayOutDonation(KELParams& param)
{
    if (WindowExists(KELWindow::Donation))
    {
        Hide({KELWindow::Kit});   // it covers the bank
        return GetWindowController(KELWindow::Donation)->Setup(param);
    }
    if (WindowExists(KELWindow::BattleResult))
        m_queue.SetCurrent(KELWindow::None);
    ShowOver(Windows{}, {KELWindow::Background, KELWindow::Donation}, KELWindow::Donation, param);
}

// Another player's card leaves Chat, Rating and Clans open, so the window it was called from
// stays; one's own card keeps only Background and itself.
void NIMBOManager::LayOutStat(KELParams& param)
{
    const Ref<IUIStatistics> statistics = param.Get<IUIStatistics>();
    const bool isOwn = statistics ? statistics->Me() : WindowExists(KELWindow::Stat);   // none: back to the open card
    if (isOwn)
        ShowOver(Windows{KELWindow::Background, KELWindow::Stat}, {KELWindow::Background, KELWindow::Stat},
            KELWindow::Stat, param);
    else
        ShowOver(
            Windows{KELWindow::Background, KELWindow::StatPlayer, KELWindow::Chat, KELWindow::Rating, KELWindow::Clans},
            {KELWindow::StatPlayer}, KELWindow::StatPlayer, param);
}

// Single windows

void NIMBOManager::SetWindow(KELParams& param)
{
    KELWindow window = param.Get<KELWindow>();
    switch (window)
    {
    case KELWindow::Loader:
        Show(KELWindow::Loader, *KELParams::New({m_bundlesLoaded, m_versionMatches}));
        return;
    case KELWindow::UnitSelection:
        return ShowUnitSelection(param);
    case KELWindow::EndBattle:
        return ShowEndBattle(param);
    case KELWindow::Tutorial:
    case KELWindow::TutorialClans:
        return ShowOrSetup(window, param);
    case KELWindow::License:
        Hide({KELWindow::Loader});
        return Show(KELWindow::License);
    case KELWindow::AdvertisingModule:
        // The event has to open the window before it returns, because the next line takes an
        // absent window to mean no advertisement.
        KELGUI::Event(KELEvent::AdvertisingStart, {true});
        if (!WindowExists(KELWindow::AdvertisingModule))
            // No advertisement is available, so no closing window will advance the queue.
            ProceedLayoutQueue();
        return;
    case KELWindow::Login:
        Hide({KELWindow::Loader});
        break;
    case KELWindow::Rating:
        // This window also counts as a page, so the next SetPage passes Rating on as the page
        // being left.
        m_page = VNPage::Rating;
        break;
    default:
        break;
    }
    Show(window, param);
}

void NIMBOManager::ShowOrSetup(KELWindow window, KELParams& param)
{
    if (WindowExists(window))
        GetWindowController(window)->Setup(param);
    else
        Show(window, param);
}

/// A second request closes the players' table, unless it is for the next car.
void NIMBOManager::ShowUnitSelection(KELParams& param)
{
    // With the window already open there are three outcomes: while a car must be chosen, the
    // request is ignored; a plain request closes the table and brings back the normal HUD; a
    // wrecked one closes it and falls through to open it anew in the Wrecked layout.
    const bool isWrecked = param.Get<WindowShowCause>() == WindowShowCause::UnitSelection;
    if (WindowExists(KELWindow::UnitSelection))
    {
        if (MustChooseCar())
            return;
        Hide({KELWindow::UnitSelection});
        if (!isWrecked)
            return m_battleHud->LayOut(BattleLayoutMode::Normal);
    }
    else if (WindowExists(KELWindow::EndBattle) || m_mainData->BattleEnded())
        return;

    m_battleHud->LayOut(isWrecked ? BattleLayoutMode::Wrecked : BattleLayoutMode::PlayersTable);
    Hide({KELWindow::Settings, KELWindow::Background});
    if (isWrecked)
    {
        m_battleHud->ShowNews();   // which open settings or the table have hidden
        DisableWindow(KELWindow::BattleMiniMap);   // the button that leaves the battle takes its place
    }
    Show(KELWindow::UnitSelection, param.Add({m_map}));
    m_battleUIInited = true;
}

// Once EndBattle is open, ShowUnitSelection no longer opens a closed table, so hiding
// UnitSelection here lasts.
void NIMBOManager::ShowEndBattle(KELParams& param)
{
    m_isEndBattle = true;
    m_battleHud->LayOut(BattleLayoutMode::Hidden);
    Hide({KELWindow::UnitSelection, KELWindow::BattleTutorialTask, KELWindow::Settings, KELWindow::Background});
    Show(KELWindow::EndBattle, param);
}
}
