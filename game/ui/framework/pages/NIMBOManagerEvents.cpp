/*
 * Routes UI events to the manager's handlers and contains those handlers. KELEventHandler serves
 * an event before the subscribers, by opening a window from openedWindows or by calling an entry
 * of FirstHandlers; KELEventPostHandler serves LastHandlers after them. The handlers meet in
 * shared state: m_lockedWindows holds back windows until a tutorial or battle frees them, m_queue
 * holds page requests, and m_layoutCompletion counts down the windows of a layout. The language
 * handlers go over all open windows and keep the current font in static members for others to
 * read.
 */
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Font.h"
#include "engine/widgets/Graphic.h"
#include "game/interfaces/chat/UINotificationMini.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/economy/DonationType.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/social/SocialPlatform.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/ui/framework/core/KELResolutionParams.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr float eastFontSize = 0.9f;

/// Events that only open a window, which receives their parameters.
const std::map<KELEvent, KELWindow> openedWindows = {
    {KELEvent::MessageBox, KELWindow::MessageBox},
    {KELEvent::TutorialTask, KELWindow::BattleTutorialTask},
    {KELEvent::PlayerClicked, KELWindow::PopupPlayer},
    {KELEvent::AdvertisingModule, KELWindow::AdvertisingModule},
    {KELEvent::GlobalMessageBox, KELWindow::GlobalMessageBox},
};

// Starts from whatever alpha the widget has at that time, so a fade can take over from an
// unfinished one. The lambdas hold their own reference to the widget.
Tween Fade(const Ref<KELWidget>& widget, float alpha, double seconds)
{
    return Tween::To<float>(
        [widget] { return widget->Alpha(); }, [widget](float now) { widget->SetAlpha(now); }, alpha, seconds)
        .Bound(widget->Widget());
}
}

// The table is built on the first call and then shared. It is a static member, not a constant of
// the unnamed namespace, because the handlers it points to are private.
const NIMBOManager::Handlers& NIMBOManager::FirstHandlers()
{
    static const Handlers handlers = {
        {KELEvent::VersionMatches, &NIMBOManager::OnVersionMatches},
        {KELEvent::ShopTab, &NIMBOManager::OnShopTab},
        {KELEvent::UnitBattleDestroyed, &NIMBOManager::OnUnitBattleDestroyed},
        {KELEvent::LevelLoaded, &NIMBOManager::OnLevelLoaded},
        {KELEvent::QuitToHangar, &NIMBOManager::OnQuitToHangar},
        {KELEvent::Input, &NIMBOManager::OnInput},
        {KELEvent::MessageBoxResult, &NIMBOManager::OnMessageBoxResult},
        {KELEvent::Button, &NIMBOManager::OnButton},
        {KELEvent::LockUI, &NIMBOManager::OnLockUI},
        {KELEvent::TutorialComplete, &NIMBOManager::OnTutorialComplete},
        {KELEvent::WindowAppeared, &NIMBOManager::OnWindowAppeared},
        {KELEvent::WndActivatedAlpha, &NIMBOManager::OnWndActivatedAlpha},
        {KELEvent::ServerPicked, &NIMBOManager::OnServerPicked},
        {KELEvent::LanguageChanged, &NIMBOManager::OnLanguageChanged},
        {KELEvent::InputTypeChanged, &NIMBOManager::OnLanguageChanged},   // some texts name keys
        {KELEvent::LoadMapResponse, &NIMBOManager::OnLoadMapResponse},
        {KELEvent::OnSpectate, &NIMBOManager::OnSpectate},
        {KELEvent::BankInited, &NIMBOManager::OnBankInited},
        {KELEvent::PreLoading, &NIMBOManager::OnPreLoading},
        {KELEvent::VIPStateChanged, &NIMBOManager::OnVIPStateChanged},
        {KELEvent::EastLanguage, &NIMBOManager::OnEastLanguage},
        {KELEvent::BankSpecialTransition, &NIMBOManager::OnBankSpecialTransition},
        {KELEvent::ChangingHangarMap, &NIMBOManager::OnChangingHangarMap},
        {KELEvent::NoMoreBankItems, &NIMBOManager::OnNoMoreBankItems},
    };
    return handlers;
}

