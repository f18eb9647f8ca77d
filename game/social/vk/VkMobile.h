/*
 * Gives the social hub its view of VK, with accessors that read what the login routines have
 * stored. Uid and AvatarUrl are empty until LoadMyInfo has filled m_me, so they are of use only
 * once the profile is loaded. The login state is not kept here but asked of the bridge at each
 * call.
 */
#pragma once

#include "engine/base/Global.h"
#include "game/social/hub/SocialNetwork.h"
#include "game/social/vk/VkUser.h"
#include "game/social/vk/VkontakteBase.h"

namespace KV
{
class IJavaBridge;

/// VK on Android. After a login it loads the player's profile, friends and groups from VK's web API.
class VkMobile final : public SocialNetwork
{
public:
    VkMobile() : SocialNetwork({SocialPlatform::Vkontakte, "ВКонтакте", "linkPanelvk"}) {}

    /// Friends at VK who don't play yet. Each login appends to the list.
    static const std::vector<Vkontakte::VkUser>& FriendsToInvite() { return *m_friendsToInvite; }

    bool IsInitialized() const override;
    bool IsLoggedIn() const override;
    void Login() override;
    void Logout() override;
    std::string Uid() const override { return m_me ? m_me->Id : ""; }
    std::string AvatarUrl() const override { return m_me ? m_me->AvatarUrl : ""; }
    // Before the profile is loaded the entry is present with an empty value.
    engine::OrderedMap<std::string, std::string> GetAuthParams() const override { return {{"vkontakte", Uid()}}; }
    std::vector<std::string> GetFriendsAppUsersIds() const override;
    std::string GetPriceStringById(const std::string& itemID) const override;

    void InviteFriend() override;
    void PostNewLevelToWall() override;
    void Post(const std::string& text, const std::string& png) override { ShowShareDialog({.text = text, .png = png}); }
    void PostAchievement(AchievementId achievement, const std::string& text) override;
    // The check waits for VK's answer in a routine, so its result may come after this returns.
    void UpdateSocialActivity() override { RunRoutine(CheckMembership()); }
    void JoinGroup(const std::string& id) override;

private:
    bool HasLibrary() const override { return bool(m_java); }
    void StartNetwork() override;

    engine::Routine Init();
    engine::Routine LoadMyInfo();
    engine::Routine GetFriendsAppUsers();
    engine::Routine GetFriendForInviteList();
    engine::Routine GetGroupsInfo();
    engine::Routine CheckMembership();
    void ShowShareDialog(Vkontakte::VkShare share);

    std::optional<Vkontakte::VkUser> m_me;
    std::vector<Vkontakte::VkUser> m_friendsAppUsers;   // followed by the player himself; each login appends
    // Static, so that FriendsToInvite can be read without an instance.
    static inline engine::Global<std::vector<Vkontakte::VkUser>> m_friendsToInvite;

    // Optional, so that the object can exist where no Java bridge is bound; HasLibrary is then
    // false.
    engine::Injected<IJavaBridge> m_java{engine::Optional};
};
}
