#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/interfaces/social/SocialPlatform.h"

namespace KV
{
class ILocalization;
class ILogger;
class IProfile;
class ISceneManager;
class IUI;
class IWebPageManager;
enum class SocialInitializationState : int;

/// Knows the networks and which of them the player is logged in through. The networks are components on its own
/// object; one whose library is absent reports an error and is dropped. The game's options wait until it is settled
/// whether anybody is logged in.
class SocialSettings final : public NodeSenderBase, public virtual ISocialSettings
{
public:
    bool IsWebPlatform() const override;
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
    bool IsAvailable(SocialPlatform platform) const override { return bool(GetSocialService(platform)); }
    bool IsRewardOffered() const override;
    bool IsBonusForInviteAvailable() const { return false; }

    /// In a browser: creates the service of the portal whose page hosts the game.
    void SetPlatform(SocialPlatform platform);
    /// Settles the platform question after 15 seconds, unless a network has done so by then.
    void StartTimerUnconditionalInitialization() { RunRoutine(InitializeUnconditionally()); }

    /// For the hosting page, which names the action as text.
    void ReportSocialActivity(std::string action);
    void ReportSocialActivity(SocialAction action) override;
    engine::Action<>& LoginSucceed() override { return m_loginSucceed; }
    engine::Action<>& LogoutSucceed() { return m_logoutSucceed; }
    ISocialService& GetSocialService() const override { return *m_service; }
    engine::Ref<ISocialService> GetSocialService(SocialPlatform platform) const;
    /// Returns the services that have not failed to start.
    const std::vector<engine::Ref<ISocialService>>& AvailableSocialServices() const { return m_services; }
    /// Adds a network that the player can log in through.
    void AddService(const engine::Ref<ISocialService>& service);
    int GetIdleThreshold() const override { return 300; }

    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;

private:
    void Listen(ISocialService& service);
    void SetPlatformByName(std::string platform);
    engine::Routine InitializeUnconditionally();
    void SendPlatformDefined();
    void OnSocialInitialized(ISocialService& service, SocialInitializationState state);
    bool IsNobodyLoggedIn() const;
    void OnSocialLogin(ISocialService& service);
    void OnSocialLogout();
    engine::Routine SaveToServer();

    void OnReported(SocialAction action, const std::string& answer);
    bool HasJoined() const;
    void OpenGroup(SocialPlatform platform);
    void FocusGained();
    void UpdateSocialActivity();

    std::vector<engine::Ref<ISocialService>> m_services;
    engine::Ref<ISocialService> m_service;   // the current service; a bare one while nobody is logged in
    engine::Ref<ISocialService> m_portal;   // of the hosting page; it logs the player in by itself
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
