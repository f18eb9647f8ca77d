/*
 * Describes a player without any social network: not logged in, not joined, not awarded. The
 * setters drop their values, so the answers stay the same.
 */
#include "engine/base/Creatable.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInSocialSettings final : public StandIn<ISocialSettings>
{
public:
    bool IsWebPlatform() const override { return {}; }
    SocialPlatform Platform() const override { return {}; }
    bool PlatformMoimirOrGCMail() const override { return {}; }
    bool PlatformOdnoklassniki() const override { return {}; }
    bool PlatformVkontakte() const override { return {}; }
    bool PlatformFacebook() const override { return {}; }
    // False here too, so a caller that tests each platform in turn finds none, not even the
    // undefined one.
    bool PlatformUndefined() const override { return {}; }
    bool IsHangarReloadRequired() const override { return {}; }
    void SetIsHangarReloadRequired(bool required) override {}
    // An empty std::function, even after a callback was set; calling it would throw
    // std::bad_function_call, so test it first.
    std::function<void()> OnLastInviteChanged() const override { return {}; }
    void SetOnLastInviteChanged(std::function<void()> callback) override {}
    bool AfterWebPlatformDefinedSended() const override { return {}; }
    void SetAfterWebPlatformDefinedSended(bool sent) override {}
    SocialPlatform CurrentRegionSocial() const override { return {}; }
    bool IsLoggedIn() const override { return {}; }
    bool SocialJoined() const override { return {}; }
    bool SocialAwarded() const override { return {}; }
    void ReportSocialActivity(SocialAction action) override {}
    // Callers may subscribe, but nothing in this class raises the action.
    engine::Action<>& LoginSucceed() override { return None<engine::Action<>>(); }
    // A reference can't say that there is no service, so this throws std::logic_error. Missing is
    // [[noreturn]], which is why no return statement follows.
    ISocialService& GetSocialService() const override { Missing(); }
    int GetIdleThreshold() const override { return {}; }
};

ENGINE_CLASS(StandInSocialSettings)
}
