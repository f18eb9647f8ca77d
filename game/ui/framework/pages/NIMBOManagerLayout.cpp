#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IMapEntity.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/IUIStatistics.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/pages/NIMBOManager.h"

using namespace engine;

namespace KV
{
using Source = KELDebug::Source;

namespace
{
using Windows = std::vector<KELWindow>;

/// A page that is no more than its windows.
struct PageWindows
{
    VNPage page;
    std::optional<Windows> kept;   // of what is open; none: everything stays
    Windows shown;
    KELWindow withBag = KELWindow::None;   // gets what the request brought
};

using enum KELWindow;
const PageWindows pages[] = {
    {VNPage::Upgrades, Windows{}, {Shop}},
    {VNPage::Shop, Windows{}, {Shop}},
    {VNPage::Tree, Windows{TavroTree, Background, Hangar}, {TavroTree, Background}, TavroTree},
    {VNPage::MatchMaker, Windows{}, {MatchMaker, Background}},
    {VNPage::Tasks, {}, {Background, Tasks}},
    {VNPage::Kit, {}, {Kit}, Kit},
    {VNPage::Rating, Windows{PanelTop, Rating}, {Rating}, Rating},
    {VNPage::DailyBonus, Windows{}, {Background, DailyBonus}, DailyBonus},
    {VNPage::Chat, Windows{PanelTop}, {Background, Chat}},
    {VNPage::Clan, Windows{PanelTop, Clans}, {Clans}},
    {VNPage::OurGames, Windows{}, {Background, OurGames}, OurGames},
    {VNPage::Ranks, Windows{Stat, StatPlayer, Background, Chat}, {Background, Ranks}, Ranks},
    {VNPage::Map, Windows{}, {Background, GlobalMap}, GlobalMap},
    {VNPage::Social, {}, {Background, Social}},
    {VNPage::Mail, {}, {Mail}},
    {VNPage::BattleSlots, Windows{}, {Background, BattleSlots}, BattleSlots},
    {VNPage::CapWebGL, Windows{CapWebGL}, {Background, CapWebGL}},
    {VNPage::SocialCapWebGL, {}, {SocialCapWebGL}},
    {VNPage::SelectPlatformCapWebGL, {}, {SelectPlatformCapWebGL}},
};
}

void NIMBOManager::Layout(VNPage page, const Ref<KELParams>& param)
{
    Ref<KELParams> bag = param ? param : KELParams::Empty();
    bag->Add({page});
    if (Ref<NIMBOManager> manager = Instance())
        manager->Layout(*bag);
}

void NIMBOManager::Layout(KELParams& param)
{
    if (param.Contains<KELWindow>())
        SetWindow(param);
    else
        SetPage(param);
}

// Requests. In the hangar they come one after another: each waits until the player is done with the last one.

void NIMBOManager::LayoutRequest(KELParams& param)
{
    bool isAtOnce = param.Bool();
    if (!isAtOnce && MustWait(param))
    {
        m_layoutQueue.push_back(param);
        return KELDebug::Log(Source::Temp, "{0} added to queue", param.ToString());
    }
    KELDebug::Log(Source::Temp, "<color=green>Instant layout</color>");
    if (!param.Contains<VNPage>())
        m_requestedWindow = param.Get<KELWindow>();
    else if (param.Get<VNPage>() == VNPage::Hangar && WindowExists(Hangar))
    {
        m_requestedWindow = None;
        m_requestedPage = VNPage::None;
    }
    else
        m_requestedPage = param.Get<VNPage>();
    Layout(param);
}

bool NIMBOManager::MustWait(const KELParams& param) const
{
    if (IsBattle() || WindowExists(Tutorial) || WindowExists(TutorialClans))
        return false;
    bool isWindow = param.Contains<KELWindow>();
    if ((isWindow && param.Get<KELWindow>() == TutorialClans) || !m_afterHangarLayout)
        return false;
    if (!m_hangarLayoutCompleted)
        return true;
    return isWindow ? WindowExists(m_requestedWindow) : m_page == m_requestedPage;
}

void NIMBOManager::ProceedLayoutQueue()
{
    if (m_layoutQueue.empty())
        return;
    Ref<KELParams> request = m_layoutQueue.front();
    m_layoutQueue.erase(m_layoutQueue.begin());   // first: laying it out may lead here again
    KELDebug::Log(Source::Temp, "<color=green>ProceedLayoutQueue</color> {0}", request->ToString());
    if (request->Contains<KELWindow>())
        m_requestedWindow = request->Get<KELWindow>();
    else
        m_requestedPage = request->Get<VNPage>();
    Layout(*request);
    if (request->Contains<KELWindow>() && !WindowExists(request->Get<KELWindow>()))
        ProceedLayoutQueue();   // what has opened no window, such as an advertisement, will never close
}

// Pages

void NIMBOManager::SetPage(KELParams& param)
{
    VNPage page = param.Get<VNPage>();
    if (page == VNPage::Crew)   // no vehicle has one
        return KELGUI::Event(
            KELEvent::MessageBox, {MessageBoxType::Notification, "UI_MB_Crew_Title", "UI_MB_Crew_Text", "UI_OK"});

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
        return BattleLayout(BattleLayoutMode::Normal);
    if (page == VNPage::CapWebGL && WindowExists(CapWebGL))
        return;
    if (page == VNPage::Ranks && (WindowExists(BattleResult) || WindowExists(RankUp)))
        m_requestedWindow = None;

    for (const PageWindows& row : pages)
        if (row.page == page)
            ShowOver(row.kept, row.shown, row.withBag, param);

    if (page == VNPage::Chat)
        SetWindowSiblingIndex(PanelTop, -1);
    if (page == VNPage::Social)
        SetWindowActive(Settings, false);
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
    m_afterHangarLayout = true;
    m_spectator = false;
    m_layoutCompletion = {PanelBot, PanelTop, Equipment, Hangar};
    HideAllBut({Hangar});
    for (KELWindow window : {PanelBot, PanelTop, Equipment, Hangar})
        Show(window);
    NIMBOTools::EnableCursor(true);
}

void NIMBOManager::LayOutBattleLoader(KELParams& param)
{
    HideAllBut({});
    KillAllBut({});
    HidePersistent();
    m_map = param.Get<IMapEntity>();
    Show(MapLoader, param);
}

void NIMBOManager::LayOutSettings(KELParams& param)
{
    if (IsBattle() && m_mainData->BattleEnded())
        return;
    if (IsBattle())
    {
        BattleLayout(BattleLayoutMode::Hidden);
        m_ui->Event(Message::BattleUnitControl, {false});
    }
    else
        HideAllBut({});
    Show(Settings);
    Show(Background);
}

void NIMBOManager::LayOutDonation(KELParams& param)
{
    if (WindowExists(Donation))
        return GetWindowController(Donation)->Setup(param);
    if (WindowExists(BattleResult))
        m_requestedWindow = None;
    ShowOver(Windows{}, {Background, Donation}, Donation, param);
}

void NIMBOManager::LayOutStat(KELParams& param)
{
    Ref<IUIStatistics> statistics = param.Get<IUIStatistics>();
    if (statistics && statistics->Me())
        ShowOver(Windows{Background, Stat}, {Background, Stat}, Stat, param);
    else
        ShowOver(Windows{Background, StatPlayer, Chat, Rating, Clans}, {StatPlayer}, StatPlayer, param);
}

// Single windows

void NIMBOManager::SetWindow(KELParams& param)
{
    KELWindow window = param.Get<KELWindow>();
    switch (window)
    {
    case Loader:
        Show(Loader, *KELParams::New({m_bundlesLoaded, m_versionMatches}));
        return;
    case UnitSelection:
        return ShowUnitSelection(param);
    case EndBattle:
        return ShowEndBattle(param);
    case Tutorial:
    case TutorialClans:
        return ShowOrSetup(window, param);
    case License:
        Hide({Loader});
        return Show(License);
    case AdvertisingModule:
        return KELGUI::Event(KELEvent::AdvertisingStart, {true});
    case Login:
        Hide({Loader});
        break;
    case Rating:
        m_page = VNPage::Rating;
        break;
    default:
        break;
    }
    Show(window, param);
    if (window == PickServer)
        SetWindowActive(Settings, false);
}

void NIMBOManager::ShowOrSetup(KELWindow window, KELParams& param)
{
    if (WindowExists(window))
        GetWindowController(window)->Setup(param);
    else
        Show(window, param);
}

void NIMBOManager::ShowUnitSelection(KELParams& param)
{
    bool isOpen = WindowExists(UnitSelection);
    if (!isOpen && (WindowExists(EndBattle) || m_mainData->BattleEnded()))
        return;
    if (!isOpen)
    {
        BattleLayout(BattleLayoutMode::PlayersTable);
        Show(UnitSelection, param.Add({m_map}));
        Hide({Settings});
        m_battleUIInited = true;
        return;
    }

    WindowShowCause cause = Notes().unitSelectionCause;
    bool mustChoose = cause == WindowShowCause::UnitSelection || cause == WindowShowCause::BattleEnd ||
        cause == WindowShowCause::UnitSelectionFirst;
    if (mustChoose)
        return;
    Hide({UnitSelection});
    if (param.Get<WindowShowCause>() == WindowShowCause::UnitSelection)
        Show(UnitSelection, param.Add({m_map}));
    else if (!m_dontShowUiAfterUnitSelection)
        BattleLayout(BattleLayoutMode::Normal);
}

void NIMBOManager::ShowEndBattle(KELParams& param)
{
    m_isEndBattle = true;
    BattleLayout(BattleLayoutMode::Hidden);
    Hide({UnitSelection, BattleTutorialTask, Settings});
    Show(EndBattle, param);
}
}