// LayoutRequest belongs here and not in FirstHandlers: the page must change only after the
// subscribers have had the request.
const NIMBOManager::Handlers& NIMBOManager::LastHandlers()
{
    static const Handlers handlers = {
        {KELEvent::WindowClosed, &NIMBOManager::AfterWindowClosed},
        {KELEvent::WindowOpened, &NIMBOManager::AfterWindowOpened},
        {KELEvent::EquipmentSlotSelected, &NIMBOManager::AfterEquipmentSlotSelected},
        {KELEvent::LayoutRequest, &NIMBOManager::LayoutRequest},
        {KELEvent::WindowInited, &NIMBOManager::AfterWindowInited},
    };
    return handlers;
}

void NIMBOManager::KELEventHandler(KELEvent event, KELParams& param)
{
    // openedWindows takes precedence: an event listed there never reaches FirstHandlers. An event
    // in neither table is ignored.
    if (auto opened = openedWindows.find(event); opened != openedWindows.end())
        Show(opened->second, param);
    else if (auto handler = FirstHandlers().find(event); handler != FirstHandlers().end())
        (this->*handler->second)(param);
}

void NIMBOManager::KELEventPostHandler(KELEvent event, KELParams& param)
{
    if (auto handler = LastHandlers().find(event); handler != LastHandlers().end())
        (this->*handler->second)(param);
}

// Start-up

void NIMBOManager::OnVersionMatches(KELParams& param) { m_versionMatches = param.Bool(); }

// Stays true once set, so a later event with false can't undo it, unlike m_versionMatches, which
// follows the last event.
void NIMBOManager::OnPreLoading(KELParams& param) { m_bundlesLoaded = m_bundlesLoaded || param.Bool(); }

void NIMBOManager::OnServerPicked(KELParams&) { Hide({KELWindow::Background, KELWindow::PickServer}); }

void NIMBOManager::OnLevelLoaded(KELParams& param)
{
    Ref<IMapEntity> map = param.Get<IMapEntity>();
    // Locks end with the first ordinary battle map, but survive a tutorial map, where windows are
    // unlocked one at a time. They are cleared before LevelLoaded, so whatever it lays out is no
    // longer held back.
    if (map->IsBattle() && map->MapType() != MapType::Tutorial)
        m_lockedWindows.clear();
    LevelLoaded(*map);
}

void NIMBOManager::OnLoadMapResponse(KELParams& param) { Layout(VNPage::BattleLoader, param); }

// Windows

void NIMBOManager::OnLockUI(KELParams& param)
{
    // While Locker is open, NavigateBack does nothing.
    if (param.Bool())
        Show(KELWindow::Locker);
    else
        Hide({KELWindow::Locker});
}

void NIMBOManager::OnMessageBoxResult(KELParams& param)
{
    // The box closes on any answer; only a positive one goes on to an action.
    Hide({KELWindow::MessageBox});
    if (!param.Bool())
        return;
    switch (param.Get<MessageBoxType>())
    {
    case MessageBoxType::QuitToHangar:
        // Only clears the windows that lie over the battle. The HUD itself is dealt with in
        // OnQuitToHangar.
        return Hide({KELWindow::Settings, KELWindow::Background, KELWindow::UnitSelection});
    case MessageBoxType::Quit:
        return GameData::QuitGame();
    case MessageBoxType::NotEnoughMoney:
        // For this type the parameters must carry a DonationType as well as the answer and the box
        // type.
        return NIMBOTools::DataRequest({DataKey::GetBankItems, DataType::UI, param.Get<DonationType>(), true});
    default:
        return;
    }
}

/// Whoever has gone on to another page before the hangar has appeared is greeted when he comes back.
void NIMBOManager::OnWindowAppeared(KELParams& param)
{
    // HangarAppeared is asked last, so a hangar window that appears behind another page doesn't
    // count as the appearance the queue waits for.
    if (param.Get<KELWindow>() == KELWindow::Hangar && m_page == VNPage::Hangar && m_queue.HangarAppeared())
        ProceedLayoutQueue();
}

void NIMBOManager::OnWndActivatedAlpha(KELParams& param)
{
    KELWindow window = param.Get<KELWindow>();
    if (!param.Bool())
        return DisableWindow(window);
    // Must come before EnableOrShow, which would skip the window while it is still in the list.
    std::erase(m_lockedWindows, window);
    EnableOrShow(window);
}

