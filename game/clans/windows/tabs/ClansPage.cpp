/*
 * Holds what the clan window's tabs share: finding the clan at start, deciding when to refresh,
 * and dividing clicks between OnButton and OnItem. Activation and the clan or language events lead
 * to Refresh, which calls the tab's own UpdateUI. The rank checks go through Me() and answer false
 * when the clan doesn't list the player.
 */
#include "game/clans/windows/tabs/ClansPage.h"

#include "engine/scene/SceneObject.h"
#include "game/interfaces/chat/ChatUserType.h"
#include "game/interfaces/chat/UIPlayerInfo.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/clans/ClanRank.h"
#include "game/interfaces/clans/IUIClan.h"
#include "game/interfaces/clans/IUIClanMember.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/social/IFriendsManager.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
void ClansPage::OnStart()
{
    EnableEvents(true);
    m_clan = m_profile->Clan();
}

void ClansPage::OnViewActivate() { Refresh(); }

void ClansPage::KELEventHandler(KELEvent event, KELParams& param)
{
    // Skipping a hidden tab loses nothing, because OnViewActivate refreshes it later.
    if ((event == KELEvent::ClanRefresh || event == KELEvent::LanguageChanged) && Here().IsActiveInTree())
        Refresh();
}

void ClansPage::Refresh()
{
    // The profile is asked, not m_clan, because m_clan is set in OnStart and isn't cleared here
    // when the player leaves.
    if (m_profile->Clan())
        UpdateUI();
}

void ClansPage::OnChildClick(const KELViewEventArgs& e)
{
    if (KELGUI::WindowExists(KELWindow::TutorialClans))
        return;
    if (e.Item() == KELItem::Button)
        OnButton(e);
    else
        OnItem(e);
}

Ref<IUIClanMember> ClansPage::Me() const { return m_clan->Me(m_profile->ID()); }

bool ClansPage::IsCommander() const { return Me() && Me()->Rank() == ClanRank::Commander; }

// This relies on the order of ClanRank: a rank placed before Officer gets a leader's rights.
bool ClansPage::IsLeader() const { return Me() && Me()->Rank() < ClanRank::Officer; }

void ClansPage::PopupPlayer(const IUIClanMember& member, const std::string& country)
{
    constexpr bool isMe = false;
    constexpr int noClan = -1;
    if (member.ID() != m_profile->ID())
        KELGUI::Event(KELEvent::PlayerClicked,
            {New<UIPlayerInfo>(m_friendsManager.TheRef(), member.ID(), member.Name(), ChatUserType::Simple,
                member.Level(), country, isMe, "", "Empty", noClan)});
}
}
