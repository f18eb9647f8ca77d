/*
 * Routes a changed setting to whatever carries it out. Apply finds the parameter in the list by
 * its type: notifications and language are stored here and announced as SettingsChanged, a new
 * nick goes to the store, the account opens a web page, and everything else falls to
 * SoundSettingsApplier. Loading takes the same path as a change, so listeners hear of restored
 * notifications too. Init has to come first, since the other methods use the services it stores.
 */
#include "game/settings/model/CommonSettingsApplier.h"

#include "engine/resources/Prefs.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/data/link/IWebPageManager.h"
#include "game/interfaces/data/link/Page.h"
#include "game/interfaces/economy/IStore.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/social/ISocialService.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/interfaces/social/SocialNetworkInfo.h"
#include "game/interfaces/social/SocialPlatform.h"
#include "game/interfaces/social/SocialType.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/interfaces/ui/SystemLanguage.h"

using namespace engine;

namespace KV
{
void CommonSettingsApplier::Init(const Ref<IOptions>& options, const Ref<IStore>& store,
    const Ref<ISocialSettings>& socialSettings, const Ref<ILocalization>& localization, const Ref<ILogger>& logger,
    const Ref<IWebPageManager>& webPageManager)
{
    // The base class takes the options, through which the setters here send their events.
    SoundSettingsApplier::Init(options);
    m_store = store;
    m_socialSettings = socialSettings;
    m_localization = localization;
    m_logger = logger;
    m_webPageManager = webPageManager;
}

bool CommonSettingsApplier::HasAccount(SocialPlatform platform) const
{
    // Without a network the answer is false for every platform.
    Ref<SocialNetworkInfo> network = m_socialSettings->GetSocialService().SocialNetworkInfo();
    return network && network->Platform == platform;
}

void CommonSettingsApplier::Apply(const ValueList& parameters)
{
    // Values are told apart by type and not by position, so the list needs a bool for
    // notifications and an int for the language beside the parameter.
    switch (PickByValue<GameSettingsParameter>(parameters))
    {
    case GameSettingsParameter::Notifications:
        return SetNotifications(PickByValue<bool>(parameters));
    case GameSettingsParameter::Language:
        return SetLanguage(PickByValue<int>(parameters));
    case GameSettingsParameter::Login:
        return ChangeNick(parameters);
    case GameSettingsParameter::Account:
        return m_webPageManager->OpenPage(Page::Statistics);
    default:
        return SoundSettingsApplier::Apply(parameters);
    }
}

void CommonSettingsApplier::SetNotifications(bool on)
{
    m_notifications = on;
    // Sent even when the value is the same as before, which lets LoadSettings announce an
    // unchanged setting.
    m_options->Event(Message::SettingsChanged, {GameSettingsParameter::Notifications, on});
}

// Stores nothing: HasAccount asks the social service instead. A network that isn't in the map is
// passed over without an event.
void CommonSettingsApplier::SetAccount(SocialType network, bool on)
{
    static const std::map<SocialType, GameSettingsParameter> accounts = {
        {SocialType::Facebook, GameSettingsParameter::FBAccount}, {SocialType::VK, GameSettingsParameter::VKAccount},
        {SocialType::Mail, GameSettingsParameter::MailAccount}, {SocialType::OK, GameSettingsParameter::OKAccount}};
    if (auto account = accounts.find(network); account != accounts.end())
        m_options->Event(Message::SettingsChanged, {account->second, on});
}

/// An index beyond the list keeps the language.
void CommonSettingsApplier::SetLanguage(int index)
{
    const std::vector<SystemLanguage>& languages = m_localization->AvailableLanguages();
    int chosen = index;
    if (index < 0 || index >= int(languages.size()))
    {
        // With the current language at position 2, an index of -1 gives 2. If the current language
        // isn't in the list either, the second entry is chosen.
        auto current = std::ranges::find(languages, m_localization->CurrentLanguage());
        chosen = current == languages.end() ? 1 : int(current - languages.begin());
    }
    m_languageIndex = chosen;
    m_logger->Log("Language code switched: receive {0}, new index {1}, apply {2}", index, chosen, m_languageIndex);
    m_options->Event(Message::SettingsChanged, {GameSettingsParameter::Language, m_languageIndex});
}

void CommonSettingsApplier::ChangeNick(const ValueList& parameters)
{
    // Without a string in the list no request is sent. The price is read at the moment of the
    // request and goes along with the new nick.
    if (Holds<std::string>(parameters))
        Tell(*m_store, Message::ChangeNick, {m_options->ChangeNickPrice(), PickByValue<std::string>(parameters)});
}

void CommonSettingsApplier::SaveSettings()
{
    Prefs::Set("CommonSettings_Notifications", int(m_notifications));
    // The four account entries record which network is connected at the time of saving, not a
    // choice kept in this class; at most one platform matches.
    Prefs::Set("CommonSettings_VK", int(HasAccount(SocialPlatform::Vkontakte)));
    Prefs::Set("CommonSettings_FB", int(HasAccount(SocialPlatform::Facebook)));
    Prefs::Set("CommonSettings_OK", int(HasAccount(SocialPlatform::Odnoklassniki)));
    Prefs::Set("CommonSettings_Mail", int(HasAccount(SocialPlatform::Mail)));
    SoundSettingsApplier::SaveSettings();
}

void CommonSettingsApplier::LoadSettings()
{
    // With nothing saved, the present value serves as the default, so the first start keeps
    // notifications on. A stored number other than 1 means off.
    SetNotifications(Prefs::Int("CommonSettings_Notifications", m_notifications) == 1);
    SoundSettingsApplier::LoadSettings();
}
}
