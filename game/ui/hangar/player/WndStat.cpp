/*
 * Shows the statistics window of the player or of somebody else. Init adds the shared panel and
 * then branches: the own window prepares the button for posting, another player's sets up the
 * buttons for friendship and clan invitation. Clicks are sent on as events, page changes or
 * requests; the friendship caption changes when the response arrives in KELEventHandler, not at
 * the click. The invitation ticket and the invite button take turns: opening one disables the
 * other.
 */
#include "game/ui/hangar/player/WndStat.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/Clamper.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/social/ISocialService.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/interfaces/social/PlayerActionRequest.h"
#include "game/interfaces/social/SocialNetworkInfo.h"
#include "game/interfaces/social/SocialPlatform.h"
#include "game/interfaces/ui/IUIStatistics.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndStat)

enum class WndStat::Button
{
    Leaderboard = 0,
    Achievements = 1,
    PostScreenshot = 10,
    Ranks = 20,
    SendInvitation = 24,
    CancelInvitation = 25,
    Friendship = 66,
    Invite = 67,
};

namespace
{
SocialPlatform NetworkOf(const ISocialSettings& settings)
{
    Ref<SocialNetworkInfo> network = settings.GetSocialService().SocialNetworkInfo();
    // A missing network info is treated as Undefined, so callers need no null test.
    return network ? network->Platform : SocialPlatform::Undefined;
}
}

void WndStat::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("buttonPost", m_buttonPost)("buttonInvite", m_buttonInvite)("invite", m_invite)(
        "buttonFriend", m_buttonFriend);
}

void WndStat::OnSetup(KELParams& param) { m_content = param.Get<IUIStatistics>(); }

void WndStat::Init()
{
    // The panel is moved only if it lies below this window; if it is already above, the order
    // stays as it is.
    if (KELGUI::GetWindowSiblingIndex(KELWindow::PanelTop) < Here().SiblingIndex())
        KELGUI::SetWindowSiblingIndex(KELWindow::PanelTop, Here().SiblingIndex());   // just above this window
    if (!m_content)
        return;
    // The panel receives the same content object, which it reads in its own OnSetup.
    AddChild(KELItem::StatPanel)->Setup({m_content});
    if (m_content->Me())
        ShowOwn();
    else
        ShowOther();
}

void WndStat::ShowOwn()
{
    constexpr float textBesideIcon = 30;
    const SocialPlatform network = NetworkOf(*m_socialSettings);
    // For these two the button keeps the icon and text position it already has.
    if (network == SocialPlatform::Undefined || network == SocialPlatform::Facebook)
        return;
    m_buttonPost->View().SetWidget("Icon", NIMBOTools::LoadSprite("Icon_Social_" + NameOf(network)));
    // Moves the caption aside to make room for the network's icon.
    m_buttonPost->View().GetWidget("Text")->SetPosX(textBesideIcon);
}

/// Without a network, posting leads to the page on which one is linked.
void WndStat::InitNonSteam()
{
    const SocialPlatform network = NetworkOf(*m_socialSettings);
    // Posting has a goal if a network is linked already or if at least one of the two named here
    // could be linked.
    const bool leadsSomewhere = network != SocialPlatform::Undefined ||
        m_socialSettings->IsAvailable(SocialPlatform::Facebook) ||
        m_socialSettings->IsAvailable(SocialPlatform::Vkontakte);
    // The button opens only in the player's own window. With no network linked but Vkontakte
    // available it opens, unless the platform check forbids it; with Facebook linked it stays
    // closed.
    if (m_content && m_content->Me() && leadsSomewhere && network != SocialPlatform::Facebook &&
        !m_socialSettings->PlatformMoimirOrGCMail())
        m_buttonPost->View().Open();
}

void WndStat::ShowOther()
{
    View().SetWidget("Chevron", NIMBOTools::LoadSprite("Chevron_Small_" + std::to_string(m_content->Chevron())));
    // Only a clan's leader may invite, and only a player without a clan, so in other cases the
    // button starts disabled.
    m_buttonInvite->View().SetDisableOnStart(!MayInvite());
    ShowFriendship();
}

void WndStat::ShowFriendship()
{
    m_buttonFriend->View().SetWidget("Text", m_content->IsFriend() ? "UI_RemoveFriend" : "UI_AddFriend");
}

bool WndStat::MayInvite() const
{
    // The clan is tested first because a player without one has nothing to ask for its leader.
    return m_profile->Clan() && m_profile->Clan()->IsLedBy(m_profile->ID()) && !m_content->HasClan();
}

void WndStat::KELEventHandler(KELEvent event, KELParams& param)
{
    // Responses reach this handler for other players too; only one whose ID matches the player
    // shown may change the caption. The own window has no friendship to update.
    if (event != KELEvent::PlayerResponse || !m_content || m_content->Me() || param.Int() != m_content->ID())
        return;
    const PlayerActionRequest action = param.Get<PlayerActionRequest>();
    // Other answers about the same player, such as one to a clan invitation, must not touch the
    // friend state.
    if (action != PlayerActionRequest::AddFriend && action != PlayerActionRequest::RemoveFriend)
        return;
    // Stored before the caption is refreshed, since ShowFriendship reads it back. The next click
    // on the button then asks for the opposite action.
    m_content->SetIsFriend(action == PlayerActionRequest::AddFriend);
    ShowFriendship();
}

void WndStat::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() != KELItem::Button || !m_content)   // the lines of the panel have indices too
        return;
    switch (e.IndexAs<Button>())
    {
    case Button::Leaderboard:
        return KELGUI::Event(KELEvent::PlatformShowMyLeaderboard);
    case Button::Achievements:
        return KELGUI::Event(KELEvent::PlatformShowMyAchievments);
    case Button::PostScreenshot:
        return KELGUI::Event(KELEvent::PlatformScreenshotPost, {KELWindow::Stat});
    case Button::Ranks:
        // Passes the chevron of the player shown, counted from 1, and WndRanks opens with that
        // rank chosen.
        return NIMBOManager::Layout(VNPage::Ranks, KELParams::New({m_content->Chevron()}));
    case Button::SendInvitation:
        // Closes off the ticket but leaves the invite button disabled, as ShowInvitation set it,
        // so a second invitation can't be started from this window.
        m_invite->View().Disable();
        return KELGUI::Event(KELEvent::PlayerRequest, {m_content->ID(), PlayerActionRequest::InviteToClan});
    case Button::CancelInvitation:
        // Nothing was sent, so the invite button becomes usable again.
        m_buttonInvite->View().Enable();
        return m_invite->View().Disable();
    case Button::Friendship:
        // The state of the moment decides between adding and removing; it is left unchanged here
        // until the response confirms it.
        return KELGUI::Event(KELEvent::PlayerRequest,
            {m_content->ID(),
                m_content->IsFriend() ? PlayerActionRequest::RemoveFriend : PlayerActionRequest::AddFriend});
    case Button::Invite:
        return ShowInvitation();
    }
}

void WndStat::ShowInvitation()
{
    KELView& ticket = m_invite->View();
    m_invite->Here().MoveToIndex(-1);
    ticket.Enable();
    ticket.Open();
    ticket.SetPlainWidget("Name", m_content->Name());
    // Without a portrait the ticket keeps the picture it has.
    if (Ref<Sprite> portrait = m_content->Sprite())
        ticket.SetWidget("Portrait", portrait);
    ticket.SetWidget("Exp", KELTools::CurrencyFormat(int64_t(m_content->Exp()->Current())));
    // Stays disabled while the ticket is open; cancelling enables it again.
    m_buttonInvite->View().Disable();
}
}
