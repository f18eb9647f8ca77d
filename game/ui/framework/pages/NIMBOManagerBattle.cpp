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
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/ui/framework/pages/NIMBOManager.h"

using namespace engine;

namespace KV
{
using Source = KELDebug::Source;
using enum KELWindow;

// The display of a battle: controls for who drives, information for who watches.

void NIMBOManager::BattleLayout(BattleLayoutMode mode)
{
    if (mode == BattleLayoutMode::Spectator || (mode == BattleLayoutMode::Normal && m_spectator))
    {
        m_spectator = true;
        m_battleLayotMode = BattleLayoutMode::Spectator;
        m_dontShowUiAfterUnitSelection = false;
        return HideBattleLayout();
    }
    m_battleLayotMode = mode;
    if (mode == BattleLayoutMode::Normal)
        ShowBattleLayout();
    else
        HideBattleLayout();
}

void NIMBOManager::ShowBattleLayout()
{
    Ref<IUIPlayer> me = m_mainData->PlayerListInfo().MyPlayer();
    bool hasUnit = me && me->CurrentUnit();
    KELDebug::Log(Source::Temp, "BattleLayout; without a unit: {0}", !hasUnit);
    if (!hasUnit)
        return;

    Hide({Settings, Background, UnitSelection});
    const bool isMobile = m_input->IsMobile();
    auto show = [this](std::initializer_list<KELWindow> windows) {
        for (KELWindow window : windows)
            EnableOrShow(window);
    };
    show({BattleIndicators, BattleChatMessage});
    if (isMobile)
        show({BattleJoystick, BattleJoystickTurret, BattleShooting, CruiseControl});
    else
        show({BattleControls});
    show({isMobile && m_options->CompactConsumables() ? WndBattleConsumablesCompact : BattleConsumables,
        BattleEquipment, BattleAmmunition, BattleTurretRotationIndicator, WndBattleFeedbackHit, BattleBinoculars,
        BattleCenter, BattleIndicatorCommands, BattleScoreOfCommand, BattleChat, BattleCaptureBases, BattleMiniMap,
        BattleDebuff});
    KELGUI::Event(KELEvent::BattleUIInited);
    m_ui->Event(Message::BattleUnitControl, {true});
}

void NIMBOManager::HideBattleLayout()
{
    if (m_battleLayotMode == BattleLayoutMode::Spectator)
        Hide({Settings, Background, UnitSelection});
    for (KELWindow window : {BattleEquipment, BattleAmmunition, BattleControls, BattleJoystick, BattleJoystickTurret,
             BattleConsumables, WndBattleConsumablesCompact, BattleTurretRotationIndicator, BattleDebuff,
             BattleBinoculars, CruiseControl, BattleShooting, WndBattleFeedbackHit})
        DisableWindow(window);
    Hide({BattleChat});
    if (m_battleLayotMode != BattleLayoutMode::Spectator)
        for (KELWindow window : {BattleIndicators, BattleCaptureBases, BattleScoreOfCommand, BattleIndicatorCommands,
                 BattleMiniMap, BattleChatMessage, BattleSpectator, BattleCenter})
            DisableWindow(window);

    if (m_battleLayotMode == BattleLayoutMode::Hidden || m_mainData->HasAliveUnits())
        return;
    for (KELWindow window : {BattleIndicators, BattleCaptureBases, BattleScoreOfCommand, BattleIndicatorCommands,
             BattleChatMessage, BattleCenter, BattleChat})
        EnableOrShow(window);
    if (m_battleLayotMode == BattleLayoutMode::Spectator)
        EnableOrShow(BattleSpectator);
}

// The way back: Esc, and the close buttons of many windows

void NIMBOManager::NavigateBack()
{
    Ref<NIMBOManager> manager = Instance();
    if (!manager || manager->WindowExists(Locker))
        return;
    if (IsBattle())
        manager->NavigateBackBattle();
    else
        manager->NavigateBackHangar();
    KELGUI::Event(KELEvent::BackNavigation);
}

void NIMBOManager::NavigateBackBattle()
{
    if (WindowExists(UnitSelection))
        Layout(*KELParams::New({UnitSelection, WindowShowCause::UserInput}));
    else if (WindowExists(Settings) && !WindowExists(MessageBox))
        Layout(VNPage::Battle);
    else if (!WindowExists(EndBattle) && !Notes().chatOpened)
        Layout(VNPage::Settings);
}

void NIMBOManager::NavigateBackHangar()
{
    if (WindowExists(Mail))
        return HideAndGoTo(Mail, VNPage::Social);
    if (WindowExists(TutorialClans))
        return;
    if (WindowExists(Ranks) && (WindowExists(Stat) || WindowExists(StatPlayer)))
        return Layout(VNPage::Stat, KELParams::New({Notes().statContent}));
    if (!WindowExists(Social) && !WindowExists(PickServer))
        return NavigateBackFromPage();

    if (m_page != VNPage::Hangar)
    {
        SetWindowActive(Settings, true);
        m_page = VNPage::Settings;
    }
    Hide({WindowExists(Social) ? Social : PickServer});
}

/// The page changes silently: nobody lays it out, it was there behind the window.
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
        return KELGUI::Event(KELEvent::MessageBox,
            {MessageBoxType::Quit, "UI_MB_QuitConfirmation_Title", "UI_MB_QuitConfirmation_Text", "UI_OK",
                "UI_Cancel"});
    case VNPage::Kit:
        return HideAndGoTo(Kit, VNPage::Donation);
    case VNPage::Stat:
        return NavigateBackFromStat();
    case VNPage::Social:
        return NavigateBackFromSocial();
    case VNPage::Mail:
        return HideAndGoTo(Mail, VNPage::Social);
    case VNPage::SocialCapWebGL:
    case VNPage::SelectPlatformCapWebGL:
    {
        KELWindow window = m_page == VNPage::SocialCapWebGL ? SocialCapWebGL : SelectPlatformCapWebGL;
        return WindowExists(window) ? HideAndGoTo(window, VNPage::Hangar) : Layout(VNPage::Hangar);
    }
    default:
        Layout(VNPage::Hangar);
        m_profile->Event(Message::ClanAction, {ClanAction::CheckMaintenanceEndsClan});
    }
}

/// Another player's statistics lie over the page on which he was clicked.
void NIMBOManager::NavigateBackFromStat()
{
    if (WindowExists(Chat))
        HideAndGoTo(StatPlayer, VNPage::Chat);
    else if (WindowExists(Rating))
        HideAndGoTo(StatPlayer, VNPage::Rating);
    else if (WindowExists(Clans))
        HideAndGoTo(StatPlayer, VNPage::Clan);
    else
        Layout(VNPage::Hangar);
}

void NIMBOManager::NavigateBackFromSocial()
{
    if (!WindowExists(BattleResult) && !WindowExists(Stat) && !WindowExists(Settings))
        Layout(VNPage::Hangar);
    else if (WindowExists(Stat))
        m_page = VNPage::Stat;
    else if (WindowExists(Settings))
        m_page = VNPage::Settings;
    Hide({Social});
}
}
