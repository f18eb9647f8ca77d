#pragma once

#include "game/settings/model/SoundSettingsApplier.h"

namespace KV
{
class ILocalization;
class ILogger;
class ISocialSettings;
class IStore;
class IWebPageManager;
enum class SocialPlatform : int;
enum class SocialType : int;

/// The page Main: volumes, language, notifications and the player's account.
class CommonSettingsApplier final : public SoundSettingsApplier
{
public:
    void Init(const engine::Ref<IOptions>& options, const engine::Ref<IStore>& store,
        const engine::Ref<ISocialSettings>& socialSettings, const engine::Ref<ILocalization>& localization,
        const engine::Ref<ILogger>& logger, const engine::Ref<IWebPageManager>& webPageManager);

    int LanguageIndex() const { return m_languageIndex; }
    bool Notifications() const { return m_notifications; }
    /// Whether the player is logged in through this network.
    bool HasAccount(SocialPlatform platform) const;

    void Apply(const engine::ValueList& parameters) override;
    /// Announces the volumes again, after a login through a platform.
    void ApplyPlatform() const { ApplySettings(); }
    void SetNotifications(bool on);
    void SetAccount(SocialType network, bool on);
    void SaveSettings() override;
    void LoadSettings() override;

private:
    void SetLanguage(int index);
    void ChangeNick(const engine::ValueList& parameters);

    int m_languageIndex = 0;   // among the available languages
    bool m_notifications = true;

    engine::Ref<IStore> m_store;
    engine::Ref<ISocialSettings> m_socialSettings;
    engine::Ref<ILocalization> m_localization;
    engine::Ref<ILogger> m_logger;
    engine::Ref<IWebPageManager> m_webPageManager;
};
}
