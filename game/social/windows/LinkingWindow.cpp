/*
 * Holds what the linking windows share: it decides whether a platform counts as linked, draws its
 * line accordingly and turns clicks into events for the rest of the game. The derived window lays
 * out the lines in UpdateUI and calls ShowPlatform for each platform it shows. Nothing is changed
 * here by a click itself; the window redraws when an account event arrives or the mail window
 * closes.
 */
#include "game/social/windows/LinkingWindow.h"

#include "engine/resources/Fields.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/interfaces/social/SocialPlatform.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/social/windows/ItemSocial.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
void LinkingWindow::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("connectCont", m_connectCont)("btnReceive", m_btnReceive);
}

/// Steam and the Mail.Ru portal identify the player themselves.
void LinkingWindow::Init()
{
    // Returning here skips UpdateUI, so a derived window that wants lines on the portal has to
    // draw them after calling this Init.
    if (m_ui->IsSteam() || m_socialSettings->PlatformMoimirOrGCMail())
        return View().SetWidget("Hint", "UI_Social_HintOfPlatform");
    if (Http::Manager::IsServerOnThisComputer())
        View().SetWidget("Hint", "UI_Social_HintOfLocalServer");
    UpdateUI();
}

/// To the hub, Mail is the Mail.Ru portal; in these windows it is the e-mail account. On the portal an address counts
/// as linked before it is confirmed.
bool LinkingWindow::IsLinked(SocialPlatform platform) const
{
    // A network is linked exactly when it is the current platform, so two networks are never
    // linked at once. Mail can be linked beside one, because a confirmed address is enough.
    const bool isCurrent = platform == m_socialSettings->Platform();
    if (platform != SocialPlatform::Mail)
        return isCurrent;
    return m_profile->PlayerEmailConfirmed() || (isCurrent && !m_profile->PlayerEmail().empty());
}

/// A player who is linked to one network is offered no second one.
void LinkingWindow::ShowPlatform(ItemSocial& line, SocialPlatform platform) const
{
    const bool isMail = platform == SocialPlatform::Mail;
    line.Show(platform, "UI_Social_" + NameOf(platform), int(platform));
    const char* state = IsLinked(platform) ? "Linked" : "Isn't linked";
    KELGUI::Debug(NameOf(platform), state);
    KELDebug::Log(KELDebug::Source::Temp, "--- {0} {1}", platform, state);
    // A network that isn't linked while the player is logged in matches none of the branches, and
    // its line keeps the hidden button that Show left. Mail gets a button in each case.
    if (IsLinked(platform) && isMail)
        line.ShowLinkedMail();
    else if (IsLinked(platform))
        line.ShowButton("UI_UnlinkSocial", false);
    else if (isMail || !m_socialSettings->IsLoggedIn())
        line.ShowButton("UI_LinkSocial");
}

void LinkingWindow::KELEventHandler(KELEvent event, KELParams& param)
{
    VNController::KELEventHandler(event, param);
    const bool isAccountChanged = event == KELEvent::PlatformUserLoginned || event == KELEvent::PlatformUserLogout;
    if (isAccountChanged && View().IsOpened())   // the login has perhaps led back to the hangar already
        UpdateUI();
    else if (event == KELEvent::SocialEnableButton && m_btnReceive)
        m_btnReceive->View().Enable();
    else if (event == KELEvent::SocialDisableBlock && m_connectCont)
    {
        // The reward block is closed before the redraw.
        m_connectCont->View().Close();
        UpdateUI();
    }
}

void LinkingWindow::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() != KELItem::Button)
        return;
    // Button values and platform numbers share one index space. An index of 10, 11, 99 or 100 is
    // handled in the switch, and another index drops out of it and is read as a SocialPlatform, so
    // no platform shown here may have one of those four numbers.
    switch (e.IndexAs<Button>())
    {
    case Button::JoinFacebook:
        return KELGUI::Event(KELEvent::Button, {ButtonKey::SocialJoin, SocialPlatform::Facebook});
    case Button::JoinVkontakte:
        return KELGUI::Event(KELEvent::Button, {ButtonKey::SocialJoin, SocialPlatform::Vkontakte});
    case Button::TakeReward:
        return KELGUI::Event(KELEvent::Button, {ButtonKey::SocialAward});
    case Button::Back:
        return NIMBOManager::NavigateBack();
    }
    const auto platform = e.IndexAs<SocialPlatform>();
    // For a network the flag matches the button that was drawn: true for linking, false for
    // unlinking. For Mail it stays true even when the address is linked.
    const bool leadsOn =
        platform == SocialPlatform::Mail || !IsLinked(platform);   // the e-mail form also changes a login
    KELGUI::Event(KELEvent::Button, {ButtonKey::SocialLogin, platform, leadsOn});
}

void LinkingWindow::OnWindowOpened(KELWindow window)
{
    if (window == KELWindow::Mail)
        View().Disable();
}

void LinkingWindow::OnWindowClosed(KELWindow window)
{
    // This window may have been closed before the mail window, and then there is nothing to enable
    // or redraw.
    if (window != KELWindow::Mail || !View().IsOpened())
        return;
    View().Enable();
    UpdateUI();   // the player may have registered an address
}
}