void NIMBOManager::OnTutorialComplete(KELParams&)
{
    Hide({KELWindow::Tutorial, KELWindow::TutorialClans});
    m_lockedWindows.clear();
}

void NIMBOManager::AfterWindowInited(KELParams& param)
{
    // std::erase returns how many entries it removed, so a window that isn't awaited, or reports
    // twice, can't raise the event again. With two windows awaited, the first report removes 1 and
    // leaves 1, the second empties the list and raises LayoutComplete, and a third removes 0.
    if (std::erase(m_layoutCompletion, param.Get<KELWindow>()) && m_layoutCompletion.empty())
        KELGUI::Event(KELEvent::LayoutComplete, {VNPage::Hangar});
}

void NIMBOManager::AfterWindowClosed(KELParams& param)
{
    CoverSettings();
    KELWindow window = param.Get<KELWindow>();
    // Raised as a LayoutRequest and not shown directly, so that the notification takes its turn in
    // the queue.
    if (window == KELWindow::NotificationPointer)
        KELGUI::Event(KELEvent::LayoutRequest,
            {KELWindow::NotificationMini,
                New<UINotificationMini>(
                    "UI_PointerJoke", "ты так просто не отделаешься! Заполни, заполни, заполни...")});
    else if (window == KELWindow::Tutorial)
        m_queue.Clear();
}

void NIMBOManager::AfterWindowOpened(KELParams& param)
{
    CoverSettings();
    KELWindow window = param.Get<KELWindow>();
    // Requests that still wait are dropped once matchmaking opens, so they can't come up over it.
    if (window == KELWindow::MatchMaker)
        m_queue.Clear();
    else if (window == KELWindow::MapLoader)
        FollowScreen();
    RaiseScreenDebug();
}

/// Tweens the canvas to match the screen's height on a wide screen, otherwise its width.
void NIMBOManager::FollowScreen()
{
    Ref<Canvas> canvas = m_ui->Canvas();
    // A match of 1 scales by height and 0 by width; values in between occur only during the 0.1 s
    // of the tween.
    float match = KELGUI::ResolutionParameters()->clampedY ? 1 : 0;
    Tween::To<float>([canvas] { return canvas->Match(); }, [canvas](float now) { canvas->SetMatch(now); }, match, 0.1)
        .Ease(Ease::InCubic)
        .OnDone([this] {
            // Tested when the tween ends, not when it starts, so a change of the flag in between
            // still counts.
            if (!m_pcResolutionBattleOnly && !m_input->IsMobile())
                m_ui->SetPCScale(true);
        })
        .Bound(*this);
}

// Battle

void NIMBOManager::OnUnitBattleDestroyed(KELParams& param)
{
    // The event carries the ID of the vehicle's player; anybody else's wreck must leave this HUD
    // alone. Before the own player is known, it is ignored.
    Ref<IUIPlayer> me = m_mainData->PlayerListInfo().MyPlayer();
    if (me && param.Int() == me->ID())
        m_battleHud->LayOut(BattleLayoutMode::Wrecked);
}

void NIMBOManager::OnQuitToHangar(KELParams&)
{
    // The HUD is told first, then every window goes: the empty list keeps none.
    m_battleHud->BattleLeft();
    HideAllBut({});
}

void NIMBOManager::OnInput(KELParams& param)
{
    // Once the end window has opened, Esc no longer steps back from here. This calls the battle
    // branch directly, so BackNavigation isn't raised.
    if (IsBattle() && !m_isEndBattle && param.Get<ButtonKey>() == ButtonKey::Esc)
        NavigateBackBattle();
}

void NIMBOManager::OnButton(KELParams& param)
{
    // A button event need not carry a ButtonKey; one without it is left to others.
    if (!param.Contains<ButtonKey>())
        return;
    ButtonKey key = param.Get<ButtonKey>();
    // The platform is read only for SocialLogin, because only that key is expected to bring one.
    // Logins other than Mail open no page here.
    if (key == ButtonKey::Settings)
        Layout(VNPage::Settings);
    else if (key == ButtonKey::SkipTutor)
        m_lockedWindows.clear();
    else if (key == ButtonKey::SocialLogin && param.Get<SocialPlatform>() == SocialPlatform::Mail)
        Layout(VNPage::Mail);
    else if (key == ButtonKey::Spectator)
        m_battleHud->LayOut(BattleLayoutMode::Spectator);
}

