/*
 * Offers a social network whose state and events are driven entirely by the test. State is read
 * from public fields, events are public actions that the test raises itself, and requests such as
 * login, posting or joining a group have no effect. State and events are not linked: a test that
 * plays a login sets isLoggedIn and then raises loginSucceed, in the order it wants to examine.
 */
#pragma once

#include "game/interfaces/social/ISocialService.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// A network that does nothing by itself.
class FakeSocialService final : public FakeService<ISocialService>
{
public:
    engine::Action<ISocialService&, SocialInitializationState> initializationFinished;
    engine::Action<ISocialService&> loginSucceed;
    engine::Action<std::string> groupJoined;
    engine::Action<> loginFail;
    engine::Action<> logoutSucceed;
    engine::Action<> groupJoinErrorOccured;
    bool isLoggedIn{};
    bool isInitialized{};
    // The KV:: is needed because the method SocialNetworkInfo() hides the type inside the class.
    engine::Ref<KV::SocialNetworkInfo> socialNetworkInfo;
    std::vector<engine::Ref<SocialNetworkGroup>> allSocialGroups;
    engine::OrderedMap<std::string, std::string> authParams;

    // Returns the action by reference, so handlers added by the code under test are the ones the
    // test reaches through the field. A copy would leave them unheard.
    engine::Action<ISocialService&, SocialInitializationState>& InitializationFinished() override
    {
        return initializationFinished;
    }
    engine::Action<ISocialService&>& LoginSucceed() override { return loginSucceed; }
    engine::Action<std::string>& GroupJoined() override { return groupJoined; }
    engine::Action<>& LoginFail() override { return loginFail; }
    engine::Action<>& LogoutSucceed() override { return logoutSucceed; }
    engine::Action<>& GroupJoinErrorOccured() override { return groupJoinErrorOccured; }
    bool IsLoggedIn() const override { return isLoggedIn; }
    bool IsInitialized() const override { return isInitialized; }
    engine::Ref<KV::SocialNetworkInfo> SocialNetworkInfo() const override { return socialNetworkInfo; }
    engine::Ref<Tavro::Models::Player> Player() const override { return {}; }
    const std::vector<engine::Ref<SocialNetworkGroup>>& AllSocialGroups() const override { return allSocialGroups; }
    // Changes no state and raises neither loginSucceed nor loginFail, so code that waits for an
    // outcome goes on waiting until the test raises one.
    void Login() override {}
    void Logout() override {}
    std::string Uid() const override { return {}; }
    std::string AvatarUrl() const override { return {}; }
    void InviteFriend() override {}
    void ShowPayment(const std::string& itemID) override {}
    // Returns a copy, unlike AllSocialGroups(): later changes to authParams do not reach a caller
    // who already has the result.
    engine::OrderedMap<std::string, std::string> GetAuthParams() const override { return authParams; }
    engine::Ref<SocialPrice> GetPriceById(const std::string& itemID) const override { return {}; }
    std::string GetPriceStringById(const std::string& itemID) const override { return {}; }
    void PostNewLevelToWall() override {}
    void Post(const std::string& text, const std::string& png) override {}
    void PostAchievement(AchievementId achievement, const std::string& text) override {}
    std::vector<std::string> GetFriendsAppUsersIds() const override { return {}; }
    void UpdateSocialActivity() override {}
    void JoinGroup(const std::string& id) override {}
    void SendAnalitic(const engine::ValueList& parameters) override {}
};
}
