#pragma once

#include "game/clans/windows/ClanViews.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IFriendsManager;

/// The base of the clan window's tabs. A tab is refreshed when the clan or the language changes while it is shown, and
/// when it is shown again. It ignores clicks while a tutorial message is shown.
class ClansPage : public VNController
{
public:
    /// Opens the member's pop-up, unless he is the local player.
    void PopupPlayer(const IUIClanMember& member, const std::string& country = "");

    void OnStart() override;
    void OnViewActivate() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;

protected:
    virtual void UpdateUI() = 0;
    /// The default calls UpdateUI as long as the player has a clan.
    virtual void Refresh();
    virtual void OnButton(const KELViewEventArgs& e) = 0;
    /// A click on anything but a button.
    virtual void OnItem(const KELViewEventArgs& e) {}

    engine::Ref<IUIClanMember> Me() const;   // none when the clan doesn't list the player
    bool IsCommander() const;
    bool IsLeader() const;   // the commander or a deputy

    engine::Ref<IUIClan> m_clan;   // the player's

private:
    engine::Injected<IFriendsManager> m_friendsManager;
};
}