void NIMBOManager::OnSpectate(KELParams&) { Hide({KELWindow::BattleMiniMap}); }

// Shop and bank

void NIMBOManager::OnShopTab(KELParams& param)
{
    if (param.Get<ConsumableSlotType>() == ConsumableSlotType::Ammunition)
        Show(KELWindow::Ammunition);
    else
        Hide({KELWindow::Ammunition});
    // Both show details of an item, so they close on every change of tab, whichever tab comes
    // next.
    Hide({KELWindow::Upgrades, KELWindow::Module});
}

void NIMBOManager::AfterEquipmentSlotSelected(KELParams& param) { Layout(VNPage::Shop, param); }

void NIMBOManager::OnBankInited(KELParams& param)
{
    // Without this check, the arrival of the bank's data would open the bank for a player who
    // hasn't asked for it.
    if (WindowExists(KELWindow::Donation))
        OnNoMoreBankItems(param);
}

/// Reopens the bank window, so that it shows the current items.
void NIMBOManager::OnNoMoreBankItems(KELParams&)
{
    Hide({KELWindow::Donation});
    Show(KELWindow::Donation);
}

void NIMBOManager::OnBankSpecialTransition(KELParams&) { NavigateBack(); }

void NIMBOManager::OnVIPStateChanged(KELParams&)
{
    // In battle a step back could open the settings or the quit box, so the change of state is
    // ignored there.
    if (!IsBattle())
        NavigateBack();
}

/// Fades a background in and out to cover the hangar while its map changes.
void NIMBOManager::OnChangingHangarMap(KELParams&)
{
    // The times are fixed and don't depend on when the map is ready: the background fades in from
    // 0 to 0.3 s, stays until 5 s and is gone at 5.3 s.
    constexpr double fadeTime = 0.3, loadingTime = 5;   // s
    View().EnableWidget("Background", true);
    Ref<KELWidget> background = View().GetWidget("Background");
    if (!background)
        return;
    Fade(background, 1, fadeTime);
    // The widget is disabled only after the fade has ended; doing it earlier would cut the fade
    // off.
    Fade(background, 0, fadeTime).Delay(loadingTime).OnDone([this] { View().EnableWidget("Background", false); });
}

// Language

std::vector<Ref<KELController>> NIMBOManager::OpenControllers() const
{
    // Collects the controllers into a list of its own, in the order of the enum, so callers go
    // through a snapshot whose references keep the controllers alive.
    std::vector<Ref<KELController>> windows;
    for (KELWindow window : Members<KELWindow>())
        if (WindowExists(window))
            windows.push_back(GetWindowController(window));
    return windows;
}

void NIMBOManager::OnLanguageChanged(KELParams&)
{
    for (const Ref<KELController>& window : OpenControllers())
    {
        window->View().Localize();
        // Goes down one level only: children of children aren't localized by this loop.
        for (const Ref<KELController>& child : window->GetChildren())
            child->View().Localize();
    }
}

void NIMBOManager::OnEastLanguage(KELParams& param)
{
    bool isEast = param.Bool();
    const Ref<Font>& font = isEast ? m_eastFont : m_baseFont;
    // The factor is relative to the present size and so depends on the font in use before. Going
    // to the East Asian font gives 0.9, going back 1 / 0.9, about 1.11, and the two cancel out; a
    // repeated event with the same value gives 1, so the text doesn't shrink twice.
    float size = isEast == IsEastFont() ? 1 : isEast ? eastFontSize : 1 / eastFontSize;
    // Clans keeps the base font at its size in every language.
    for (const Ref<KELController>& window : OpenControllers())
        if (window->View().Window() == KELWindow::Clans)
            window->View().SetFont(m_baseFont, 1);
        else
            window->View().SetFont(font, size);
    // Set only now, because the factor above compares the new value with the old one through
    // IsEastFont. Set earlier, it would make the factor 1 every time.
    m_isEastFont = isEast;
    m_currentFont = font;
}
}
