#pragma once

#include "game/social/hub/SocialNetwork.h"
#include "game/social/ok/IOkSdk.h"

namespace KV
{
struct IapPayment;
}

namespace KV::SocialNetworks
{
/// Odnoklassniki in a mobile build. A player who installed the game from the network's catalogue is logged in unasked.
class OkMobile final : public SocialNetwork
{
public:
    OkMobile();

    bool IsInitialized() const override { return m_sdk && m_sdk->IsInitialized(); }
    bool IsLoggedIn() const override { return m_sdk && m_sdk->IsLoggedIn(); }
    void Login() override;
    void Logout() override;
    std::string Uid() const override { return m_me.uid; }
    std::string AvatarUrl() const override { return m_me.pictures.empty() ? "" : m_me.pictures.front(); }
    engine::OrderedMap<std::string, std::string> GetAuthParams() const override { return {{"odnoklassniki", Uid()}}; }
    std::vector<std::string> GetFriendsAppUsersIds() const override { return m_friendsAppUsers; }
    std::string GetPriceStringById(const std::string& itemID) const override;

    void InviteFriend() override;
    void PostNewLevelToWall() override;
    void Post(const std::string& text, const std::string& png) override;
    void PostAchievement(AchievementId achievement, const std::string& text) override;
    void UpdateSocialActivity() override { RunRoutine(CheckMembership()); }
    void JoinGroup(const std::string& id) override;
    /// Reports a purchase at the platform's store to the network.
    void HandlePurchase(const IapPayment& payment);

    void StepFrame() override;

private:
    bool HasLibrary() const override { return bool(m_sdk); }
    void StartNetwork() override { RunRoutine(StartUp()); }
    void LogLoginButton(TypeExternalPlatform account, bool logsIn) const override;

    /// The reply is null when the network reports an error. With a label, the answer is logged behind it.
    Reply<engine::Json> Ask(const IOkSdk::Request& request, std::string label = "");
    engine::Routine StartUp();
    engine::Routine Init();
    engine::Routine GetFriends();
    engine::Routine GetGroupsInfo();
    engine::Routine CheckMembership();
    void RefreshToken();
    void ReportLaunch();
    IOkSdk::DialogEnded CreateCanvas();
    void ShowShareDialog(const std::string& text, const std::string& photoId);

    IOkSdk::User m_me;
    std::vector<std::string> m_friendsAppUsers;
    bool m_hasValuableAccessPermission = false;
    bool m_isTokenRefreshing = false;
    double m_nextRefreshTime = 0;   // real time; in the future after a failed refresh

    engine::Injected<IOkSdk> m_sdk{engine::Optional};
};
}
