/*
 * Works out what a step back means, in battle and in the hangar, from the windows that are open
 * and from m_page. NavigateBack picks the branch; the hangar branch tests open windows in a fixed
 * order and consults m_page only when neither Social nor PickServer is open. A step either lays
 * out another page or, where the page behind is still there, hides a window and sets m_page by
 * hand. Several of these windows can be open together, so the order of the checks decides which
 * one goes first.
 */
#include "game/interfaces/clans/ClanAction.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/WindowShowCause.h"
#include "game/ui/framework/core/KeyRules.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/pages/WndMessageBox.h"

using namespace engine;

namespace KV
{
// Back navigation: Esc, and the close buttons of many windows

void NIMBOManager::NavigateBack()
{
    Ref<NIMBOManager> manager = Instance();
    // Locker blocks the step altogether: BackNavigation isn't raised either.
    if (!manager || manager->WindowExists(KELWindow::Locker))
        return;
    if (IsBattle())
        manager->NavigateBackBattle();
    else
        manager->NavigateBackHangar();
    // Raised after either branch, even when that branch changed nothing, so it doesn't prove that
    // a window has closed.
    KELGUI::Event(KELEvent::BackNavigation);
}

void NIMBOManager::NavigateBackBattle()
{
    // Until the battle UI has been laid out, Esc leads to the quit box instead of the settings,
    // unless a tutorial window is open.
    const bool isWaiting = !BattleUIInited() && !IsTutorial();
    if (WindowExists(KELWindow::MessageBox))
        return;
    if (WindowExists(KELWindow::Settings))
        CloseBattleSettings();
    else if (WindowExists(KELWindow::UnitSelection) && !MustChooseCar())
        Layout(*KELParams::New({KELWindow::UnitSelection, WindowShowCause::UserInput}));
    else if (HasControls(KELWindow::BattleChat) || WindowExists(KELWindow::EndBattle))
        return;
    else if (isWaiting || MustChooseCar())
        WndMessageBox::MB_QuitToHangar();
    else
        Layout(VNPage::Settings);
}

void NIMBOManager::CloseBattleSettings()
{
    Hide({KELWindow::Settings, KELWindow::Background});
    // While a car must still be chosen, closing the settings doesn't lay out the battle page.
    if (!MustChooseCar())
        Layout(VNPage::Battle);
}

void NIMBOManager::NavigateBackHangar()
{
    // One step closes one box: with PopupPlayer and Invitation both open, the first step hides
    // PopupPlayer and the second hides Invitation.
    for (KELWindow box : {KELWindow::GlobalMessageBox, KELWindow::PopupPlayer, KELWindow::Invitation})
        if (WindowExists(box))   // without a cancel button, Esc goes to the page below it
            return Hide({box});
    if (WindowExists(KELWindow::Mail))
        return HideAndGoTo(KELWindow::Mail, VNPage::Social);
    if (WindowExists(KELWindow::SocialCapWebGL))   // checked first, because its e-mail form changes the page
        return HideAndGoTo(KELWindow::SocialCapWebGL, VNPage::Hangar);
    if (WindowExists(KELWindow::TutorialClans))
        return;
    if (WindowExists(KELWindow::Ranks) && (WindowExists(KELWindow::Stat) || WindowExists(KELWindow::StatPlayer)))
        return Layout(VNPage::Stat);
    if (!WindowExists(KELWindow::Social) && !WindowExists(KELWindow::PickServer))
        return NavigateBackFromPage();
    if (WindowExists(KELWindow::Social) && !WindowExists(KELWindow::Settings))
        return NavigateBackFromSocial();

    // Only two cases get this far: Social together with Settings, or PickServer without Social.
    if (m_page != VNPage::Hangar)
        m_page = VNPage::Settings;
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
        // m_page can still name a window that has already closed. There is nothing to hide then,
        // so the hangar is laid out instead.
        return WindowExists(window) ? HideAndGoTo(window, VNPage::Hangar) : Layout(VNPage::Hangar);
    }
    default:
        Layout(VNPage::Hangar);
        m_profile->Event(Message::ClanAction, {ClanAction::CheckMaintenanceEndsClan});
    }
}

/// Another player's statistics are an overlay on the page where that player was clicked.
void NIMBOManager::NavigateBackFromStat()
{
    // The first open window in this order decides which page m_page returns to.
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
    // With BattleResult open but neither Stat nor Settings, no branch applies and m_page keeps its
    // value.
    if (!WindowExists(KELWindow::BattleResult) && !WindowExists(KELWindow::Stat) && !WindowExists(KELWindow::Settings))
        Layout(VNPage::Hangar);
    else if (WindowExists(KELWindow::Stat))
        m_page = VNPage::Stat;
    else if (WindowExists(KELWindow::Settings))
        m_page = VNPage::Settings;
    Hide({KELWindow::Social});
}
}
