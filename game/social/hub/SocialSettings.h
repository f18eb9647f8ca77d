#pragma once

#include "engine/inject/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/interfaces/social/SocialPlatform.h"

namespace Http
{
class Response;
}

namespace KV
{
class ILocalization;
class ILogger;
class IProfile;
class ISceneManager;
class IUI;
class IWebPageManager;
enum class SocialInitializationState : int;

/// Knows the networks and which of them the player is logged in through. The networks stand on its own object, so its
/// template says which there are. The game's options wait until it is settled whether anybody is logged in.
class SocialSettings final : public NodeSenderBase, public virtual ISocialSettings
{
public:
    bool IsWebPlatform() const override { return false; }
    SocialPlatform Platform() const override { return m_platform; }
    bool PlatformMoimirOrGCMail() const override { return m_platform == SocialPlatform::Mail; }
    bool PlatformOdnoklassniki() const override { return m_platform == SocialPlatform::Odnoklassniki; }
    bool PlatformVkontakte() const override { return m_platform == SocialPlatform::Vkontakte; }
    bool PlatformFacebook() const override { return m_platform == SocialPlatform::Facebook; }
    bool PlatformUndefined() const override { return m_platform == SocialPlatform::Undefined; }
    bool IsHangarReloadRequired() const override { return m_isHangarReloadRequired; }
    void SetIsHangarReloadRequired(bool required) override { m_isHangarReloadRequired = required; }
    std::function<void()> OnLastInviteChanged() const override { return m_onLastInviteChanged; }
    void SetOnLastInviteChanged(std::function<void()> callback) override
    {
        m_onLastInviteChanged = std::move(callback);
    }
    bool AfterWebPlatformDefinedSended() const override { return m_isPlatformDefined; }
    void SetAfterWebPlatformDefinedSended(bool sent) override { m_isPlatformDefined = sent; }
    SocialPlatform CurrentRegionSocial() const override;
    bool IsLoggedIn() const override { return !PlatformUndefined(); }
    bool SocialJoined() const override;
    bool SocialAwarded() const override;

    void ReportSocialActivity(SocialAction action) override;
    engine::Action<>& LoginSucceed() override { return m_loginSucceed; }
    engine::Action<>& LogoutSucceed() { return m_logoutSucceed; }
    ISocialService& GetSocialService() const override { return *m_service; }
    engine::Ref<ISocialService> GetSocialService(SocialPlatform platform) const;
    /// Those that have not failed to start.
    const std::vector<engine::Ref<ISocialService>>& AvailableSocialServices() const { return m_services; }
    /// One more network to log in through.
    void AddService(const engine::Ref<ISocialService>& service);
    int GetIdleThreshold() const override { return 300; }

    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;

private:
    engine::Routine InitializeUnconditionally();
    void SendPlatformDefined();
    void OnSocialInitialized(ISocialService& service, SocialInitializationState state);
    void OnSocialLogin(ISocialService& service);
    void OnSocialLogout();
    engine::Routine SaveToServer();

    bool HasJoined() const;
    void OpenGroup(SocialPlatform platform);
    void FocusGained();
    void UpdateSocialActivity();

    engine::OrderedMap<SocialPlatform, std::string> m_sites;   // the addresses before the names of groups

    std::vector<engine::Ref<ISocialService>> m_services;
    engine::Ref<ISocialService> m_service;   // that the player is logged in through, or one without a network
    SocialPlatform m_platform = SocialPlatform::Undefined;
    bool m_isPlatformDefined = false;
    bool m_dataInited = false;   // the hangar has its data
    bool m_isAppPageOpened = false;   // the player may be joining the game's group
    bool m_isHangarReloadRequired = false;
    std::function<void()> m_onLastInviteChanged;
    engine::Action<> m_loginSucceed;
    engine::Action<> m_logoutSucceed;

    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<ILocalization> m_localization;
    engine::Injected<IProfile> m_profile;
    engine::Injected<IUI> m_ui;
    engine::Injected<IWebPageManager> m_webPageManager;
    engine::Injected<ILogger> m_logger{"socials"};
};
}
