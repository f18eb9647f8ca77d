/*
 * Lays out the battle HUD for a driver, a spectator or a wrecked player, and carries out steps
 * back in battle and in the hangar. BattleLayout settles the mode in m_battleLayotMode before it
 * calls ShowBattleLayout or HideBattleLayout, because both read it from there. A spectator stays
 * one: m_spectator turns later requests for the normal HUD into the spectator's. Back navigation
 * looks at the open windows first and at m_page last, and returns to the battle HUD or the
 * settings through Layout.
 */
#include "game/interfaces/clans/ClanAction.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/IUIStatistics.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/pages/WndMessageBox.h"

using namespace engine;

namespace KV
{
using Source = KELDebug::Source;

namespace
{
/// The window then stays until a car is chosen.
bool MustChooseCar()
{
    // The cause is noted apart from the window, so it counts only while UnitSelection is open. A
    // window opened with another cause, such as UserInput, can be closed without a choice.
    const WindowShowCause cause = NIMBOManager::Notes().unitSelectionCause;
    return KELGUI::WindowExists(KELWindow::UnitSelection) &&
        (cause == WindowShowCause::UnitSelection || cause == WindowShowCause::UnitSelectionFirst);
}
}

// The battle HUD: control windows for a driver, information windows for a spectator.

void NIMBOManager::BattleLayout(BattleLayoutMode mode)
{
    // Once m_spectator is set, a request for Normal ends up here too. Wrecked and Hidden still
    // take the path below.
    if (mode == BattleLayoutMode::Spectator || (mode == BattleLayoutMode::Normal && m_spectator))
    {
        m_spectator = true;
        m_battleLayotMode = BattleLayoutMode::Spectator;
        m_dontShowUiAfterUnitSelection = false;
        HideBattleLayout();
        m_ui->Event(Message::BattleUnitControl, {true});   // the fire and zoom keys change the watched vehicle
        return;
    }
    m_battleLayotMode = mode;
    if (mode == BattleLayoutMode::Normal)
        ShowBattleLayout();
    else
        HideBattleLayout();
}

void NIMBOManager::ShowBattleLayout()
{
    // Without a player or a current unit there is nothing to control, so no window is touched.
    // m_battleLayotMode has already been changed by then.
    Ref<IUIPlayer> me = m_mainData->PlayerListInfo().MyPlayer();
    bool hasUnit = me && me->CurrentUnit();
    KELDebug::Log(Source::Temp, "BattleLayout; without a unit: {0}", !hasUnit);
    if (!hasUnit)
        return;
    KELDebug::Log(Source::Temp, "BattleLayout {0}", m_battleLayotMode);

    // These windows lie over the battle and have to go before the HUD appears.
    Hide({KELWindow::Settings, KELWindow::Background, KELWindow::UnitSelection});
    const bool isMobile = m_input->IsMobile();
    // EnableOrShow leaves out the windows in m_lockedWindows, so this list can't bring up a
    // control that is still locked.
    auto show = [this](std::initializer_list<KELWindow> windows) {
        for (KELWindow window : windows)
            EnableOrShow(window);
    };
    show({KELWindow::BattleIndicators, KELWindow::BattleChatMessage});
    if (isMobile)
        show({KELWindow::BattleJoystick, KELWindow::BattleJoystickTurret, KELWindow::BattleShooting,
            KELWindow::CruiseControl});
    else
        show({KELWindow::BattleControls});
    // Exactly one of the two consumables windows opens. The compact one needs both a mobile device
    // and the option; on a desktop the option has no effect.
    show({isMobile && m_options->CompactConsumables() ? KELWindow::WndBattleConsumablesCompact
                                                      : KELWindow::BattleConsumables,
        KELWindow::BattleEquipment, KELWindow::BattleAmmunition, KELWindow::BattleTurretRotationIndicator,
        KELWindow::WndBattleFeedbackHit, KELWindow::BattleBinoculars, KELWindow::BattleCenter,
        KELWindow::BattleIndicatorCommands, KELWindow::BattleScoreOfCommand, KELWindow::BattleChat,
        KELWindow::BattleCaptureBases, KELWindow::BattleMiniMap, KELWindow::BattleDebuff});
    // Raised once the windows have been requested, and again on each later pass, such as the
    // return from the settings.
    KELGUI::Event(KELEvent::BattleUIInited);
    m_ui->Event(Message::BattleUnitControl, {true});
    // The controls just shown are disabled again for a wrecked car. The nested call ends there,
    // because Wrecked leads to HideBattleLayout and not back here.
    if (me->IsDestroyed())   // the settings were closed between two cars
        BattleLayout(BattleLayoutMode::Wrecked);
}

void NIMBOManager::HideBattleLayout()
{
    // A spectator never passes through the part of ShowBattleLayout that hides these, so it is
    // done here.
    if (m_battleLayotMode == BattleLayoutMode::Spectator)
        Hide({KELWindow::Settings, KELWindow::Background, KELWindow::UnitSelection});
    // The list holds the windows of both mobile and desktop, and both forms of the consumables, so
    // it needn't ask which of them were opened.
    for (KELWindow window :
        {KELWindow::BattleEquipment, KELWindow::BattleAmmunition, KELWindow::BattleControls, KELWindow::BattleJoystick,
            KELWindow::BattleJoystickTurret, KELWindow::BattleConsumables, KELWindow::WndBattleConsumablesCompact,
            KELWindow::BattleTurretRotationIndicator, KELWindow::BattleDebuff, KELWindow::BattleBinoculars,
            KELWindow::CruiseControl, KELWindow::BattleShooting, KELWindow::WndBattleFeedbackHit})
        DisableWindow(window);
    if (m_battleLayotMode == BattleLayoutMode::Wrecked)
        return;   // the rest stays, so that the player sees who wrecked him
    Hide({KELWindow::BattleChat});
    // A spectator keeps these windows, as most of them are what ShowBattleNews shows him.
    if (m_battleLayotMode != BattleLayoutMode::Spectator)
        for (KELWindow window : {KELWindow::BattleIndicators, KELWindow::BattleCaptureBases,
                 KELWindow::BattleScoreOfCommand, KELWindow::BattleIndicatorCommands, KELWindow::BattleMiniMap,
                 KELWindow::BattleChatMessage, KELWindow::BattleSpectator, KELWindow::BattleCenter})
            DisableWindow(window);

    // The news is for a player with no living units left. As long as one is alive, this returns
    // before the news and, for a spectator, before BattleSpectator opens.
    if (m_battleLayotMode == BattleLayoutMode::Hidden || m_mainData->HasAliveUnits())
        return;
    ShowBattleNews();
    if (m_battleLayotMode != BattleLayoutMode::Spectator)
        return;
    // The news is shared with other modes; only a spectator also loses the minimap and gets his
    // own window. For him the whole path is: controls disabled, chat hidden, news shown with the
    // chat reopened, minimap disabled, BattleSpectator opened.
    DisableWindow(KELWindow::BattleMiniMap);
    EnableOrShow(KELWindow::BattleSpectator);
}

/// What somebody without a car can see of the battle.
void NIMBOManager::ShowBattleNews()
{
    for (KELWindow window : {KELWindow::BattleIndicators, KELWindow::BattleCaptureBases,
             KELWindow::BattleScoreOfCommand, KELWindow::BattleIndicatorCommands, KELWindow::BattleChatMessage,
             KELWindow::BattleCenter, KELWindow::BattleChat})
        EnableOrShow(window);
}

// Back navigation: Esc, and the close buttons of many windows

void NIMBOManager::NavigateBack()
{
    Ref<NIMBOManager> manager = Instance();
    // The return comes before the event, so listeners hear nothing of a step that Locker has
    // blocked.
    if (!manager || manager->WindowExists(KELWindow::Locker))
        return;
    if (IsBattle())
        manager->NavigateBackBattle();
    else
        manager->NavigateBackHangar();
    KELGUI::Event(KELEvent::BackNavigation);
}

// Tests the compulsory states first, then the windows from UnitSelection to Settings; with none of
// them in the way, the step opens the settings.
void NIMBOManager::NavigateBackBattle()
{
    const bool isWaiting = !BattleUIInited() && !IsTutorial();
    if (isWaiting || MustChooseCar())
    {
        // The test is nested so that an open message box or chat makes the step do nothing. Joined
        // to the outer condition, it would let the step fall through and close a compulsory choice
        // of car.
        if (!WindowExists(KELWindow::MessageBox) && !Notes().chatOpened)
            WndMessageBox::MB_QuitToHangar();
    }
    else if (WindowExists(KELWindow::UnitSelection))
        Layout(*KELParams::New({KELWindow::UnitSelection, WindowShowCause::UserInput}));
    else if (WindowExists(KELWindow::Settings) && !WindowExists(KELWindow::MessageBox))
        Layout(VNPage::Battle);
    else if (!WindowExists(KELWindow::EndBattle) && !WindowExists(KELWindow::MessageBox) && !Notes().chatOpened)
        Layout(VNPage::Settings);
}

void NIMBOManager::NavigateBackHangar()
{
    // Returns after the first open box, so two open boxes take two steps.
    for (KELWindow box : {KELWindow::GlobalMessageBox, KELWindow::PopupPlayer})
        if (WindowExists(box))   // without a cancel button, Esc goes to the page below it
            return Hide({box});
    if (WindowExists(KELWindow::Mail))
        return HideAndGoTo(KELWindow::Mail, VNPage::Social);
    if (WindowExists(KELWindow::SocialCapWebGL))   // checked first, because its e-mail form changes the page
        return HideAndGoTo(KELWindow::SocialCapWebGL, VNPage::Hangar);
    if (WindowExists(KELWindow::TutorialClans))
        return;
    // Ranks is left for the statistics, which get the noted content as their parameter.
    if (WindowExists(KELWindow::Ranks) && (WindowExists(KELWindow::Stat) || WindowExists(KELWindow::StatPlayer)))
        return Layout(VNPage::Stat, KELParams::New({Notes().statContent}));
    if (!WindowExists(KELWindow::Social) && !WindowExists(KELWindow::PickServer))
        return NavigateBackFromPage();
    if (WindowExists(KELWindow::Social) && !WindowExists(KELWindow::Settings))
        return NavigateBackFromSocial();

    // What remains is Social together with Settings, or PickServer without Social. From the hangar
    // page m_page stays as it is; from any other page the step leads to the settings.
    if (m_page != VNPage::Hangar)
    {
        SetWindowActive(KELWindow::Settings, true);
        m_page = VNPage::Settings;
    }
    // Social goes first. If PickServer is open as well, it takes another step.
    Hide({WindowExists(KELWindow::Social) ? KELWindow::Social : KELWindow::PickServer});
}

/// Hides the window and switches to the page behind it, which needs no new layout.
void NIMBOManager::HideAndGoTo(KELWindow window, VNPage page)
{
    Hide({window});
    m_page = page;
}

void NIMBOManager::NavigateBackFromPage()
{
    switch (m_page)
    {
    case VNPage::Hangar:
        return WndMessageBox::MB_Quit();
    case VNPage::Kit:
        return HideAndGoTo(KELWindow::Kit, VNPage::Donation);
    case VNPage::Stat:
        return NavigateBackFromStat();
    case VNPage::Social:
        return NavigateBackFromSocial();
    case VNPage::Mail:
        return HideAndGoTo(KELWindow::Mail, VNPage::Social);
    case VNPage::SocialCapWebGL:
    case VNPage::SelectPlatformCapWebGL:
    {
        KELWindow window =
            m_page == VNPage::SocialCapWebGL ? KELWindow::SocialCapWebGL : KELWindow::SelectPlatformCapWebGL;
        // When the window has already closed although m_page still names it, hiding it would do
        // nothing, so the hangar is laid out.
        return WindowExists(window) ? HideAndGoTo(window, VNPage::Hangar) : Layout(VNPage::Hangar);
    }
    default:
        Layout(VNPage::Hangar);
        // Sent only for pages without a case of their own, after the hangar has been requested.
        m_profile->Event(Message::ClanAction, {ClanAction::CheckMaintenanceEndsClan});
    }
}

/// Another player's statistics are an overlay on the page where that player was clicked.
void NIMBOManager::NavigateBackFromStat()
{
    // Chat is tested before Rating and Clans, so it wins when several are open. With none of them
    // open, the statistics were a page of their own and the step ends in the hangar.
    if (WindowExists(KELWindow::Chat))
        HideAndGoTo(KELWindow::StatPlayer, VNPage::Chat);
    else if (WindowExists(KELWindow::Rating))
        HideAndGoTo(KELWindow::StatPlayer, VNPage::Rating);
    else if (WindowExists(KELWindow::Clans))
        HideAndGoTo(KELWindow::StatPlayer, VNPage::Clan);
    else
        Layout(VNPage::Hangar);
}

void NIMBOManager::NavigateBackFromSocial()
{
    // Social can lie over another window. Over Stat or Settings only m_page is set back, and Stat
    // wins if both are open; over BattleResult alone m_page isn't changed.
    if (!WindowExists(KELWindow::BattleResult) && !WindowExists(KELWindow::Stat) && !WindowExists(KELWindow::Settings))
        Layout(VNPage::Hangar);
    else if (WindowExists(KELWindow::Stat))
        m_page = VNPage::Stat;
    else if (WindowExists(KELWindow::Settings))
        m_page = VNPage::Settings;
    // Reached on every path, also after the hangar has been laid out.
    Hide({KELWindow::Social});
}
}
