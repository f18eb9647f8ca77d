/*
 * Brings the settings stored in the profile into the running client, and gives the current
 * language as the number to store. A language goes to the options as a message, whereas the game
 * mode and the log levels are set directly.
 */
#include "game/data/profile/StoredSettings.h"

#include "game/core/bus/Message.h"
#include "game/core/json/Extract.h"
#include "game/core/log/LogsManager.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/settings/SettingsTab.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/interfaces/ui/SystemLanguage.h"

using namespace engine;

namespace KV
{
int StoredSettings::Language() const { return int(m_localization->CurrentLanguage()); }

void StoredSettings::LoadLanguage(int language)
{
    const std::vector<SystemLanguage>& available = m_localization->AvailableLanguages();
    auto found = std::ranges::find(available, SystemLanguage(language));
    // A stored language that is not available gives way to the current one.
    if (found == available.end())
        found = std::ranges::find(available, m_localization->CurrentLanguage());
    if (found == available.end())
        return;
    // The options count by place in the list, not by the language's own number: the third language
    // is 2.
    const int place = int(found - available.begin());
    // At the start the game has the device's language, of which the options don't know yet.
    if (*found == m_localization->CurrentLanguage() && place == m_options->LanguageIndex())
        return;
    Tell(*m_options, Message::UISettingChange, {SettingsTab::Main, GameSettingsParameter::Language, place});
}

void StoredSettings::LoadGameMode(const Json& profile)
{
    if (!profile.Find("GameMode"))
        return;
    // The cast accepts any number, so one that is no member of GameMode is replaced by the default
    // mode.
    const auto mode = GameMode(ExtractOrDefault(profile, "GameMode", int(GameData::Mode())));
    GameData::SetMode(IsMember(mode) ? mode : GameData::DefaultGameMode);
}

void StoredSettings::LoadLogLevels(const Json& channels)
{
    // An unknown channel is skipped, and an entry without a level leaves the channel's level as it
    // is.
    for (const Json& entry : channels.Items())
        if (Ref<Logger::ChannelOptions> channel = m_logsManager->GetChannel(entry["channel"].Text()))
            channel->level = ExtractOrDefault(entry, "level", Logger::LogLevel(channel->level));
}
}
