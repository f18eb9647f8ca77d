#pragma once

#include "game/interfaces/social/ISocialSettings.h"
#include "tests/fakes/FakeService.h"
#include "tests/fakes/social/FakeSocialService.h"

namespace KV
{
/// Nobody is logged in through a network.
class FakeSocialSettings final : public FakeService<ISocialSettings>
{
public:
    bool isWebPlatform{};
    SocialPlatform platform{};
    bool platformMoimirOrGCMail{};
    bool platformOdnoklassniki{};
    bool platformVkontakte{};
    bool platformFacebook{};
    bool platformUndefined{};
    bool isHangarReloadRequired{};
    std::function<void()> onLastInviteChanged;
    bool afterWebPlatformDefinedSended{};
    SocialPlatform currentRegionSocial{};
    bool isLoggedIn{};
    bool socialJoined{};
    bool socialAwarded{};
    engine::Action<> loginSucceed;
    int idleThreshold{};
    std::vector<SocialAction> reported;
    engine::Ref<FakeSocialService> service = engine::New<FakeSocialService>();

    bool IsWebPlatform() const override { return isWebPlatform; }
    SocialPlatform Platform() const override { return platform; }
    bool PlatformMoimirOrGCMail() const override { return platformMoimirOrGCMail; }
    bool PlatformOdnoklassniki() const override { return platformOdnoklassniki; }
    bool PlatformVkontakte() const override { return platformVkontakte; }
    bool PlatformFacebook() const override { return platformFacebook; }
    bool PlatformUndefined() const override { return platformUndefined; }
    bool IsHangarReloadRequired() const override { return isHangarReloadRequired; }
    void SetIsHangarReloadRequired(bool required) override { isHangarReloadRequired = required; }
    std::function<void()> OnLastInviteChanged() const override { return onLastInviteChanged; }
    void SetOnLastInviteChanged(std::function<void()> callback) override { onLastInviteChanged = callback; }
    bool AfterWebPlatformDefinedSended() const override { return afterWebPlatformDefinedSended; }
    void SetAfterWebPlatformDefinedSended(bool sent) override { afterWebPlatformDefinedSended = sent; }
    SocialPlatform CurrentRegionSocial() const override { return currentRegionSocial; }
    bool IsLoggedIn() const override { return isLoggedIn; }
    bool SocialJoined() const override { return socialJoined; }
    bool SocialAwarded() const override { return socialAwarded; }
    bool IsAvailable(SocialPlatform) const override { return false; }
    bool IsRewardOffered() const override { return !socialAwarded; }
    void ReportSocialActivity(SocialAction action) override { reported.push_back(action); }
    engine::Action<>& LoginSucceed() override { return loginSucceed; }
    ISocialService& GetSocialService() const override { return *service; }
    int GetIdleThreshold() const override { return idleThreshold; }
};
}
