/*
 * Provides social settings from public fields, together with a FakeSocialService that the test can
 * steer. Setters only store their value, and reported activities are collected in order. The
 * platform questions are answered separately from one another, so choosing a platform does not
 * make the matching yes-or-no answer true.
 */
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
    // Has to be set along with platform when a test plays this network, as neither is derived from
    // the other.
    bool platformOdnoklassniki{};
    bool isHangarReloadRequired{};
    std::function<void()> onLastInviteChanged;
    bool afterWebPlatformDefinedSended{};
    // Separate from service->isLoggedIn, just as loginSucceed is a different action from the one
    // in service. A test sets or raises the one that its code listens to.
    bool isLoggedIn{};
    bool socialAwarded{};
    engine::Action<> loginSucceed;
    std::vector<SocialAction> reported;
    // Must not be emptied, because GetSocialService() dereferences it.
    engine::Ref<FakeSocialService> service = engine::New<FakeSocialService>();

    bool IsWebPlatform() const override { return isWebPlatform; }
    SocialPlatform Platform() const override { return platform; }
    bool PlatformMoimirOrGCMail() const override { return false; }
    bool PlatformOdnoklassniki() const override { return platformOdnoklassniki; }
    bool PlatformVkontakte() const override { return false; }
    bool PlatformFacebook() const override { return false; }
    bool PlatformUndefined() const override { return false; }
    bool IsHangarReloadRequired() const override { return isHangarReloadRequired; }
    void SetIsHangarReloadRequired(bool required) override { isHangarReloadRequired = required; }
    std::function<void()> OnLastInviteChanged() const override { return onLastInviteChanged; }
    void SetOnLastInviteChanged(std::function<void()> callback) override { onLastInviteChanged = callback; }
    bool AfterWebPlatformDefinedSended() const override { return afterWebPlatformDefinedSended; }
    void SetAfterWebPlatformDefinedSended(bool sent) override { afterWebPlatformDefinedSended = sent; }
    SocialPlatform CurrentRegionSocial() const override { return {}; }
    bool IsLoggedIn() const override { return isLoggedIn; }
    bool SocialJoined() const override { return false; }
    bool SocialAwarded() const override { return socialAwarded; }
    bool IsAvailable(SocialPlatform) const override { return false; }
    // Derived from socialAwarded: offered by default, and no longer once a test sets that field to
    // true.
    bool IsRewardOffered() const override { return !socialAwarded; }
    // Only takes note of the action; socialAwarded does not change, so the reward is still offered
    // afterwards.
    void ReportSocialActivity(SocialAction action) override { reported.push_back(action); }
    engine::Action<>& LoginSucceed() override { return loginSucceed; }
    ISocialService& GetSocialService() const override { return *service; }
    int GetIdleThreshold() const override { return 0; }
};
}
